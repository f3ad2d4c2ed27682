/*
 * Follows a subscription from its offer in the shop through the daily present to its end. The
 * store's side is played by Report, which tells SubscriptionsManager that a product is owned or
 * available, or by a real tap that goes through FakePurchases. The manager's player data, the
 * analytics events and the gold owned then show what came of it. Configurations and player data
 * are given before the map is opened, since the game reads them as it loads.
 */
#include "game/cosmetics/VanityManager.h"
#include "game/model/dates/DateUtils.h"
#include "game/store/subscriptions/SubscriptionPopups.h"
#include "game/store/subscriptions/SubscriptionsManager.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/store/StoreTest.h"

namespace Lexmoor {
namespace {

using Purchase::ProductStateType;

class SubscriptionsTest : public StoreTest {
protected:
    SubscriptionsTest() {
        // Two subscriptions are on sale: 701 with a free period and 702 without. Display data
        // exists for 701 alone, and its "bundle" visuals turn up in the name of the button that
        // the shop test taps.
        GiveConfig(R"({"store_v11": {"store_fold_spots": [{"id": "friend", "order": 1, "type": "BUNDLE",
                                                           "criteria": [{"type": "subscription"}]}],
            "items": [{"item_id": 701, "enabled": true, "store_id": "trial", "subscription": true, "free_period": true,
                       "price": "4.99", "display_order": 1, "rewards": {}},
                      {"item_id": 702, "enabled": true, "store_id": "friend", "subscription": true, "price": "4.99",
                       "display_order": 2, "rewards": {}}],
            "store_items_display_data": [{"item_id": 701, "title": "subscription.title", "image": "store/bundle_big",
                                          "store_visuals": "bundle"}],
            "offers_config": [], "offers_spots": [], "multipack_popups": []}})");
    }
    // End runs here, while the fixture and the fakes in its base are still whole.
    ~SubscriptionsTest() override { End(); }

    static SubscriptionsManager& Manager() { return Service<SubscriptionsManager>(); }
    static void Report(const std::string& name, ProductStateType state) {
        Manager().OnProductStateChanged({name, Purchase::PurchaseProductType::Subscription}, {state});
    }
};

// Has none of the store's fakes, and gets its subscription from the saved player instead of a
// purchase.
class OfflineSubscriptionTest : public MapTest {};

TEST_F(SubscriptionsTest, ATrialGoesOnWhileThePayingProductCanBeBought) {
    OpenMapAt(20);
    FakePurchases::ReportProducts();
    EXPECT_EQ(Manager().GetSubscriptionStoreItemProductData()->Item.ItemId, 701);
    // The product "friend" being on sale must not end what "trial" has started, and hearing of
    // "trial" a second time must not count as a second activation: one event for three reports.
    Report("trial", ProductStateType::Owned);
    Report("friend", ProductStateType::Available);
    Report("trial", ProductStateType::Owned);
    EXPECT_TRUE(Manager().PlayerData().ActiveSubscription);
    EXPECT_EQ(analytics.NamesStartingWith("subscriptions.activate").size(), 1u);
    // With the trial taken, the offer moves on from 701 to 702.
    EXPECT_EQ(Manager().GetSubscriptionStoreItemProductData()->Item.ItemId, 702);
    EXPECT_FALSE(Manager().IsSubscriptionActive()) << "the benefits are switched off";

    // The owned product going back on sale is what ends the subscription. That there was one stays
    // on record.
    Report("trial", ProductStateType::Available);
    EXPECT_FALSE(Manager().PlayerData().ActiveSubscription);
    EXPECT_TRUE(Manager().PlayerData().HasBeenSubscribed);
}

TEST_F(SubscriptionsTest, ItsTableSaysForWhomItIs) {
    // The level limit is inclusive: a player at 20 is below the minimum of 21, and one at 21
    // passes.
    GiveConfig(
        R"({"subscriptions": {"config": {"minimum_level": 21, "minimum_version": "999.0", "enabled_ids": ["7"]}}})");
    OpenMapAt(20);
    EXPECT_FALSE(Manager().PlayerIsEnoughLevel());
    Player().SetHighestLevelNotCompleted(21);
    EXPECT_TRUE(Manager().PlayerIsEnoughLevel());
    EXPECT_FALSE(Manager().IsCorrectVersion());
    EXPECT_FALSE(Manager().Config().IsUserIdEnabled());
}

