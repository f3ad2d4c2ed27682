// Two devices have the player, and only one's document can win. What the other one has bought stays.

#include "game/store/purchase/GameStorePurchaseHandler.h"
#include "game/store/purchase/GrantedOrders.h"
#include "tests/game/store/StoreTest.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/login/IGameDataLoader.h"

namespace Lexmoor {
namespace {

// Plays both devices in one process: LogIn() writes one document to the device's file, puts the
// other into the server's data and lets the loader choose. PlayElsewhere() wins a level on one of
// them, which makes it the further one. Later sums rest on the bank's 700 gold.
class BoughtElsewhereTest : public StoreTest {
protected:
    static constexpr int kBasket = 201, kBasketWithDraw = 202, kCoins = 101, kPiggyBank = 302, kOpalTile = 501;

    BoughtElsewhereTest() {
        SwitchOn("piggy_bank");
        SwitchOn("feature_gacha");
        GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": 700}}})");
    }
    ~BoughtElsewhereTest() override { End(); }

    static void Buy(int itemId) {
        bool isGranted = false;
        GameStorePurchaseHandler::Feedback feedback;
        // The flag lives on this stack frame and is read as soon as Buy() returns, so the grant
        // has to arrive within the call.
        feedback.OnGranted = [&](const StoreItem&) { isGranted = true; };
        Service<GameStorePurchaseHandler>().Buy(*Service<StoreModel>().FindStoreItem(itemId),
                                                GameStoreTrackingSource::StorePopup, feedback);
        EXPECT_TRUE(isGranted) << itemId;
    }
    /// As the player is saved now.
    AttrDic Document() {
        Play("background 1");
        return SavedPlayer();
    }
    /// Plays on with what a login makes of the device's document and the server's.
    void LogIn(const AttrDic& device, const AttrDic& server, bool isForced = false) {
        // Into the background first: a save made after the write would put the current player in
        // place of the device's document.
        Play("background 1");
        WriteWholeFile(Folder() + "/local_user.json", Documents::ToJson(device));
        AttrDic data = Json(Resources::Require<TextAsset>("game")->Text());
        data.Set("user", server);
        const auto message = GRPC::AnyExtensions::FromJsonText(Documents::ToJson(data));
        EXPECT_EQ(Service<Login::IGameDataLoader>().LoadRemote(*message, isForced, {}).Result(),
                  Login::GameDataParseResult::Success);
        Play("frames 30");
    }
    /// As another device that has this document, and wins a level.
    AttrDic PlayElsewhere(const AttrDic& document) {
        // With the same document on both sides the login has nothing to choose. The level won
        // afterwards decides later: from 20 the player goes to 21.
        LogIn(document, document);
        Player().LevelCompleted(Player().CurrentLevel(), 3);
        return Document();
    }
    /// From the next login on.
    static void TakeOffSale(int itemId) {
        const AttrDic data = Json(Resources::Require<TextAsset>("game")->Text());
        // Rows are handles into data, so SetValue() changes the tree that is written out below,
        // although data is const.
        for (const Attr& row : data["config"].AsDic()["store_v11"].AsDic()["items"].AsList())
            if (row.AsDic().GetValue("item_id").ToInt() == itemId)
                row.AsDic().SetValue("enabled", false);
        Resources::Override("game", std::make_shared<TextAsset>(Documents::ToJson(data)));
    }
    static std::int64_t GoldOf(int itemId) { return (*Service<StoreModel>().FindStoreItem(itemId)->Reward)["gold"]; }
    /// In the purse and in letters.
    std::int64_t Got(const std::string& resource) const { return Owned(resource) + inbox.Rewards[resource]; }
};

TEST_F(BoughtElsewhereTest, OnlyWhatTheWinnerLacksComes) {
    OpenMapAt(20);
    Buy(kCoins);
    const AttrDic both = Document();
    Buy(kBasket);
    Buy(kOpalTile);
    // The coins' order is in both documents, the basket's and the tile's in bought alone. The
    // player at level 21 has to win from either side, and gets the basket and the tile but no
    // second pack of coins.
    const AttrDic bought = Document(), played = PlayElsewhere(both);
    for (const bool isWinnerHere : {true, false}) {
        inbox.Rewards = {};
        LogIn(isWinnerHere ? played : bought, isWinnerHere ? bought : played);
        EXPECT_EQ(Player().CurrentLevel(), 21);
        EXPECT_EQ(Got("gold"), 100 + GoldOf(kCoins) + GoldOf(kBasket));
        EXPECT_EQ(Got("hint_power_up"), bought["resources"].AsDic().GetValue("hint_power_up").ToLong());
        EXPECT_EQ(Got("tile_opal"), 1);

        // The winner's document now carries the inherited orders, so the same loser must bring
        // nothing more.
        LogIn(Document(), bought);
        EXPECT_EQ(Got("gold"), 100 + GoldOf(kCoins) + GoldOf(kBasket)) << "again";
    }
}

TEST_F(BoughtElsewhereTest, AnOlderStateOfTheSamePlayBringsNothingHoweverMuchWasBoughtSince) {
    OpenMapAt(20);
    for (int i = 0; i < 3; ++i)
        Buy(kCoins);
    const AttrDic earlier = Document();
    for (int i = 0; i < 60; ++i)
        Buy(kCoins);
    const AttrDic latest = Document();
    // 3 orders against 63, once with the longer list on the device and once on the server. The
    // result is 63 packs, not 66.
    for (const auto& [device, server] : {std::pair(latest, earlier), {earlier, latest}}) {
        LogIn(device, server);
        EXPECT_EQ(Got("gold"), 100 + 63 * GoldOf(kCoins));
    }
}

TEST_F(BoughtElsewhereTest, TheDocumentThatTheServerForcesIsPlayedAsItIs) {
    OpenMapAt(20);
    const AttrDic other = Document();
    Buy(kBasket);
    const AttrDic bought = Document();
    LogIn(bought, other, true);
    EXPECT_EQ(Got("gold"), 100);
    // A copy, since SetValue() on the handle would mark other itself. The first login forces by
    // argument, this one by the document's own entry; both leave the 100 gold from before the
    // basket.
    AttrDic forced = other.Clone().AsDic();
    forced.SetValue("forced", true);
    LogIn(bought, forced);
    EXPECT_EQ(Got("gold"), 100);
}

TEST_F(BoughtElsewhereTest, WhatWasDrawnOrSavedUpComesAsItWas) {
    OpenMapAt(20);
    const AttrDic before = Document();
    Buy(kPiggyBank);
    Buy(kBasketWithDraw);
    const AttrDic bought = Document(), played = PlayElsewhere(before);
    TakeOffSale(kPiggyBank);
    LogIn(played, bought);
    // What a draw gave is not fixed beforehand, so the sums are compared with what the buying
    // device held.
    for (const auto& [name, amount] : bought["resources"].AsDic())
        EXPECT_EQ(Got(std::string(name)), amount.AsValue().ToLong()) << name;
    const AttrDic bank = Document()["piggy_bank"].AsDic();
    EXPECT_EQ(bank["current_resources"].AsDic().Count(), 0) << "the same coins are on sale again";
    EXPECT_EQ(bank.GetValue("last_banks_emptied_amount").ToInt(), 1) << "which count towards a free one";
    EXPECT_EQ(Service<StoreHistory>().GetPurchaseCount({kPiggyBank, kBasketWithDraw}), 2);
}

TEST_F(BoughtElsewhereTest, APieceThatIsNotNeededHereBringsWhatADrawGivesInItsPlace) {
    GivePlayer(R"({"resources": {"tile_heather_piece": 4}})");
    OpenMapAt(20);
    Service<GrantedOrders>().InheritFrom(Json(R"({"granted_orders": ["order-1"],
        "granted_goods": {"order-1": {"item_id": 202, "goods": {"tile_heather_piece": 1}}}})"),
                                         Player());
    // The order brings a fifth piece, yet the count stays at 4 and 15 gold come on top of the
    // initial 100.
    EXPECT_EQ(Owned("tile_heather_piece"), 4);
    EXPECT_EQ(Owned("gold"), 100 + 15);
}

