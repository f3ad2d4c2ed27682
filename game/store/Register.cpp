/*
 * Enters the store's components, from shop rows to offer and subscription popups, into the
 * engine's registry, each under a text name. The code only fills the registry it is given and
 * keeps no state.
 */
#include "game/store/Register.h"

#include "game/store/offers/FireflyOfferPopup.h"
#include "game/store/offers/OfferPopups.h"
#include "game/store/offers/TimedOfferButtonWidget.h"
#include "game/store/purchase/PurchaseBlockerController.h"
#include "game/store/shop/IsShopTutorialActiveTrigger.h"
#include "game/store/shop/PurchaseViewController.h"
#include "game/store/subscriptions/SubscriptionPopups.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// Each string repeats its class name, but the compiler doesn't compare the two. When a class is
// renamed, whatever refers to the old string must change along with it. The entries are in
// alphabetical order, which makes a missing one easy to spot.
void RegisterStore(Registry& registry) {
    registry.Add<BaseStoreCellView>("BaseStoreCellView");
    registry.Add<ExtraRewardFlagController>("ExtraRewardFlagController");
    registry.Add<FireflyOfferPopup>("FireflyOfferPopup");
    registry.Add<IsShopTutorialActiveTrigger>("IsShopTutorialActiveTrigger");
    registry.Add<MultiPackPopup>("MultiPackPopup");
    registry.Add<PurchaseBlockerController>("PurchaseBlockerController");
    registry.Add<PurchaseViewController>("PurchaseViewController");
    registry.Add<RewardWidgets>("RewardWidgets");
    registry.Add<StoreRowView>("StoreRowView");
    registry.Add<StoreScrollList>("StoreScrollList");
    registry.Add<SubscriptionsDailyRewardPopup>("SubscriptionsDailyRewardPopup");
    registry.Add<SubscriptionsPopupInfo>("SubscriptionsPopupInfo");
    registry.Add<SubscriptionsReminderPopup>("SubscriptionsReminderPopup");
    registry.Add<TimedOfferButtonWidget>("TimedOfferButtonWidget");
    registry.Add<TimedOfferPopup>("TimedOfferPopup");
}

} // namespace Lexmoor
