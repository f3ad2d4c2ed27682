/*
 * Changes labels, transforms, clips and grids, either at once or through tweens. Both clip
 * functions differ only in the direction that they give to `Play`. `PlayShake` hands its sequence
 * back to the caller, while `ScrollUsingTopPadding` keeps its tween to itself and ties it to the
 * grid as owner.
 */
#include "game/ui/utils/LXMotions.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/Sequence.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/GridLayout.h"

namespace Lexmoor::LXUtils {
namespace {

// The end is shown even on an inactive object. A request to play there is dropped, and the clip
// isn't moved to its end instead.
void Play(ClipAnimation* animation, ClipDirection direction, bool instant) {
    if (animation && instant)
        animation->ShowEnd({}, direction);
    else if (animation && animation->Object().IsActiveInHierarchy())
        animation->Play({}, direction);
}

} // namespace

void SetAlpha(Text& label, float alpha) { label.SetColor(label.GetColor().WithAlpha(alpha)); }

void DeltaUpdateLocalPosition(SceneObject& object, float deltaX, float deltaY, float deltaZ) {
    object.GetTransform().SetLocalPosition(object.GetTransform().LocalPosition() + Vector3(deltaX, deltaY, deltaZ));
}

Tween PlayShake(SceneObject& object, WordData::WordDirection wordDirection, float intensity, float duration) {
    const bool isAcross = wordDirection == WordData::WordDirection::HORIZONTAL;
    const auto move = isAcross ? Tween::MoveXTo : Tween::MoveYTo;
    // Read once, at the call. The four moves go to absolute places around it, and the last one
    // returns exactly here.
    const float rest = isAcross ? object.GetTransform().Position().x : object.GetTransform().Position().y;
    // The moves take 1 + 2 + 2 + 1 sixths. The middle ones cross twice the distance in twice the
    // time: with an intensity of 10 and 0.6 seconds, 10 units take 0.1 and 20 take 0.2.
    const float step = duration / 6;
    return Sequence(&object)
        .Append(move(object, rest + intensity, step))
        .Append(move(object, rest - intensity, 2 * step))
        .Append(move(object, rest + intensity, 2 * step))
        .Append(move(object, rest, step));
}

void PlayAnimation(ClipAnimation* animation, bool instant) { Play(animation, ClipDirection::Forwards, instant); }

void PlayAnimationBackwards(ClipAnimation* animation, bool instant) {
    Play(animation, ClipDirection::Backwards, instant);
}

void ScrollUsingTopPadding(ScrollView& scrollView, int targetValue, float time) {
    auto* grid = scrollView.Content()->Get<GridLayout>();
    const auto setTop = [grid](float top) {
        // The whole padding is read anew at each step, so that the other three sides keep what
        // they have. The top is rounded: 12.4 becomes 12.
        Padding padding = grid->GetPadding();
        padding.top = std::nearbyint(top);
        grid->SetPadding(padding);
    };
    Tween::Value([grid] { return grid->GetPadding().top; }, setTop, static_cast<float>(targetValue), time)
        .SetEase(Ease::Linear)
        .SetOwner(grid);
}

} // namespace Lexmoor::LXUtils
