#include "framework/startup/managers/GameManagersService.h"

#include "framework/config/BaseGameModel.h"
#include "framework/config/GameDataProviders.h"
#include "framework/config/IGameDataUserMigrationService.h"
#include "framework/config/objects/BaseGameConfig.h"
#include "framework/dependency/Injector.h"
#include "framework/startup/managers/IGameManager.h"

namespace Brindle::GameManagers {

void GameManagersService::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_configProvider);
    injector.Optional(_modelProvider);
    injector.Optional(_userMigrationService);
}

bool GameManagersService::IsGameDataAvailable() const {
    return _configProvider && _configProvider->GameConfig() && _modelProvider && _modelProvider->GameModel();
}

void GameManagersService::Initialize(std::vector<IGameManager*> managers) {
    _managers = std::move(managers);
    if (IsGameDataAvailable())
        OnGameDataAvailable().Forget();
}

/// A manager may be at work for a while. When the game has restarted meanwhile, the next login begins anew.
Task<> GameManagersService::OnGameDataAvailable() {
    Platform::CancellationTokenUtils::Refresh(_handingOut);
    const CancellationToken run = _handingOut->Token();
    if (_userMigrationService)
        _userMigrationService->TriggerMigrationBeforeManagers();
    std::shared_ptr<GameData::BaseGameConfig> config; // a restart drops both, also while a manager is at work on them
    std::shared_ptr<GameData::BaseGameModel> model;
    for (IGameManager* manager : _managers) {
        if (!IsGameDataAvailable())
            throw InvalidOperationException("There is no game data for the managers.");
        config = _configProvider->GameConfig()->shared_from_this();
        model = _modelProvider->GameModel()->shared_from_this();
        const auto before = std::exchange(_given[manager], {config, model});
        co_await manager->OnGameDataLoaded(*config, *model);
        run.ThrowIfCancelled();
    }
    for (IGameManager* manager : _managers) {
        co_await manager->OnAllManagersLoaded();
        run.ThrowIfCancelled();
    }
    if (_userMigrationService)
        _userMigrationService->TriggerMigrationAfterManagers();
    _dataLoaded = true;
}

void GameManagersService::OnGameWillRestart() {
    Platform::CancellationTokenUtils::Release(_handingOut);
    if (!_dataLoaded)
        return;
    for (IGameManager* manager : _managers)
        manager->OnGameDataCleanup();
    _given.clear();
    _dataLoaded = false;
}

} // namespace Brindle::GameManagers
