#include "framework/config/gamedata/GameDataUserMigrationService.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <algorithm>

namespace Brindle::GameDataUserMigration {

void GameDataUserMigrationService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_configProvider);
    injector.Required(_modelProvider);
    injector.Required(_appEvents);
    injector.Initializer<&GameDataUserMigrationService::InitService>(this);
}

void GameDataUserMigrationService::InitService() {
    _appEvents->GameWasLoaded().Add(Bind<&GameDataUserMigrationService::TriggerMigrationsAfterGameLoaded>(this));
    _appEvents->GameWillRestart().Add(Bind<&GameDataUserMigrationService::GameWillRestart>(this));
}

BaseGameModel& GameDataUserMigrationService::Model() const {
    return _gameModelOverride ? *_gameModelOverride : *_modelProvider->GameModel();
}

std::vector<std::shared_ptr<MigrationConfig>> GameDataUserMigrationService::Migrations() const {
    const auto& list = _configProvider->GameConfig()->MigrationsConfig;
    return list ? list->Migrations() : std::vector<std::shared_ptr<MigrationConfig>>();
}

bool GameDataUserMigrationService::IsDone(const MigrationConfig& migration) const {
    return std::ranges::count(Model().Migrations.MigrationsDone, migration.Id) > 0;
}

void GameDataUserMigrationService::OverrideGameModel(BaseGameModel* model) {
    _gameModelOverride = model;
    _dataHasBeenInit = false;
}

void GameDataUserMigrationService::TryInitData() {
    if (_dataHasBeenInit)
        return;
    if (const auto& list = _configProvider->GameConfig()->MigrationsConfig) {
        list->InitData();
        if (const auto id = list->FindRepeated())
            Log::e("Migration " + *id + " is repeated");
    }
    auto& done = Model().Migrations.MigrationsDone;
    const auto migrations = Migrations();
    if (Model().IsFirstLoading)
        for (const auto& migration : migrations)
            if (!IsDone(*migration))
                done.push_back(migration->Id);
    if (DeleteUnknownMigrationRecord)
        std::erase_if(done, [&](const std::string& id) {
            return std::ranges::none_of(migrations, [&](const auto& migration) { return migration->Id == id; });
        });
    _dataHasBeenInit = true;
}

void GameDataUserMigrationService::DoMigration(Hook hook) {
    if (!_configProvider->GameConfig() || !(_gameModelOverride || _modelProvider->GameModel()))
        throw InvalidOperationException("There is no game data to migrate.");
    TryInitData();
    for (const auto& migration : Migrations())
        if (migration->Enabled && !IsDone(*migration))
            ((*migration).*hook)(&Model(), _configProvider->GameConfig());
}

void GameDataUserMigrationService::TriggerMigrationsAfterGameLoaded() {
    DoMigration(&MigrationConfig::ApplyAfterGameLoaded);
    for (const auto& migration : Migrations())
        if (migration->Enabled && !IsDone(*migration))
            Model().Migrations.MigrationsDone.push_back(migration->Id);
}

void GameDataUserMigrationInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<GameDataUserMigrationService>().ToSingle(
        [isDeleting = DeleteUnknownMigrationRecord](auto&, GameDataUserMigrationService& service) {
            service.DeleteUnknownMigrationRecord = isDeleting;
        });
    container.Bind<IGameDataUserMigrationService>().ToLookup<GameDataUserMigrationService>();
}

void GameDataUserMigrationInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("deleteUnknownMigrationRecord", DeleteUnknownMigrationRecord);
    Installer::VisitFields(fields);
}

} // namespace Brindle::GameDataUserMigration
