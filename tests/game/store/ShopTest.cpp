/*
 * Drives the shop screen against a fake store, inbox and analytics, and checks what the player
 * gets, what is saved and what is reported. Most tests open the shop or the map, set how the fake
 * purchase will end, and play scripted taps until the blocker or a popup has come and gone. Grants
 * can also be sent in directly, as orders that no purchase on screen is waiting for; those must
 * end in the inbox. The tests at the end look closer, at one reused cell and at the division of
 * products into rows, the latter without a running game.
 */
#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/adverts/IShopAdsPopup.h"
#include "game/map/menu/MenuParts.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/Costs.h"
#include "game/store/shop/StoreCellView.h"
#include "game/store/shop/StoreScrollList.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/store/Shop.h"
#include "tests/game/store/StoreTest.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

// Each test starts from the configuration in kShop, and a test that needs another shop calls
// GiveConfig again before it opens the game.
class ShopTest : public StoreTest {
protected:
    ShopTest() { GiveConfig(kShop); }
    // Ends the game here, before the base destructor runs, so that what is inherited from
    // StoreTest still exists while the game shuts down.
    ~ShopTest() override { End(); }

    // Returns once the blocker has gone, whatever the outcome, so a screen that stays blocked
    // fails the test here. The cell must be in reach first, which is why callers unfold the list
    // and scroll.
    void BuyCoins() { Play("tap 101_coins_1__coins/buy\nwait PurchaseBlocker\ngone PurchaseBlocker"); }
};

TEST_F(ShopTest, WhatIsBoughtIsThereAtOnceAndAfterARestart) {
    OpenShopAt(20);
    EXPECT_EQ(analytics.Last("game_shop.open")["shop"]["screen_opened"], "folded_shop");
    Play("tap unfold\nframes 20");
    EXPECT_EQ(analytics.Last("game_shop.open")["shop"]["screen_opened"], "unfolded_shop");
    Play("scroll view -2\nframes 30");
    BuyCoins();
    // 100 from the start and 250 from item 101.
    EXPECT_EQ(Owned("gold"), 350);
    // The saved player is checked as well as the running one, because a grant that is not saved
    // would be lost in the restart.
    EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold"), 350);
    EXPECT_EQ(analytics.Last("purchase.success").dump(),
              R"({"purchase":{"source":"StorePopup","item_id":101,"product_id":"coins_1","tracking_info":"coins_1"}})");
    EXPECT_TRUE(inbox.Messages.empty());

    // The store has not forgotten the order yet.
    Reopen();
    // The same order comes in again after the game was reopened. The answer has to be
    // AlreadyGranted and the gold must stay at 350, so the memory of granted orders outlives the
    // run.
    const auto again = FakePurchases::Grant("coins_1", "order-1");
    EXPECT_EQ(again.Result(), Purchase::GrantResult::AlreadyGranted);
    EXPECT_EQ(Owned("gold"), 350);
}

TEST_F(ShopTest, ACostOfRealMoneyIsPaidThoughItsProductBringsNothing) {
    GiveConfig(R"({"store_v11": {"items": {"rewards": null}}})");
    OpenShopAt(20);
    std::vector<bool> paid;
    // Validate reports through its callback, with an error or with null. The list keeps true for
    // null, so it reads as "was it paid" in the order of the calls.
    const auto pay = [&](const char* product) {
        PurchaseCostFactory().CreatePurchaseCost(product)->Validate(
            Player(), [&](const ModelErrorPtr& error) { paid.push_back(!error); });
        Play("frames 3");
    };
    pay("coins_1");
    // Declared before the first use of the unknown product and alive to the end of the test, so it
    // covers the direct Purchase call too.
    const Tests::ExpectedLog unknown("by iap id (gone)");
    pay("gone");
    // Passes no callback, so it adds nothing to the list: two entries are expected after three
    // calls.
    PurchaseCostFactory::Purchase("gone", nullptr);
    EXPECT_THAT(paid, testing::ElementsAre(true, false));
}

TEST_F(ShopTest, APurchaseWithoutAGrantGivesTheScreenBack) {
    OpenShopAt(20);
    Play("tap unfold\nframes 20\nscroll view -2\nframes 30");
    // Three endings follow, each set before its purchase: canceled, finished without a grant, and
    // failed. In none of them may the blocker stay, which BuyCoins itself checks.
    purchases.State = Purchase::PurchaseResultState::Canceled;
    BuyCoins();
    EXPECT_FALSE(analytics.Last("purchase.cancel").is_null());
    purchases.State = Purchase::PurchaseResultState::Finished;
    purchases.Grants = false; // the order was a duplicate
    BuyCoins();
    purchases.Fails = true;
    BuyCoins();
    // Only the failed purchase is followed by a popup that has to be confirmed.
    Play("wait ConfirmationPopup\ntap ConfirmationPopup/confirm\ngone ConfirmationPopup");
    EXPECT_EQ(Owned("gold"), 100);
    // Each attempt did reach the store, so the unchanged gold is not due to purchases that never
    // started.
    EXPECT_EQ(purchases.Bought.size(), 3u);
}

