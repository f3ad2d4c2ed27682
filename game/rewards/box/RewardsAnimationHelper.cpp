/*
 * Fades scene objects in and out through their CanvasGroup, keeping the running tween in a
 * component on the object itself, so that separate callers find and end each other's fades.
 */
#include "game/rewards/box/RewardsAnimationHelper.h"

#include "engine/animation/Sequence.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor::RewardsAnimationHelper {
namespace {

/// Keeps a part's fade, so that one still to come can't undo a later one.
struct RunningFade : Component {
    // Holds the whole show sequence too, with its delay, so a show that has not begun can also be
    // cancelled.
    Tween Fade;
};

Tween& EndFadeOf(SceneObject& element) {
    Tween& fade = element.GetOrAdd<RunningFade>().Fade;
    fade.Kill();
    return fade;
}

} // namespace

void ShowElement(SceneObject& element, float delay, float duration) {
    auto* group = element.Get<CanvasGroup>();
    if (!group)
        return;
    Tween& fade = EndFadeOf(element);
    // Takes effect before the delay, so a part that is already on turns invisible at once.
    group->SetAlpha(0);
    group->SetInteractable(false);
    fade = Sequence(&element)
               .Wait(delay)
               .Call([&element] { element.SetActive(true); })
               .Append(Tween::FadeTo(group, 1, duration))
               .Call([group] { group->SetInteractable(true); });
}

void HideElement(SceneObject& element, float duration) {
    auto* group = element.Get<CanvasGroup>();
    // Must precede the early return: otherwise a show still waiting would switch the part on again
    // after it was hidden.
    Tween& fade = EndFadeOf(element);
    if (!group || duration <= 0) {
        element.SetActive(false);
        return;
    }
    // Starts from full even if a show was only halfway.
    group->SetAlpha(1);
    fade = Tween::FadeTo(group, 0, duration).OnComplete([&element] { element.SetActive(false); });
}

} // namespace Lexmoor::RewardsAnimationHelper
