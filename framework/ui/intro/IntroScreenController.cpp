/*
 * Runs the intro as one routine: wait a little, load the next scene without activating it, stay
 * until the minimum time is over, then destroy the intro and let the scene in. Meanwhile each
 * update compares the screen's orientation with the last one and rescales the animation when it
 * has changed.
 */
#include "framework/ui/intro/IntroScreenController.h"

#include "framework/ui/intro/IntroScreenData.h"

#include "engine/assets/Resources.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Screen.h"

namespace Brindle::IntroAnimation {
namespace {

// A square screen counts as portrait.
bool IsPortrait() { return Screen::Current().Height() >= Screen::Current().Width(); }

/// What was destroyed holds its assets until the frame ends.
Routine FreeAssetsInNextFrame() {
    co_await NextFrame();
    Resources::FreeUnused();
}

} // namespace

void IntroScreenController::OnStart() {
    ScaleFor(IsPortrait());
    StartRoutine(LoadNextScene());
}

void IntroScreenController::OnUpdate() {
    if (IsPortrait() != _wasPortrait)
        ScaleFor(!_wasPortrait);
}

void IntroScreenController::ScaleFor(bool isPortrait) {
    _wasPortrait = isPortrait;
    if (IntroAnimation)
        IntroAnimation->GetTransform().SetLocalScale(isPortrait ? PortraitScale : LandscapeScale);
}

Routine IntroScreenController::LoadNextScene() {
    // Without an animation there is nothing to show first, so the load starts at once.
    if (IntroAnimation && DelaySecsBeforeLoading > 0)
        co_await Seconds(DelaySecsBeforeLoading);

    const SceneOperation load = SceneLoader::LoadAsync(IntroScreenData::Load()->NextScene(), SceneMode::Additive);
    if (!load)
        co_return; // the loader has said why
    // Keeps the loaded scene from appearing while the intro is still on.
    load.AllowActivation(false);
    float loadTime = 0;
    while (load.Progress() < SceneOperation::kLoaded) {
        co_await NextFrame();
        loadTime += Clock::Current().DeltaTime();
    }
    // Only the rest is waited for: a load of 0.4 seconds with a minimum of 1 leaves 0.6.
    if (loadTime < DelaySecsDeleteAfterLoading)
        co_await Seconds(DelaySecsDeleteAfterLoading - loadTime);

    Object().Destroy();
    // Started on the world, because a routine of this component would belong to the object just
    // destroyed.
    World::Current().StartRoutine(FreeAssetsInNextFrame());
    load.AllowActivation(true);
}

void IntroScreenController::VisitFields(FieldVisitor& fields) {
    fields.Field("delaySecsBeforeLoading", DelaySecsBeforeLoading);
    fields.Field("delaySecsDeleteAfterLoading", DelaySecsDeleteAfterLoading);
    fields.Field("introAnimation", IntroAnimation);
    fields.Field("landscapeScale", LandscapeScale);
    fields.Field("portraitScale", PortraitScale);
}

} // namespace Brindle::IntroAnimation