TEST_F(ShopTest, WhatNobodyWaitsForGoesToTheInbox) {
    OpenShopAt(20);
    // Without a grant of its own the purchase of coins_1 stays under way. The script therefore
    // ends two frames after the tap and does not wait for the blocker to go.
    purchases.Grants = false;
    Play("tap unfold\nframes 20\nscroll view -2\nframes 30\ntap 101_coins_1__coins/buy\nframes 2");
    // An order of yesterday arrives while another one is bought.
    EXPECT_EQ(FakePurchases::Grant("coins_2", "old").Result(), Purchase::GrantResult::Granted);
    // The open purchase is for coins_1, so an order for coins_2 has nobody waiting. It becomes a
    // letter with 550 gold and the purse stays at 100.
    ASSERT_EQ(inbox.Messages.size(), 1u);
    EXPECT_EQ(inbox.Messages[0], "inbox_coins_2 " + ResourcePool(ResourceType::GOLD, 550).ToString() + " PURCHASE");
    EXPECT_EQ(Owned("gold"), 100);
    EXPECT_EQ(analytics.Last("purchase.inbox")["purchase"]["source"], nullptr) << "not that of the purchase on screen";
    const Tests::ExpectedLog unknown("StoreItem with iapId = gone does not exist"), none("there is none");
    EXPECT_EQ(FakePurchases::Grant("gone", "x").Result(), Purchase::GrantResult::Failed);
}

TEST_F(ShopTest, WhatWasPaidForComesAlsoOnceItIsNoLongerForSale) {
    OpenMapAt(20);
    // Two ways of leaving the sale: switched off, or limited to versions up to 0.0.1. In both the
    // product can no longer be found for selling, yet a paid order for it must still be granted
    // with its rewards.
    for (const std::string row : {R"("enabled": false)", R"("enabled": true, "max_version": "0.0.1")"}) {
        Service<StoreModel>().Parse(Json(R"({"store_v11": {"store_globals": {"store_packs": [101]}, "items": [
            {"item_id": 102, "store_id": "coins_2", "rewards": {"gold": 550}, )" +
                                         row + "}]}}"));
        EXPECT_FALSE(Service<StoreModel>().FindStoreItem(102));
        // Emptied on each round, or the 550 of the first would satisfy the check of the second.
        inbox.Rewards = {};
        // The row is part of the order's id, so the two rounds are different orders and the second
        // is not refused as already granted.
        EXPECT_EQ(FakePurchases::Grant("coins_2", "paid before " + row).Result(), Purchase::GrantResult::Granted);
        EXPECT_EQ(inbox.Rewards["gold"], 550) << row;
    }
}

TEST_F(ShopTest, NobodyPaysTwiceForWhatWasPaidLateWhileItsPopupWasOpen) {
    OpenMapAt(20);
    FakePurchases::ReportProducts();
    Service<IRemoveAdsReminder>().ShowPopup(TrackingOpenSource{});
    Play("wait RemoveAdsReminderPopup\nframes 30");
    // The popup is open but nothing has been bought from it yet, so this grant goes to the inbox.
    FakePurchases::Grant("no_ads", "paid later");
    ASSERT_EQ(inbox.Rewards["no_ads"], 1);
    Play("tap RemoveAdsReminderPopup/buy\nwait ConfirmationPopup\nframes 30");
    EXPECT_EQ(TextOf("ConfirmationPopup/title"), Localized("store.unpaid_title"));
    // The tap on buy must be stopped before it reaches the store: the popup about the unpaid order
    // appears and the list of purchases stays empty.
    EXPECT_TRUE(purchases.Bought.empty());
}

TEST_F(ShopTest, APurchaseThatTheStoreCutsOffHasFailed) {
    OpenShopAt(20);
    Play("tap unfold\nframes 20\nscroll view -2\nframes 30");
    // Unlike a cancel, this ending is reported as a failure, still with the source of the
    // purchase, and the player is told in a popup.
    purchases.CutsOff = true;
    BuyCoins();
    EXPECT_EQ(analytics.Last("purchase.failure")["purchase"]["source"], "StorePopup");
    EXPECT_TRUE(IsShown("ConfirmationPopup"));
}

