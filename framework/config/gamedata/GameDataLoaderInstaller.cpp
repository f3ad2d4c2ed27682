/*
 * Sets up the loader in the dependency container and ties it to the program's events and the
 * command queue. The bindings lead several interfaces to one loader, whose options come from the
 * installer's fields. The lifecycle object opens the automatic sync once the game is loaded and
 * closes it at a restart, where it also decides whether the model in memory or the device's copy
 * carries on. While the sync is open, the queue gets the model's JSON through a delegate, and the
 * same call saves it on the device.
 */
#include "framework/config/gamedata/GameDataLoaderInstaller.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/config/gamedata/GameDataLoader.h"
#include "framework/config/gamedata/Standalone.h"
#include "framework/config/gamedata/StructuredData.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Files.h"

namespace Brindle::GameData {

void GameDataLoaderLifecycle::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_gameDataLoader);
    injector.Required(_appEvents);
    injector.Required(_commandQueue);
    // Handed over as an initializer and not called here, as it uses the members requested above.
    injector.Initializer<&GameDataLoaderLifecycle::RegisterEvents>(this);
}

void GameDataLoaderLifecycle::RegisterEvents() {
    _appEvents->GameWasLoaded().Add(GameWasLoadedPriority, Bind<&GameDataLoaderLifecycle::OnGameWasLoaded>(this));
    _appEvents->AfterGameWasLoaded().Add(Bind<&GameDataLoaderLifecycle::AfterGameWasLoaded>(this));
    // The restart is heard twice. The first handler only notes whether the sync is held back,
    // before handlers in between can switch it; the second acts on that note.
    _appEvents->GameWillRestart().Add(GameWillRestartFirstPriority,
                                      Bind<&GameDataLoaderLifecycle::BeforeGameWillRestart>(this));
    _appEvents->GameWillRestart().Add(GameWillRestartSignalPriority,
                                      Bind<&GameDataLoaderLifecycle::OnGameWillRestart>(this));
    _commandQueue->SetAutoSync([this] { return OnAutoSync(); });
}

// Has to mirror `RegisterEvents`. The queue's delegate holds `this` and would otherwise be called
// after the object is gone.
void GameDataLoaderLifecycle::Dispose() {
    _appEvents->GameWasLoaded().Remove(Bind<&GameDataLoaderLifecycle::OnGameWasLoaded>(this));
    _appEvents->AfterGameWasLoaded().Remove(Bind<&GameDataLoaderLifecycle::AfterGameWasLoaded>(this));
    _appEvents->GameWillRestart().Remove(Bind<&GameDataLoaderLifecycle::BeforeGameWillRestart>(this));
    _appEvents->GameWillRestart().Remove(Bind<&GameDataLoaderLifecycle::OnGameWillRestart>(this));
    _commandQueue->SetAutoSync(nullptr);
}

// Cleared only in this later event, so that handlers of `GameWasLoaded` can still tell a new
// player.
Routine GameDataLoaderLifecycle::AfterGameWasLoaded() {
    if (BaseGameModel* model = _gameDataLoader->GameModel())
        model->IsFirstLoading = false;
    co_return;
}

void GameDataLoaderLifecycle::OnGameWasLoaded() {
    _isGameLoaded = true;
    // From now on saves are newer than the kept model, and a later load would fall back to the old
    // state if it stayed.
    _gameDataLoader->ForgetKeptModel();
}

void GameDataLoaderLifecycle::BeforeGameWillRestart() { _isStateHeldBack = !_commandQueue->AutoSyncEnabled(); }

void GameDataLoaderLifecycle::OnGameWillRestart() {
    // A lesson that holds the state back begins anew, and gives again what it has given: then the device's copy counts,
    // as after the program's end.
    const bool isCopyBetter = _isStateHeldBack && _gameDataLoader->AllowLocalModel;
    const bool wasLoaded = std::exchange(_isGameLoaded, false); // else a migration may have changed it, unnoted yet
    // Loaded and not held back: the model in memory is kept. Held back with a local copy: it
    // isn't, and the next load reads the file. Held back while local copies are off: it is kept,
    // as there is no file to return to. Not loaded: nothing new is kept, but a model that
    // `LoadRemote` kept remains.
    if (wasLoaded && !isCopyBetter)
        _gameDataLoader->KeepModel();
    // Comes last, because `KeepModel` needs the model that this drops. It also ends a load that is
    // still running.
    _gameDataLoader->ResetData();
}

