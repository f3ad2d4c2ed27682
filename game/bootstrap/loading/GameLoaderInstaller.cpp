#include "game/bootstrap/loading/GameLoaderInstaller.h"

#include "game/bootstrap/loading/GameLoader.h"
#include "game/model/player/GameErrors.h"
#include "game/model/player/PlayerModel.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/ServiceLazyResolve.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

class PlayerDataProvider : public Object, public IPlayerData {
public:
    std::string Id() const override { return std::to_string(IdAsULong()); }
    std::uint64_t IdAsULong() const override { return _users.Resolve() ? _users->UserId() : 0; }
    std::string Name() const override { return _player->Name(); }
    int Level() const override { return _player->LanguagesProgressionData.MaxLevel(); }

private:
    Dependency::ServiceLazyResolve<PlayerModel> _player;
    Dependency::ServiceLazyResolve<Login::IUserService> _users;
};

} // namespace

void GameLoaderInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<GameErrorEvents>().ToSingle();
    container.Bind<IPlayerData>().ToSingle<PlayerDataProvider>();

    container.Bind<GameLoader>().ToMethod([this] {
        return std::make_unique<GameLoader>(
            LocalGameData(_settings.InitialJsonGameResource, _settings.InitialJsonConfigVersionResource));
    });
    container.Bind<Login::IGameDataLoader>().ToLookup<GameLoader>();
    container.Bind<IGameSaver>().ToLookup<GameLoader>();
    container.Bind<IGameSyncObserver>().ToLookup<GameLoader>();
    container.Bind<Dependency::IDisposable>().ToLookup<GameLoader>();
}

void GameLoaderInstaller::Initialize(Dependency::IResolutionContainer& container) {
    auto* loader = container.Resolve<GameLoader>();
    auto* queue = container.Resolve<ServerSync::ICommandQueue>();
    loader->Setup(container.Resolve<Scheduler::IUpdateScheduler>(), queue);
    if (queue)
        queue->SetAutoSync([loader] { return loader->OnAutoSync(); });
}

} // namespace Lexmoor
