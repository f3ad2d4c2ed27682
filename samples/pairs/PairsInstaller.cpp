/*
 * Tells the container how the game's own services are made and under which framework interfaces
 * they are found. `InstallBindings` only describes them; `Initialize` then has the container make
 * those that must exist early. A class that serves several interfaces is bound once as a single,
 * and its interfaces lead to it by lookup.
 */
#include "samples/pairs/PairsInstaller.h"

#include "samples/pairs/Deck.h"
#include "samples/pairs/Lessons.h"
#include "samples/pairs/Levels.h"
#include "samples/pairs/Progress.h"
#include "samples/pairs/Reminder.h"
#include "samples/pairs/Shop.h"

namespace Pairs {

void PairsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    container.Bind<Progress>().ToSingle();

    container.Bind<Deck>().ToSingle();
    container.Bind<GameLoading::IGameLoadingService>().ToLookup<Deck>();

    container.Bind<Levels>().ToSingle();
    container.Bind<GameManagers::IGameManager>().ToLookup<Levels>();

    container.Bind<Shop>().ToSingle();
    container.Bind<Purchase::IPurchaseProductIdProvider>().ToLookup<Shop>();
    container.Bind<Purchase::IPurchaseGranter>().ToLookup<Shop>();

    // One object has to stand behind all four bindings: the reward adds to the same `_owed` that
    // the load pays out, and the restart resets the same `_isGameLoaded`.
    container.Bind<VideoCoins>().ToSingle();
    container.Bind<Ads::IAdRewardListener>().ToLookup<VideoCoins>();
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<VideoCoins>();
    container.Bind<AppEvents::IGameWillRestartListener>().ToLookup<VideoCoins>();

    container.Bind<Notifications::INotificationProvider>().ToSingle<Reminder>();

    container.Bind<Lessons>().ToSingle();
    container.Bind<Tutorial::ITutorialManagerConfigSource>().ToLookup<Lessons>();
    container.Bind<Tutorial::ITutorialManagerModelSource>().ToLookup<Lessons>();
}

/// The deck joins the steps of the start when it is made, and `VideoCoins` hears of videos from then on: neither can
/// wait until somebody asks for it.
void PairsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<Deck>();
    container.Resolve<VideoCoins>();
}

} // namespace Pairs
