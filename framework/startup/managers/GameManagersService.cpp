/*
 * Gives config and model to the managers one after another, then tells them in a second round that
 * all have been served. They run in list order, and each is awaited before the next one starts. A
 * restart or a new attempt takes the data back from those that got it.
 */
#include "framework/startup/managers/GameManagersService.h"

#include "framework/config/BaseGameModel.h"
#include "framework/config/GameDataProviders.h"
#include "framework/config/IGameDataUserMigrationService.h"
#include "framework/config/objects/BaseGameConfig.h"
#include "framework/dependency/Injector.h"
#include "framework/startup/managers/IGameManager.h"

namespace Brindle::GameManagers {
namespace {

/// A provider may also hold its data by value.
template <class T>
std::shared_ptr<T> Share(T* data) {
    // When no shared_ptr owns the data, lock gives null, and the result points to the data without
    // keeping it alive.
    const auto shared = data->weak_from_this().lock();
    return {shared, data};
}

} // namespace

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

GameManagersService::Data GameManagersService::PresentData() const {
    if (!IsGameDataAvailable())
        throw InvalidOperationException("There is no game data for the managers.");
    return {Share(_configProvider->GameConfig()), Share(_modelProvider->GameModel())};
}

/// A manager may be at work for a while. When the game has restarted meanwhile, the next login begins anew.
Task<> GameManagersService::OnGameDataAvailable() {
    Platform::CancellationTokenUtils::Refresh(_handingOut);
    // Kept locally, since _handingOut may be refreshed or released while a manager is at work.
    const CancellationToken run = _handingOut->Token();
    TakeBackData(); // the start may be tried again
    if (_userMigrationService)
        _userMigrationService->TriggerMigrationBeforeManagers();
    for (IGameManager* manager : _managers) {
        // Read anew for each manager. The local copy holds shared data until the await is over,
        // even if a restart has emptied _given meanwhile.
        const Data data = PresentData();
        // Entered before the call, so that TakeBackData also finds a manager that is still
        // loading.
        _given[manager] = data;
        co_await manager->OnGameDataLoaded(*data.Config, *data.Model);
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
    TakeBackData();
}

void GameManagersService::TakeBackData() {
    _dataLoaded = false;
    // Extracting the entry first means one cleanup for each, and the extracted node keeps shared
    // data alive until the cleanup has returned.
    for (IGameManager* manager : _managers)
        if (const auto data = _given.extract(manager))
            Guard([manager] { manager->OnGameDataCleanup(); });
}

} // namespace Brindle::GameManagers