TEST_F(BoughtElsewhereTest, ABankThatALetterBringsLeavesWhatTheWinnerHasMore) {
    OpenMapAt(20);
    const AttrDic before = Document();
    FakePurchases::Grant(Service<StoreModel>().FindStoreItem(kPiggyBank)->IapId, "order-1");
    const AttrDic bought = Document(), played = PlayElsewhere(before);
    // The winner's bank holds more than the 700 that were bought: 820 - 700 leaves 120 on sale.
    played["piggy_bank"].AsDic()["current_resources"].AsDic().SetValue("gold", 820);
    LogIn(played, bought);
    EXPECT_EQ(inbox.Rewards["gold"], 700);
    const AttrDic bank = Document()["piggy_bank"].AsDic();
    EXPECT_EQ(bank["current_resources"].AsDic().GetValue("gold").ToInt(), 120);
    EXPECT_EQ(bank.GetValue("last_banks_emptied_amount").ToInt(), 1);
}

/// They have noted no more than the orders' ids.
TEST_F(BoughtElsewhereTest, WhatWasBoughtInAnEarlierVersionComesByLetter) {
    OpenMapAt(20);
    Buy(kCoins);
    const AttrDic before = Document();
    Buy(kBasket);
    Buy(kOpalTile);
    AttrDic bought = Document(), played = PlayElsewhere(before);
    // granted_orders still names the purchases, but what they brought is gone from the document.
    bought.Remove("granted_goods");
    const std::int64_t gold = GoldOf(kBasket);
    TakeOffSale(kBasket);
    // The inbox is not cleared between the logins, so equal sums in the second round mean that no
    // letter came twice.
    for (int login = 0; login < 2; ++login) {
        LogIn(login == 0 ? played : Document(), bought);
        EXPECT_EQ(inbox.Rewards["gold"], gold);
        EXPECT_EQ(inbox.Rewards["tile_opal"], 1);
        EXPECT_EQ(Owned("gold"), 100 + GoldOf(kCoins));
    }
}

TEST_F(BoughtElsewhereTest, WhatAnEarlierVersionHasForgottenIsNotPaidAgain) {
    OpenMapAt(20);
    for (int i = 0; i < 55; ++i)
        Buy(kCoins);
    const AttrDic bought = Document();
    AttrDic shortened = PlayElsewhere(bought).Clone().AsDic();
    shortened.Remove("granted_goods");
    const auto ids = shortened["granted_orders"].AsList().ToList<std::string>();
    // Cuts the first 5 of 55 ids. The document bought still lists them, and paying for them again
    // would give 60 packs instead of 55.
    shortened.Set("granted_orders", AttrList::Of({ids.begin() + 5, ids.end()}));
    LogIn(shortened, bought);
    EXPECT_EQ(Got("gold"), 100 + 55 * GoldOf(kCoins));
}

} // namespace
} // namespace Lexmoor
