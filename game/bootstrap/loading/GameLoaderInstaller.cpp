/*
 * Binds the services for loading and saving, and then joins them at run time. InstallBindings only
 * registers how things are made; Initialize resolves the loader, gives it the scheduler and the
 * queue, and makes it the source of the queue's sync documents. The interfaces of the loader all
 * lead to one GameLoader, so login, saving and disposal work on the same state.
 */
#include "game/bootstrap/loading/GameLoaderInstaller.h"

#include "game/bootstrap/loading/GameLoadTimeTracker.h"
#include "game/bootstrap/loading/GameLoader.h"
#include "game/bootstrap/session/ErrorStorage.h"
#include "game/bootstrap/session/LoginDecorators.h"
#include "game/model/player/PlayerModel.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

class PlayerDataProvider : public Object, public IPlayerData {
public:
    std::string Id() const override { return std::to_string(IdAsULong()); }
    std::uint64_t IdAsULong() const override {
        // Looked up on each call, as the user can change. Without a user service the id is 0, and
        // Id() gives "0".
        const auto* users = FindService<Login::IUserService>();
        return users ? users->UserId() : 0;
    }
    std::string Name() const override { return Service<PlayerModel>().Name(); }
    int Level() const override { return Service<PlayerModel>().LanguagesProgressionData.MaxLevel(); }
};

} // namespace

void GameLoaderInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The container calls back into this installer, which therefore has to outlive the bindings.
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<GameErrorEvents>().ToSingle();
    BindPlayerSection<GameErrorStorageManager>(container);
    container.Bind<IErrorStorageDataProvider>().ToSingle<SyncErrorStorageDataProvider>();
    container.Bind<IPlayerData>().ToSingle<PlayerDataProvider>();

    // Runs when the loader is first resolved, and reads _settings only then.
    container.Bind<GameLoader>().ToMethod([this] {
        return std::make_unique<GameLoader>(
            LocalGameData(_settings.InitialJsonGameResource, _settings.InitialJsonConfigVersionResource));
    });
    // Lookups rather than bindings of their own: a second loader would have its own flags and its
    // own write in progress.
    container.Bind<Login::IGameDataLoader>().ToLookup<GameLoader>();
    container.Bind<Login::IAccountDeletionListener>().ToLookup<GameLoader>();
    container.Bind<IGameSaver>().ToLookup<GameLoader>();
    container.Bind<IGameSyncObserver>().ToLookup<GameLoader>();
    container.Bind<Dependency::IDisposable>().ToLookup<GameLoader>();

    container.Bind<GameLoadTimeTracker>().ToSingle();
    container.Bind<Login::ILoginRequestListener>().ToLookup<GameLoadTimeTracker>();
    container.Decorate<Login::ILoginErrorPreprocessor>().WithMethod(
        [](Login::ILoginErrorPreprocessor* inner) { return std::make_unique<GameLoginErrorPreprocessor>(*inner); });
}

void GameLoaderInstaller::Initialize(Dependency::IResolutionContainer& container) {
    auto* loader = container.Resolve<GameLoader>();
    auto* queue = container.Resolve<ServerSync::ICommandQueue>();
    // The queue may be null, and Setup copes with that.
    loader->Setup(container.Resolve<Scheduler::IUpdateScheduler>(), queue);
    // The queue holds a plain pointer to the loader, so it must not sync after the loader is gone.
    if (queue)
        queue->SetAutoSync([loader] { return loader->OnAutoSync(); });
    // The result isn't used; resolving it is what makes sure that the tracker exists.
    container.Resolve<GameLoadTimeTracker>();
}

} // namespace Lexmoor