TEST_F(SubscriptionsTest, IsBoughtFromTheShopAndGivesADailyPresentOnce) {
    OpenShopAt(20);
    Play("tap 701_trial__bundle/buy\nwait SubscriptionsReminderPopup\nframes 20\ntap SubscriptionsReminderPopup/buy\n"
         "wait PurchaseBlocker\nwait SubscriptionsRewardPopup\nframes 20\ntap SubscriptionsRewardPopup/ok\n"
         "gone SubscriptionsRewardPopup");
    EXPECT_EQ(purchases.Bought, std::vector<std::string>{"trial"});
    EXPECT_TRUE(Manager().PendingDailyReward());
    PushPopup(SubscriptionsDailyRewardPopup::kTemplate);
    Play("wait SubscriptionsDailyRewardPopup\nframes 20\ntap SubscriptionsDailyRewardPopup/collect\n"
         "gone SubscriptionsDailyRewardPopup");
    // The popup has already handed out today's present, so this call must add nothing: 100 + 50 is
    // 150, not 200. The item's own rewards are empty and bring no gold either.
    Manager().GiveDailyReward();
    EXPECT_EQ(Owned("gold"), 150);
    EXPECT_EQ(Owned("ticket"), 1);
    // A new day makes the present due again, and the gold goes from 150 to 200.
    Manager().OnANewDay();
    Manager().GiveDailyReward();
    EXPECT_EQ(Owned("gold"), 200);
}

TEST_F(SubscriptionsTest, ItsPopupTellsOfItsClosingWhoeverOpenedIt) {
    OpenMapAt(20);
    FakePurchases::ReportProducts();
    // Opening from the shop's bar logs this warning, so it is announced before the call. The popup
    // still opens, but sends no "shown" event, only the "closed" one.
    const Tests::ExpectedLog stranger("Invalid source opening subscription");
    Manager().TryShowSubscriptionPopup(TrackingOpenSource::Shop_BottomBar);
    Play("wait SubscriptionsReminderPopup\nframes 20\ntap SubscriptionsReminderPopup/close\n"
         "gone SubscriptionsReminderPopup\nframes 30");
    EXPECT_TRUE(analytics.Last("offer_popup.shown").is_null());
    EXPECT_FALSE(analytics.Last("offer_popup.closed").is_null());
}

TEST_F(OfflineSubscriptionTest, EndsAfterAWhile) {
    // The subscription starts now, so it is still running at the first opening and long over in
    // 2049.
    const auto began = DateUtils::NowServerTimestamp();
    GiveConfig(R"({"vanity": {"avatars_v2": [{"id": "avatar_fox", "unlock_type": "unlock_by_level", "unlock_value": 1},
                                             {"id": "avatar_friend", "unlock_type": "unlock_by_subscription"}]}})");
    GivePlayer(R"({"avatar": "avatar_friend", "vanity": {"avatars": "avatar_friend"},
                   "subscriptions": {"has_been_subscribed": true, "active_subscription": true,
                                     "activation_timestamp": )" +
               std::to_string(began) + "}}");
    OpenMapAt(20);
    // Both lambdas look their service up at each call, so they can be used before and after
    // Reopen.
    const auto isActive = [] { return Service<SubscriptionsManager>().PlayerData().ActiveSubscription; };
    EXPECT_TRUE(isActive());
    const auto worn = [] { return Service<VanityManager>().PlayerData.GetActiveItem(VanityItem::ItemType::Avatar); };
    EXPECT_EQ(worn(), "avatar_friend");
    SetDate("2049-01-01T00:00");
    // The new date is followed by a reopening, after which the subscription has ended and the
    // avatar that it unlocked is no longer worn.
    Reopen();
    EXPECT_FALSE(isActive());
    EXPECT_NE(worn(), "avatar_friend");
    PlayUntil([] { return IsShown("ConfirmationPopup"); });
    Play("frames 30\nkey Escape\ngone ConfirmationPopup\nframes 30");
    EXPECT_TRUE(IsShown("SwipyMenu")) << "it lay above the map";
}

} // namespace
} // namespace Lexmoor