TEST_F(ShopTest, AProductWithoutALookIsNotForSale) {
    // Both products have display data, but the look named for 102 is "gone". One buy button is
    // left, that of 101.
    GiveConfig(R"({"store_v11": {"store_items_display_data": [
        {"item_id": 101, "title": "store.coins_1", "image": "store/coins_1", "store_visuals": "coins"},
        {"item_id": 102, "title": "store.coins_2", "image": "store/coins_2", "store_visuals": "gone"}]}})");
    OpenShopAt(20);
    Play("tap unfold\nframes 20");
    EXPECT_EQ(FindByPath("ShopPage/buy").size(), 1u);
}

TEST_F(ShopTest, WhatCostsNothingAnyMoreHasNoOldPrice) {
    GiveConfig(R"({"store_v11": {"store_items_display_data": [
        {"item_id": 201, "title": "store.coins_1", "image": "store/coins_1", "store_visuals": "offer",
         "discount_percentage": 100}]}})");
    OpenShopAt(20);
    Play("tap unfold\nframes 20");
    // The discount badge stays but the crossed-out price does not: no old price, cut by 100
    // percent, leaves anything above zero to work back from.
    EXPECT_TRUE(IsShown("ShopPage/discount"));
    EXPECT_FALSE(IsShown("ShopPage/crossed"));
}

TEST_F(ShopTest, WithoutProductsItSaysSoAndSellsOnceTheyCome) {
    // The map is opened without reporting any products, so the shop tab leads to the error first.
    OpenMapAt(20);
    Play("tap shop_tab\nwait ConfirmationPopup");
    EXPECT_EQ(TextOf("ConfirmationPopup/title"), Localized("shop_error_title"));
    Play("frames 20\ntap ConfirmationPopup/close\ngone ConfirmationPopup\nframes 20");
    EXPECT_FALSE(IsShown("ShopPage/buy"));
    // The products come while the shop is already open, and its list must fill without the tab
    // being tapped again.
    FakePurchases::ReportProducts();
    Play("frames 20\ntap unfold\nframes 20\nscroll view -2\nframes 30");
    BuyCoins();
    EXPECT_EQ(purchases.Bought, std::vector<std::string>{"coins_1"});
}

TEST_F(ShopTest, ARestartFromItsErrorLeadsToNoOtherPopup) {
    OpenMapAt(20);
    Play("tap shop_tab\nwait ConfirmationPopup\nframes 20\ntap ConfirmationPopup/confirm");
    // Gathered on each check during the restart. A look at the end alone would miss a popup that
    // had come and gone by then.
    bool isFreeStuffOffered = false;
    PlayUntil([&] {
        isFreeStuffOffered |= IsShown(IShopAdsPopup::kTemplate);
        return Loads() > 0;
    });
    EXPECT_FALSE(isFreeStuffOffered);
}

TEST_F(ShopTest, AllOthersAreFoundRightBehindTheLastProduct) {
    // With a single product in the folded list, the unfold button has to follow it closely. A
    // distance of 500 or more would mean that room is kept for products that are not shown.
    GiveConfig(R"({"store_v11": {"store_fold_spots": [
        {"id": "one", "order": 1, "type": "PACK", "criteria": [{"type": "item_id", "config": 101}]}]}})");
    OpenShopAt(20);
    EXPECT_LT(XOf("unfold") - XOf("101_coins_1__coins"), 500);
}