// None means that nothing is sent. Otherwise the device's copy is written on the way, so both
// sides get the same JSON; when that write fails, the server still gets the model.
GRPC::AnyPtr GameDataLoaderLifecycle::OnAutoSync() const {
    if (!_isGameLoaded)
        return nullptr; // a migration that isn't noted yet would run again on what it has changed
    if (!_gameDataLoader->IsModelOfThisUser())
        return nullptr; // an empty document would take the player's place on the server
    try {
        return GRPC::AnyExtensions::FromJsonText(_gameDataLoader->SaveModelLocally());
    } catch (const WriteException&) {
        Log::x(std::current_exception());
        return GRPC::AnyExtensions::FromJsonText(_gameDataLoader->ModelToJson()); // without room here all the more
    }
}

void GameDataLoaderInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (LoadLocalDataOnStart && IsGlobal())
        throw InvalidOperationException(
            "LoadLocalDataOnStart cannot be used as global setting. Use a local DependencyConfigurer to setup an "
            "installer instance for development entry scenes");
    // Lets the container call `Initialize` on this very object, which must therefore live as long
    // as the container may do so.
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    container.Install<GameDataStandaloneInstaller>();
    container.Bind<GameConfig>().ToSingle();
    container.Bind<IGameConfig>().ToLookup<GameConfig>();
    container.Bind<GameDataLoader>().ToSingle(
        [isAllowed = AllowLocalDataModel, isDisabled = DisableConfigService](auto&, GameDataLoader& loader) {
            loader.AllowLocalModel = isAllowed;
            loader.DisableConfigService = isDisabled;
        });
    // These lookups lead to the one loader bound above. The model that a login fills is thus the
    // one that the providers give out and the one that a deleted account clears.
    container.Bind<Dependency::IDisposable>().ToLookup<GameDataLoader>();
    container.Bind<Login::IGameDataLoader>().ToLookup<GameDataLoader>();
    container.Bind<Login::IAccountDeletionListener>().ToLookup<GameDataLoader>();
    container.Bind<IBaseGameConfigProvider>().ToLookup<GameDataLoader>();
    container.Bind<IBaseGameModelProvider>().ToLookup<GameDataLoader>();
    container.Bind<IGameConfigLoadingSetup>().ToLookup<GameDataLoader>();
    container.Bind<GameDataLoaderLifecycle>().ToSingle();
    container.Bind<Dependency::IDisposable>().ToLookup<GameDataLoaderLifecycle>();
    container.Bind<StructuredDataConfigSource>().ToSingle();
    container.Bind<DataLoader>().ToSingle([](Dependency::IResolutionContainer& services, DataLoader& loader) {
        loader.SetupConfigSources({services.Resolve<StructuredDataConfigSource>()});
    });
    // The way in which components reach `_loadComponents`. Two with the same priority raise their
    // `ArgumentException` from here.
    container.Listen<GameDataLoader, IGameDataLoadComponent>().Then(
        [](auto&, GameDataLoader* loader, IGameDataLoadComponent* component) { loader->AddLoadComponent(component); });
    container.Bind<StructuredGameDataLoadComponent>().ToSingle();
    container.Bind<IGameDataLoadComponent>().ToLookup<StructuredGameDataLoadComponent>();
}

void GameDataLoaderInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for its effect alone: creating the lifecycle registers its handlers, which must be
    // in place before a game is loaded.
    container.Resolve<GameDataLoaderLifecycle>();
    // The list itself isn't used. Resolving it brings the components to the listener above; a load
    // before that would run without them and leave the configuration as the template has it.
    container.ResolveList<IGameDataLoadComponent>();
    if (LoadLocalDataOnStart)
        container.Resolve<GameDataLoader>()->LoadLocalGameData();
}

void GameDataLoaderInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("allowLocalDataModel", AllowLocalDataModel);
    fields.Field("disableConfigService", DisableConfigService);
    fields.Field("loadLocalDataOnStart", LoadLocalDataOnStart);
    Installer::VisitFields(fields);
}

} // namespace Brindle::GameData
