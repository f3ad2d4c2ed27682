#pragma once

// The small functions of `LXUtils` that move things on the screen.

#include "game/model/levels/LevelModel.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Forward.h"

namespace Engine {
class ClipAnimation;
class ScrollView;
class Text;
} // namespace Engine

namespace Lexmoor::LXUtils {

void SetAlpha(Text& label, float alpha);
void DeltaUpdateLocalPosition(SceneObject& object, float deltaX, float deltaY, float deltaZ = 0);
/// To and fro along the word, by `intensity` units of the world.
Tween PlayShake(SceneObject& object, WordData::WordDirection wordDirection, float intensity, float duration);

// The usual clip; `instant` shows where it ends. Without a component nothing happens.
void PlayAnimation(ClipAnimation* animation, bool instant = false);
void PlayAnimationBackwards(ClipAnimation* animation, bool instant = false);

/// For a view whose content is a grid.
void ScrollUsingTopPadding(ScrollView& scrollView, int targetValue, float time);

} // namespace Lexmoor::LXUtils