TEST_F(ShopTest, ACellThatIsFilledAgainKeepsNothingOfItsLastProduct) {
    OpenMapAt(20);
    auto& cell = *Resources::Require<Template>("store/cell")->Instantiate(&Menu().Object()).Get<BaseStoreCellView>();
    // The parts are looked up once, before the first fill, so the later checks look at the very
    // objects that were filled before.
    Ref<SceneObject> flag = cell.Object().Find("flag"), top = cell.Object().Find("top"),
                     picture = cell.Object().Find("picture");
    // Builds a template from a fixed part and the given look: {0} becomes the rectangle, {1} the
    // look, and doubled braces come out as single ones. The extra reward is gold each time, so the
    // looks differ in what they place and colour.
    const auto fill = [&](const std::string& look) {
        const std::string place = R"({"rect": [0, 0, 90, 90], "rotation": [0, 0, 0]})";
        cell.SetData({.Item = {.Reward = std::make_shared<ResourcePool>(ResourceType::GOLD, 10)},
                      .DisplayData = std::make_shared<BasicStoreDisplayData>(),
                      .Template = std::make_shared<StoreTemplateData>(
                          Json(Format(R"({{"top_bg": {0}, "extra_reward": "gold", {1}}})", place, look)))},
                     {});
        // Gives the cell a few moments of play to show its new data before it is checked.
        PlayFor(0.1);
    };
    const std::string place = R"({"rect": [0, 0, 90, 90], "rotation": [0, 0, 0]})";
    // The first fill uses everything that can be left over: a flag, a gradient and a picture. One
    // colour is given and two are expected in the gradient.
    fill(R"("reward": )" + place + R"(, "extra_reward_flag": )" + place +
         R"(, "top_bg_color": ["#FF0000"], "background_name": "store/ground_dawn")");
    EXPECT_TRUE(flag->IsActive());
    EXPECT_EQ(top->Get<Image>()->Gradient().size(), 2u);
    EXPECT_TRUE(picture->Get<Image>()->GetSprite());

    const Tests::ExpectedLog missing("store/not_there");
    // Names a picture that cannot be found and leaves out the rest. Flag, gradient and sprite must
    // all be cleared; a failed load may not leave the last product's picture standing.
    fill(R"("background_name": "store/not_there")");
    EXPECT_FALSE(flag->IsActive());
    EXPECT_TRUE(top->Get<Image>()->Gradient().empty());
    EXPECT_FALSE(picture->Get<Image>()->GetSprite());

    // A place for the reward but none for a flag, so the extra reward has to appear among the
    // ordinary rewards.
    fill(R"("reward": )" + place);
    EXPECT_TRUE(IsShown("rewards/reward(Clone)")) << "what has no flag stands with the others";
}

TEST_F(ShopTest, OpensAtWhatThePlayerLacksAndTellsOfItsClosing) {
    OpenMapAt(20);
    FakePurchases::ReportProducts();
    // The page has not been shown yet, so the search must include inactive objects. The resource
    // is set before the tab is tapped, because opening the page is what scrolls to it.
    Menu().Object().GetInChildren<PortraitPageShop>(Search::WithInactive)->ResourceToScroll =
        ResourceType::POWER_UP_FIREFLY;
    Play("tap shop_tab\nwait ShopPage\nframes 90");
    // Nobody tapped unfold: the page unfolds by itself, since the fireflies lie beyond the folded
    // part.
    EXPECT_EQ(analytics.Last("game_shop.open")["shop"]["screen_opened"], "unfolded_shop");
    EXPECT_TRUE(IsShown("402_fireflies_2__fireflies")) << "the last of the list";

    int closings = 0;
    // This time the shop opens as a screen of its own with no resource to scroll to. The callback
    // must stay silent while it is open and come exactly once when it closes.
    Service<IShop>().Open(TrackingOpenSource::Shop_PayOrVideo, ResourceType::NONE, [&] { ++closings; });
    Play("wait StoreScreen\nframes 30");
    EXPECT_EQ(closings, 0);
    Play("tap StoreScreen/close\ngone StoreScreen\nframes 2");
    EXPECT_EQ(closings, 1);
}

// A product with just an id and the large flag, which is enough for sorting into rows.
StoreItemProductData Item(int itemId, bool isLarge) {
    AttrDic row;
    row.SetValue("is_large", isLarge);
    return {.Item = {.ItemId = itemId}, .Template = std::make_shared<StoreTemplateData>(row)};
}

TEST(StoreRows, LargeProductsStandAloneAndTheFoldButtonBeginsNoRow) {
    // Writes the rows as text: the ids in order, "+" for the fold button and "|" at the end of
    // each row. Ids above 100 stand for large products.
    const auto describe = [](const std::vector<int>& small, bool hasFold) {
        std::vector<StoreItemProductData> products;
        for (const int itemId : small)
            products.push_back(Item(itemId, itemId > 100));
        std::string text;
        for (const StoreRow& row : ArrangeInRows(products, hasFold)) {
            for (const auto& product : row.Products)
                text += std::to_string(product.Item.ItemId) + " ";
            text += row.HasFoldButton ? "+ | " : "| ";
        }
        return text;
    };
    // A row takes three small products. The large 101 closes the row of 1 and 2 early and stands
    // alone, then 3 4 5 fill a row and 6 begins the next.
    EXPECT_EQ(describe({1, 2, 101, 3, 4, 5, 6}, false), "1 2 | 101 | 3 4 5 | 6 | ");
    EXPECT_EQ(describe({1, 2, 3, 4, 5}, true), "1 2 3 | 4 5 + | ");
    // The sixth product would fill the second row and push the button into a third. So 6 is left
    // out and the button takes its place, with the same result as for five products.
    EXPECT_EQ(describe({1, 2, 3, 4, 5, 6}, true), "1 2 3 | 4 5 + | ");
    // Nothing may stand beside 101, so here the button does get a row to itself and no product is
    // dropped for it.
    EXPECT_EQ(describe({1, 101}, true), "1 | 101 | + | ");
}

} // namespace
} // namespace Lexmoor
