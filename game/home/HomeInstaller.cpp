/*
 * Supplies the two operations that the loading manager runs at the end of the start-up: one loads
 * the levels of the campaign's language, the other enters the player as a guest and brings up the
 * first screen. InstallBindings registers the installer as an initializable, and Initialize then
 * hands the manager a source that builds both operations on request. Each operation has to call
 * Finish on its step, at once or from a later callback.
 */
#include "game/home/HomeInstaller.h"

#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Services.h"
#include "framework/startup/ILoadingManager.h"
#include "framework/startup/steps/LoadingRun.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/canvas/UIScreenManagerHandler.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

// Takes its arguments by value, because the routine runs on after the lambda that started it has
// returned.
Routine ShowFirstScreen(std::string scene, std::shared_ptr<Template> screen,
                        std::shared_ptr<GameLoading::LoadingOperation> step) {
    co_await SceneLoader::LoadAsync(scene, SceneMode::Additive);
    auto* screens = UI::UIScreenManagerHandler::ResolveUIScreenManager();
    screens->PushAndShow(screen);
    co_await Until([screens] { return screens->HasCurrentScreen(); });
    step->Finish();
}

std::shared_ptr<GameLoading::ILoadingOperation> UpdateLevels() {
    constexpr float kExpectedSeconds = 1;
    return std::make_shared<GameLoading::LoadingOperation>(
        "Levels Update", kExpectedSeconds, [](GameLoading::LoadingOperation& step) {
            const LanguageModel* language = Dependency::Services::Resolve<GameModel>()->CampaignLanguage();
            // Without a campaign language there is nothing to wait for, so the step ends here and
            // loading goes on.
            if (!language)
                return step.Finish();
            // The callback holds a shared pointer, which keeps the step alive until the levels
            // have arrived.
            Dependency::Services::Resolve<LevelManager>()->LoadLanguage(
                language->Config, language->Id, [step = step.shared_from_this()] { step->Finish(); });
        });
}

} // namespace

void HomeInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
}

void HomeInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Captures the installer itself, which therefore has to outlive this source.
    container.Resolve<GameLoading::ILoadingManager>()->SetGameOperationsSource(
        [this] { return GameLoading::ILoadingManager::Operations{UpdateLevels(), LoadScene()}; });
}

std::shared_ptr<GameLoading::ILoadingOperation> HomeInstaller::LoadScene() const {
    constexpr float kExpectedSeconds = 1;
    return std::make_shared<GameLoading::LoadingOperation>(
        "Load Scene", kExpectedSeconds, [this](GameLoading::LoadingOperation& step) {
            GameLoading::LoadingRun::SetMessage(step, "loading.main_scene", "loading main scene...");
            Dependency::Services::Resolve<PlayerModel>()->EnterAsAGuest(RandomUtils::GetUuid());
            World::Current().StartRoutine(ShowFirstScreen(_scene, _firstScreen, step.shared_from_this()));
        });
}

void HomeInstaller::VisitFields(FieldVisitor& fields) {
    fields.Required("scene", _scene);
    fields.Required("firstScreen", _firstScreen);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
