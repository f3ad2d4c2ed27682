#pragma once

// The motions with which tutorials draw the eye.

#include "game/board/Forward.h"
#include "game/board/hints/HintArrowController.h"

#include "engine/animation/Tween.h"

namespace Lexmoor::AnimationHelper {

enum class ArrowDock { TOP, MIDDLE, BOTTOM };

/// Shrinks, swells and settles once; `relaunchAction` may begin the next time. An inactive object does nothing.
Tween DoBounceAnimation(SceneObject& object, float strength, float duration, Ease ease, Callback<> relaunchAction);

/// There and back, until it is stopped.
void AnimationArrow(Image& arrow, Vector3 translation, float duration, bool localTranslation);
/// Leaves the arrow where its animation began.
void StopArrowAnimation(Image& arrow);

/// A new arrow on the element.
SceneObject& HighlightWithArrow(const Rect& rect, SceneObject& element, Template& arrowTemplate, ArrowDock dock,
                                ArrowDirection direction);
Vector2 ComputePosition(const Rect& rect, ArrowDock dock);

} // namespace Lexmoor::AnimationHelper
