/*
 * Keeps what the service needs between logins: the providers, the managers, the data handed to
 * them and the source that cancels a running handout. Initialize sets the managers and has to come
 * before OnGameDataAvailable, which would otherwise find none to serve.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/platform/CancellationTokenUtils.h"
#include "framework/startup/managers/IGameManagersService.h"

#include "engine/base/Object.h"

#include <map>
#include <memory>

namespace Brindle::GameData {
class BaseGameConfig;
class BaseGameModel;
class IBaseGameConfigProvider;
class IBaseGameModelProvider;
} // namespace Brindle::GameData

namespace Brindle::GameDataUserMigration {
class IGameDataUserMigrationService;
}

namespace Brindle::GameManagers {

class GameManagersService : public Object,
                            public IGameManagersService,
                            public AppEvents::IGameWillRestartListener,
                            public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// The managers have the data of this run.
    bool IsGameDataLoaded() const { return _dataLoaded; }
    // Config and model must both be there; a missing provider counts as no data.
    bool IsGameDataAvailable() const;

    // IGameManagersService
    void Initialize(std::vector<IGameManager*> managers) override;
    Task<> OnGameDataAvailable() override;

    // IGameWillRestartListener
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override;

private:
    struct Data {
        std::shared_ptr<GameData::BaseGameConfig> Config;
        std::shared_ptr<GameData::BaseGameModel> Model;
    };
    // Throws when either of the two is missing.
    Data PresentData() const;
    void TakeBackData();

    // Null when nothing is bound; the managers then get no data.
    GameData::IBaseGameConfigProvider* _configProvider = nullptr;
    GameData::IBaseGameModelProvider* _modelProvider = nullptr;
    GameDataUserMigration::IGameDataUserMigrationService* _userMigrationService = nullptr;
    // Not owned; the order decides who gets the data first.
    std::vector<IGameManager*> _managers;
    /// What each of them has, until it lets go of it: another login brings other data.
    std::map<IGameManager*, Data> _given;
    Platform::CancellationTokenUtils::Source _handingOut;
    // Set as the last step of a handout, so it is still false while managers are loading.
    bool _dataLoaded = false;
};

} // namespace Brindle::GameManagers
