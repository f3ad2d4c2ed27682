#pragma once

// Fades of parts that carry a `CanvasGroup`. A part's new fade ends its former one.

#include "game/ui/Forward.h"

#include "engine/scene/Forward.h"

namespace Lexmoor::RewardsAnimationHelper {

/// Switches it on after the delay. One without a group stays as it is. Taps count once it is all there: earlier ones
/// were meant for what was in its place.
void ShowElement(SceneObject& element, float delay, float duration);
/// Switches it off at the end; at once without a group or a duration.
void HideElement(SceneObject& element, float duration);

} // namespace Lexmoor::RewardsAnimationHelper
