/*
 * Takes a player's model through the configuration's migrations in three passes per load: before
 * the managers, after them and once the game is loaded. A pass prepares the state of this load if
 * that hasn't happened yet, then calls one hook on each enabled migration that is neither recorded
 * as done nor failed in this load. Failures and model changes are collected by id across the
 * passes, and the last pass uses both to decide which ids enter the model's done list. The first
 * pass resets that state, so it has to come before the other two.
 */
#include "framework/config/gamedata/GameDataUserMigrationService.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/assets/FieldJson.h"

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

// Neither pointer is checked here: DoMigration does that before anything else asks for the model.
BaseGameModel& GameDataUserMigrationService::Model() const {
    return _gameModelOverride ? *_gameModelOverride : *_modelProvider->GameModel();
}

// A configuration without a migration list gives an empty vector, so the loops need no check of
// their own.
std::vector<std::shared_ptr<MigrationConfig>> GameDataUserMigrationService::Migrations() const {
    const auto& list = _configProvider->GameConfig()->MigrationsConfig;
    return list ? list->Migrations() : std::vector<std::shared_ptr<MigrationConfig>>();
}

bool GameDataUserMigrationService::IsDone(const MigrationConfig& migration) const {
    return std::ranges::count(Model().Migrations.MigrationsDone, migration.Id) > 0;
}

// Another model has its own done list, so the next pass has to prepare the state again.
void GameDataUserMigrationService::OverrideGameModel(BaseGameModel* model) {
    _gameModelOverride = model;
    _dataHasBeenInit = false;
}

void GameDataUserMigrationService::TryInitData() {
    if (_dataHasBeenInit)
        return;
    _failed.clear();
    _changedModel.clear();
    if (const auto& list = _configProvider->GameConfig()->MigrationsConfig) {
        list->InitData();
        // Done, failed and changed are all remembered by id, so two migrations with one id would
        // share a record. That is logged, and the load goes on.
        if (const auto id = list->FindRepeated())
            Log::e("Migration " + *id + " is repeated");
    }
    auto& done = Model().Migrations.MigrationsDone;
    const auto migrations = Migrations();
    // Enabled isn't looked at here: a migration that is switched on later won't run for a player
    // who began while it was off. IsDone reads the list that is being filled, so a repeated id
    // goes in once.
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
        if (migration->Enabled && !IsDone(*migration) && !_failed.contains(migration->Id))
            Run(*migration, hook);
}

/// An error is no other migration's, and keeps nobody from playing.
void GameDataUserMigrationService::Run(MigrationConfig& migration, Hook hook) {
    // The texts are compared after the catch, so what a migration changed before it threw counts
    // as a change too.
    const std::string before = WriteFieldJson(Model());
    try {
        (migration.*hook)(&Model(), _configProvider->GameConfig());
    } catch (...) {
        Log::e("The migration " + migration.Id + " has failed");
        Log::x(std::current_exception());
        _failed.insert(migration.Id);
    }
    if (WriteFieldJson(Model()) != before)
        _changedModel.insert(migration.Id);
}

void GameDataUserMigrationService::TriggerMigrationsAfterGameLoaded() {
    DoMigration(&MigrationConfig::ApplyAfterGameLoaded);
    // Half a migration may be too little, but again at each start it would be too much.
    const auto isOver = [this](const std::string& id) { return !_failed.contains(id) || _changedModel.contains(id); };
    // A migration that threw without changing the model stays off the list and is tried again at
    // the next load, when the failures are cleared. If it changed the model in an earlier pass and
    // threw in a later one, it is recorded. Disabled ones stay unrecorded and can still run once
    // they are enabled.
    for (const auto& migration : Migrations())
        if (migration->Enabled && !IsDone(*migration) && isOver(migration->Id))
            Model().Migrations.MigrationsDone.push_back(migration->Id);
}

void GameDataUserMigrationInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The flag is captured by value, so the callback doesn't depend on the installer when the
    // service is made.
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
