/*
 * Picks the background, logo and effects of the menu when it starts. A new user gets the animated
 * logo and nothing else from here; for others the event skin manager names what to load.
 * Background and logo each have their own chain of fallbacks, handed on as the error callback of
 * the load before. The background goes from the event's to the default skin's and then to the
 * current world's, the logo from the event's to the default skin's and then to the animation.
 */
#include "game/map/main_menu/MainMenuThemeController.h"

#include "game/contracts/events/EventSkins.h"
#include "game/model/map/MapModel.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/login/User.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {
namespace {

void LoadEffect(const std::string& id, SceneObject* container) {
    // Both effects are optional: without an id or a container nothing is loaded, and there is no
    // fallback.
    if (!id.empty() && container)
        UIParticleEffect::Load("Prefabs_FX/" + id, *container);
}

} // namespace

void MainMenuThemeController::OnStart() {
    if (Service<Login::IUserService>().User()->IsNewUser)
        return ShowAnimatedLogo();

    const auto& skin = Service<IEventSkinManager>();
    LoadSplashScreen(skin.SplashScreen().Id, Bind<&MainMenuThemeController::LoadDefaultSplashScreen>(this));
    LoadEffect(skin.VFXBackgroundTemplateId(), _fxBackgroundContainer);
    LoadEffect(skin.VFXFrontTemplateId(), _fxFrontContainer);
    LoadLogo(skin.Logo().Id, Bind<&MainMenuThemeController::LoadDefaultLogo>(this));
}

void MainMenuThemeController::LoadSplashScreen(const std::string& name, Callback<> onError) {
    // An empty name counts as a failed load, so the next fallback gets its turn.
    if (name.empty())
        return onError();
    TextureLoadManager::LoadTexture(name, *_backgroundImage, {.OnError = std::move(onError)});
}

void MainMenuThemeController::LoadLogo(const std::string& name, Callback<> onError) {
    // Unlike the background, an empty name does not call `onError`: it goes straight to the
    // animation, past the default skin's logo.
    if (name.empty())
        return ShowAnimatedLogo();
    // Hidden before the load begins; if the loads fail, `ShowAnimatedLogo` at the end of the chain
    // turns it on again.
    if (_animatedLogo)
        _animatedLogo->Object().SetActive(false);
    TextureLoadManager::LoadTexture(
        name, *_logoImage,
        {.OnSuccess = Bind(this, [this] { _logoImage->SetEnabled(true); }), .OnError = std::move(onError)});
}

void MainMenuThemeController::LoadDefaultSplashScreen() {
    LoadSplashScreen(Service<IEventsSkinsModel>().DefaultSkinData().SplashScreen,
                     Bind<&MainMenuThemeController::LoadWorld>(this));
}

void MainMenuThemeController::LoadWorld() {
    if (const MapCellData* world = Service<MapModel>().CurrentWorld())
        LoadSplashScreen(world->BackgroundImageUnlockedPath, {});
}

void MainMenuThemeController::LoadDefaultLogo() {
    LoadLogo(Service<IEventsSkinsModel>().DefaultSkinData().Logo,
             Bind<&MainMenuThemeController::ShowAnimatedLogo>(this));
}

void MainMenuThemeController::ShowAnimatedLogo() {
    if (!_animatedLogo)
        return;
    _logoImage->SetEnabled(false);
    _animatedLogo->Object().SetActive(true);
    // Holds its own copy of the reference, not `this`, as it runs later, once the intro and its
    // wait of 1.4 are over.
    const auto idle = [logo = _animatedLogo] { logo->Play("Logo::idle").DoAnimation("idle_light", true, 0.2f); };
    _animatedLogo->Play("Logo::intro").DoAnimation("enter", false, 0).DoWait(1.4f).DoCallback(idle);
}

void MainMenuThemeController::OnDisable() {
    if (_animatedLogo)
        _animatedLogo->StopAnimation();
}

void MainMenuThemeController::VisitFields(FieldVisitor& fields) {
    fields.Required("backgroundImage", _backgroundImage);
    fields.Required("logoImage", _logoImage);
    fields.Field("animatedLogo", _animatedLogo);
    fields.Field("fxBackgroundContainer", _fxBackgroundContainer);
    fields.Field("fxFrontContainer", _fxFrontContainer);
}

} // namespace Lexmoor
