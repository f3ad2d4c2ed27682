/*
 * Holds small components that work independently of each other, and registers them by name with
 * other classes of the startup code. One removes the logo when another scene or a screen arrives,
 * one loads the main scene, one keeps a single audio listener, and one gives particle emitters a
 * common seed.
 */
#include "game/ui/startup/StartScene.h"

#include "game/ui/startup/GameUpdateManager.h"
#include "game/ui/startup/ScreenSettings.h"

#include "framework/ui/screens/Screens.h"

#include "engine/assets/Registry.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {

void GameLoadStaticLogoController::VisitFields(FieldVisitor& fields) { fields.Field("destroyWhen", _destroyWhen); }

void GameLoadStaticLogoController::OnCreate() {
    if (_destroyWhen == DestroyWhen::EngineSceneLoaded)
        World::Current().sceneLoaded.Add(Bind(this, [this](Scene& scene, SceneMode) {
            // The event may also come for the logo's own scene, which must not remove it.
            if (&scene != Object().GetScene())
                Object().Destroy();
        }));
}

void GameLoadStaticLogoController::OnStart() {
    // The first screen to be shown removes the logo, whichever screen it is.
    if (_destroyWhen == DestroyWhen::ScreenLoaded)
        UI::Screens().ShownScreen().Add(Bind(this, [this](UI::UIScreen&) { Object().Destroy(); }));
}

void SceneAdditiveLoader::VisitFields(FieldVisitor& fields) { fields.Required("mainGameScene", _mainGameScene); }

void SceneAdditiveLoader::OnStart() { SceneLoader::Load(_mainGameScene, SceneMode::Additive); }

void SingletonAudioListener::OnCreate() {
    static Ref<SingletonAudioListener> current;
    // The whole object of the older listener goes, not just the component, so nothing that must
    // last should sit on it.
    if (current && current != this)
        current->Object().Destroy();
    current = this;
    Object().KeepAcrossScenes();
}

void InheritSeed::OnStart() {
    auto* own = Get<ParticleEmitter>();
    if (!own)
        return;
    own->SetSeed(0);
    own->Restart();
    // Read only after the restart, so the others get the seed that this emitter holds once it has
    // begun.
    const int seed = own->Seed();
    for (ParticleEmitter* emitter : Object().GetAllInChildren<ParticleEmitter>(Search::WithInactive)) {
        emitter->SetSeed(seed);
        if (emitter->Object().IsActiveInHierarchy()) // the others begin when they are switched on
            emitter->Restart();
    }
}

// `GameUpdateManager` and `AdaptiveFontMaterialManager` are not listed, as their installers
// construct them directly.
void RegisterStartScene(Registry& registry) {
    registry.Add<GameLoadStaticLogoController>("GameLoadStaticLogoController");
    registry.Add<SceneAdditiveLoader>("SceneAdditiveLoader");
    registry.Add<SingletonAudioListener>("SingletonAudioListener");
    registry.Add<InheritSeed>("InheritSeed");
    registry.Add<SuggestedUpgradePopupController>("SuggestedUpgradePopupController");
    registry.Add<GameUpdateInstaller>("GameUpdateInstaller");
    registry.Add<GameUIInstaller>("GameUIInstaller");
    registry.Add<FontMaterial>("FontMaterial");
    registry.Add<FontMaterialUser>("FontMaterialUser");
    registry.Add<AdaptiveFontMaterialManagerInstaller>("AdaptiveFontMaterialManagerInstaller");
}

} // namespace Lexmoor
