/*
 * Binds the store's models, managers and purchase handling into the dependency container. Most
 * classes are bound once under their own type, and BindAs then points their interfaces at that
 * binding, so every user shares one object. The installer also binds itself as an initializable,
 * and Initialize resolves the two offer managers early.
 */
#include "game/store/StoreInstaller.h"

#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/ProductDataProvider.h"
#include "game/store/catalogue/StoreFoldedSlotManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/offers/OfferPopupSpotManager.h"
#include "game/store/offers/TimedOfferButtonWidget.h"
#include "game/store/purchase/GameStorePurchaseHandler.h"
#include "game/store/purchase/GrantedOrders.h"
#include "game/store/shop/Shop.h"
#include "game/store/subscriptions/SubscriptionsManager.h"

#include "framework/dependency/IResolutionContainer.h"

namespace Lexmoor {
namespace {

// Expands to one lookup binding per interface. T needs a binding of its own, since a lookup
// creates nothing itself.
template <class T, class... Interfaces>
void BindAs(Dependency::IBindingContainer& container) {
    (container.Bind<Interfaces>().template ToLookup<T>(), ...);
}

} // namespace

void StoreInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Without this binding the container wouldn't know to call Initialize.
    container.Bind<Dependency::IInitializable>().ToInstance(this);

    BindConfigSection<StoreModel>(container);
    BindAs<StoreModel, IStoreModel, IStoreItemIds, Purchase::IPurchaseProductIdProvider>(container);
    container.Bind<PlayerCategoryModel>().ToSingle();
    BindAs<PlayerCategoryModel, CustomDataParser>(container);
    container.Bind<ProductDataProvider>().ToSingle();
    // Listener interfaces are bound for several classes: SubscriptionsManager also takes
    // IPurchaseProductListener, and OfferManager also takes IGameWillRestartListener.
    BindAs<ProductDataProvider, IGameProductProvider, Purchase::IPurchaseProductListener,
           AppEvents::IGameWillRestartListener>(container);
    container.Bind<StoreFoldedSlotManager>().ToSingle();

    BindPlayerSection<GrantedOrders>(container);
    container.Bind<GameStorePurchaseHandler>().ToSingle();
    BindAs<GameStorePurchaseHandler, IGameStorePurchaseHandler, Purchase::IPurchaseGranter, IPurchaseRestorer,
           IProductPurchaser>(container);

    container.Bind<OfferManager>().ToSingle();
    BindAs<OfferManager, IOfferManager, IRunningOffers, AppEvents::IGameWasLoadedListener,
           AppEvents::IGameWillRestartListener>(container);
    BindConfigSection<OfferPopupSpotManager>(container);
    BindAs<OfferPopupSpotManager, IOfferPopupSpotManager>(container);
    container.Bind<IMapWidgetSource>().ToSingle<OfferButtonOnMap>();
    container.Bind<IBoardWidgetSource>().ToSingle<OfferButtonOnBoard>();

    BindConfigSection<SubscriptionsConfig>(container);
    BindPlayerSection<SubscriptionsPlayerData>(container);
    container.Bind<SubscriptionsManager>().ToSingle();
    BindAs<SubscriptionsManager, ISubscriptions, INoAdsSource, Purchase::IPurchaseProductListener,
           AppEvents::IGameWasLoadedListener>(container);

    // Bound directly to the interface, so users ask for IShop and not for Shop.
    container.Bind<IShop>().ToSingle<Shop>();
}

// The managers hear of products and of the player's spending from the start.
void StoreInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved only to bring the objects into being, so the results are not kept.
    container.Resolve<OfferManager>();
    container.Resolve<OfferPopupSpotManager>();
}

} // namespace Lexmoor
