/*
 * Scales the objects that tutorials point out, and places and moves their arrows. A bounce is a
 * single run whose callback may start the next, whereas an arrow's motion loops and is kept in a
 * component on the arrow itself, so that stopping it needs only the image.
 */
#include "game/tutorials/board/AnimationHelper.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor::AnimationHelper {
namespace {

/// Lies on an arrow that has moved.
struct ArrowLoop : Component {
    Tween Motion;
};

} // namespace

Tween DoBounceAnimation(SceneObject& object, float strength, float duration, Ease ease, Callback<> relaunchAction) {
    // `relaunchAction` isn't called either, so a chain of bounces ends here.
    if (!object.IsActiveInHierarchy())
        return {};
    // With strength 1.2 and duration 0.8 the scale goes to 0.8 over 0.2, to 1.2 over 0.4 and back
    // to 1 over 0.2.
    return Sequence(&object)
        .Append(Tween::ScaleTo(object, 2 - strength, duration / 4).SetEase(ease))
        .Append(Tween::ScaleTo(object, strength, duration / 2).SetEase(ease))
        .Append(Tween::ScaleTo(object, 1, duration / 4).SetEase(ease))
        .SetId("BounceAnimation")
        .OnComplete(std::move(relaunchAction));
}

void AnimationArrow(Image& arrow, Vector3 translation, float duration, bool localTranslation) {
    // Has to come before the base is read: a restart in mid-swing would otherwise take that
    // position as its base, and the arrow would drift.
    StopArrowAnimation(arrow);
    const Vector3 base = localTranslation ? arrow.GetTransform().LocalPosition() : arrow.GetTransform().Position();
    const auto move = localTranslation ? &Tween::MoveLocalTo : &Tween::MoveTo;
    arrow.GetOrAdd<ArrowLoop>().Motion =
        Sequence(&arrow)
            .Append(move(arrow.Object(), base + translation, duration / 2).SetEase(Ease::InOutQuad))
            .Append(move(arrow.Object(), base, duration / 2).SetEase(Ease::InOutQuad))
            .SetLoops(kForever)
            .SetId("MovingArrow");
}

void StopArrowAnimation(Image& arrow) {
    if (auto* loop = arrow.Get<ArrowLoop>()) {
        // Killing alone would leave the arrow in mid-swing.
        loop->Motion.Rewind();
        std::exchange(loop->Motion, {}).Kill();
    }
}

SceneObject& HighlightWithArrow(const Rect& rect, SceneObject& element, Template& arrowTemplate, ArrowDock dock,
                                ArrowDirection direction) {
    SceneObject& arrow = arrowTemplate.Instantiate(&element);
    arrow.GetTransform().SetLocalScale(1);
    arrow.GetTransform().SetLocalPosition(ComputePosition(rect, dock));
    if (auto* controller = arrow.Get<HintArrowController>())
        controller->SetBounceAnimation(direction);
    return arrow;
}

Vector2 ComputePosition(const Rect& rect, ArrowDock dock) {
    // A rect from y = -50 to 50 gives 50 for TOP, -50 for BOTTOM and 0 for MIDDLE.
    const Vector2 center = rect.Center();
    return {center.x, dock == ArrowDock::TOP ? rect.MaxY() : dock == ArrowDock::BOTTOM ? rect.y : center.y};
}

} // namespace Lexmoor::AnimationHelper
