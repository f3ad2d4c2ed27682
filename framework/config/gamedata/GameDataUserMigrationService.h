#pragma once

#include "framework/config/GameDataProviders.h"
#include "framework/config/IGameDataUserMigrationService.h"
#include "framework/config/objects/Migrations.h"
#include "framework/dependency/Installer.h"

#include <set>
#include <string>

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::GameDataUserMigration {

/// Runs the configuration's migrations on players who had data before them, and remembers them in the model. A new
/// player has them all behind them.
class GameDataUserMigrationService : public Object,
                                     public IGameDataUserMigrationService,
                                     public Dependency::IInjectable {
public:
    /// Forgets migrations that the configuration doesn't list any more.
    bool DeleteUnknownMigrationRecord = false;

    /// Each load begins with it.
    void TriggerMigrationBeforeManagers() override {
        _dataHasBeenInit = false;
        DoMigration(&MigrationConfig::ApplyBeforeManagers);
    }
    void TriggerMigrationAfterManagers() override { DoMigration(&MigrationConfig::ApplyAfterManagers); }
    /// Afterwards the migrations count as done, but for those that have failed and changed nothing.
    void TriggerMigrationsAfterGameLoaded();

    /// Migrates this model from now on, until a restart. None for the loaded one.
    void OverrideGameModel(BaseGameModel* model);

    void InjectMembers(Dependency::Injector& injector) override;

private:
    using Hook = void (MigrationConfig::*)(BaseGameModel* model, BaseGameConfig* config);

    void InitService();
    void GameWillRestart() { OverrideGameModel(nullptr); }
    void DoMigration(Hook hook);
    void Run(MigrationConfig& migration, Hook hook);
    void TryInitData();
    std::vector<std::shared_ptr<MigrationConfig>> Migrations() const;
    BaseGameModel& Model() const;
    bool IsDone(const MigrationConfig& migration) const;

    GameData::IBaseGameConfigProvider* _configProvider = nullptr;
    GameData::IBaseGameModelProvider* _modelProvider = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Ref<BaseGameModel> _gameModelOverride;
    bool _dataHasBeenInit = false;
    // Ids of this load's migrations.
    std::set<std::string> _failed;
    std::set<std::string> _changedModel;
};

class GameDataUserMigrationInstaller : public Dependency::Installer {
public:
    bool DeleteUnknownMigrationRecord = false;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::GameDataUserMigration
