// Whoever pays keeps the goods, whichever device's document wins.

#include "game/contracts/social/Social.h"
#include "game/contracts/store/Store.h"
#include "game/social/inbox/InboxManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "tests/game/OnlineTest.h"

#include "framework/login/IAccountDeleter.h"
#include "framework/login/ILinkingHandler.h"
#include "framework/login/services/linking/EngineLink.h"
#include "framework/purchase/IPurchaseService.h"
#include "framework/startup/LoadingManager.h"

namespace Lexmoor {
namespace {

// Two devices hold documents of one account, and the tests decide which of them was played
// further. Goods are compared as a text of three amounts, so a basket that is lost or given twice
// shows at once.
class OrdersOfTwoDevicesTest : public Tests::OnlineTest {
protected:
    static constexpr int kBasket = 201;

    OrdersOfTwoDevicesTest() {
        GivePlayer(R"({"resources": {"gold": 100, "hint_power_up": 0, "select_power_up": 0}})");
        GivePlayerAtLevel(20);
        SaveGivenPlayer();
        // Gives the basket known contents on the server. With the 100 gold and no power-ups of the
        // player above, one basket makes "600 3 1 ".
        Edit("store_v11", "items", [](const Attr& items) {
            for (const Attr& item : items.AsList())
                if (item.AsDic().GetValue("item_id") == kBasket)
                    item.AsDic().Set("rewards", Json(R"({"gold": 500, "hint_power_up": 3, "select_power_up": 1})"));
        });
    }

    /// A second device has the account, too, as it is now, and is closed.
    void ShareWithSecondDevice() {
        // The sync comes before the sharing, so the server and both devices start from the same
        // document.
        Launch();
        Sync();
        ShareWithDevice("second");
    }
    // Returns only when the goods are in the purse and synced, so a caller may change the device
    // right away. Needs a running game with a connection.
    void BuyBasket() {
        const auto& products = Service<IGameProductProvider>();
        PlayUntil([&] { return products.Find(kBasket) != nullptr; });
        // Read before the purchase, so that the wait below ends at exactly one basket more,
        // whatever the player owned.
        const std::int64_t gold = Owned("gold");
        Service<IGameStorePurchaseHandler>().StartPurchase(products.Find(kBasket)->Item,
                                                           GameStoreTrackingSource::StorePopup);
        Play("wait payment\ntap payment/panel/buttons/buy");
        PlayUntil([&] { return Owned("gold") == gold + 500; });
        Sync();
    }
    /// Then that one is played without a network, as the player was before.
    void BuyWhileSecondDeviceIsAway() {
        ShareWithSecondDevice();
        Launch();
        BuyBasket();
        ChangeDevice("second");
        // Offline, this device still plays from the document without the purchase, while the
        // server has the one with it.
        Launch(Network::Offline);
    }

    // Keeps the messages that carry rewards and drops other kinds, for which the cast gives null.
    static std::vector<std::shared_ptr<const RewardInboxMessage>> Letters() {
        std::vector<std::shared_ptr<const RewardInboxMessage>> letters;
        for (const auto& message : Service<InboxManager>().Messages())
            if (auto letter = std::dynamic_pointer_cast<const RewardInboxMessage>(message))
                letters.push_back(letter);
        return letters;
    }
    /// Coins, bulbs and targets, in the purse and in the inbox.
    static std::string Goods() {
        // Purse and letters are added up, so claiming a letter does not change the result: 100
        // gold owned and 500 in a letter give "600 ", and so do 600 owned. Each amount is followed
        // by a blank, the last one too, and the expected texts must end in one.
        std::string goods;
        for (const char* name : {"gold", "hint_power_up", "select_power_up"}) {
            std::int64_t amount = Owned(name);
            for (const auto& letter : Letters())
                amount += letter->Rewards[name];
            goods += std::to_string(amount) + " ";
        }
        return goods;
    }
    void ExpectGoods(const std::string& goods) {
        PlayFor(5); // letters are there by then
        EXPECT_EQ(Goods(), goods);
    }

    /// Paid while no screen waited for it: a letter brings it.
    void GetLateOrder() {
        const auto& products = Service<IGameProductProvider>();
        PlayUntil([&] { return products.Find(kBasket) != nullptr; });
        // Grants the product directly, without StartPurchase and its payment panel. The order id
        // is fixed, so this is one and the same order wherever it turns up later.
        const auto grant = Service<Purchase::IPurchaseGranter>().GrantPurchase(
            StoreModel::ProductIdOf(products.Find(kBasket)->Item), "order-1", {}, true);
        PlayUntil([&] { return grant.IsOver(); });
    }
};

TEST_F(OrdersOfTwoDevicesTest, ABasketOutlivesADeviceThatWasPlayedLater) {
    BuyWhileSecondDeviceIsAway();
    // One gold more marks the document of the second device. Both its change and the basket have
    // to survive: 100 + 1 + 500 = 601.
    Player().Resources().Add("gold", 1);
    Launch();
    ExpectGoods("601 3 1 ");
    Sync();

    ChangeDevice("first");
    Launch();
    ExpectGoods("601 3 1 ");
}

/// The first device buys and wins a level; before the server hears of the level, the second one buys, too.
TEST_F(OrdersOfTwoDevicesTest, BothDevicesKeepTheirBaskets) {
    ShareWithSecondDevice();
    Launch();
    BuyBasket();
    // No "times" here, so packets fail until the list is emptied below. The won level therefore
    // stays on the first device when the game quits.
    server.SetFaults(R"([{"method": "Packet", "error": {"unavailableError": {}}}])");
    WinLevels(1);
    Quit();
    server.SetFaults("[]");

    ChangeDevice("second");
    Launch();
    BuyBasket();
    ChangeDevice("first");
    Launch();
    // Level 21 is the 20 of the start and the level won on the first device, so its progress has
    // been kept.
    EXPECT_EQ(Player().CurrentLevel(), 21);
    // Two baskets on top of the start: 100 + 500 + 500 gold, 3 + 3 and 1 + 1.
    ExpectGoods("1100 6 2 ");
}

TEST_F(OrdersOfTwoDevicesTest, ABasketComesOnceHoweverSoonTheGameIsKilled) {
    BuyWhileSecondDeviceIsAway();
    Player().Resources().Add("gold", 1);
    // Ends the game at four moments after the player is loaded, from at once to long after, so the
    // goods may be at different stages of being delivered. The launch after the loop must still
    // find one basket.
    for (const int frames : {0, 2, 60, 600}) {
        Open();
        // Polled while the game is starting, when the model or its player may not exist yet, hence
        // the checks before the level is read.
        PlayUntil([] {
            const auto* game = FindService<GameModel>();
            return game && game->Player && game->Player->CurrentLevel() == 20;
        });
        Play("frames " + std::to_string(frames));
        End();
    }
    Launch();
    ExpectGoods("601 3 1 ");
}

TEST_F(OrdersOfTwoDevicesTest, ALateOrderComesOnceWhetherItsLetterWasOpenedOrNot) {
    ShareWithSecondDevice();
    Launch();
    GetLateOrder();
    PlayUntil([] { return !Letters().empty(); });
    ChangeDevice("second");
    Launch(Network::Offline);
    // A level won offline puts this device's document ahead of the one that was shared, though it
    // has not heard of the order.
    WinLevels(1);
    Launch();
    ExpectGoods("600 3 1 ");
    // An assertion and not an expectation, because the next line reads the first letter.
    ASSERT_EQ(Letters().size(), 1u);
    Service<InboxManager>().ClaimReward(Letters()[0]->MessageId);
    Sync();

    ChangeDevice("first");
    Launch(Network::Offline);
    // Two levels against the one of the second device: 20 + 2 = 22. This document is now the
    // further one, but knows nothing of the claim made elsewhere, and the goods must not come a
    // second time.
    WinLevels(2);
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 22);
    ExpectGoods("600 3 1 ");
}

TEST_F(OrdersOfTwoDevicesTest, ALateOrdersLetterThatNeverLeftItsDeviceComes) {
    ShareWithSecondDevice();
    Launch();
    // Packets fail while the order is granted, so its letter exists on this device alone. The
    // count of the server's inbox below confirms it.
    server.SetFaults(R"([{"method": "Packet", "error": {"unavailableError": {}}}])");
    GetLateOrder();
    Quit();
    server.SetFaults("[]");
    EXPECT_EQ(server.Value("SELECT count(*) FROM inbox"), "0");

    ChangeDevice("second");
    Launch();
    WinLevels(1);
    Sync();
    ChangeDevice("first");
    Launch();
    Sync();
    ExpectGoods("600 3 1 ");
}

/// Whose document names the order, but not its goods.
TEST_F(OrdersOfTwoDevicesTest, ABasketOfAnEarlierVersionComesInOneLetter) {
    BuyWhileSecondDeviceIsAway();
    server.Value("UPDATE users SET document = json_remove(document, '$.granted_goods')");
    WinLevels(1);
    // The second run shows that a letter already made is found again and not joined by another.
    for (int run = 0; run < 2; ++run) {
        Launch();
        ExpectGoods("600 3 1 ");
        EXPECT_EQ(Letters().size(), 1u);
    }
}

TEST_F(OrdersOfTwoDevicesTest, ADeletedAccountsBasketIsGone) {
    Launch();
    BuyBasket();
    server.SetFaults(R"([{"method": "RemoveUser", "drop": true}])"); // the device never hears of it
    const Task<> deletion =
        Service<Login::IAccountDeleter>().RemoveUser({}, Login::IAccountDeleter::ActionAfterDeletion::Restart);
    PlayUntil([&] { return deletion.IsOver(); });
    // The answer was dropped, so for the device the deletion ends in an error, even though the
    // server has carried it out.
    EXPECT_ANY_THROW(deletion.Result());
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 1);
    // The amounts of a new player are read from the game's own data, so a change there needs no
    // change here.
    const AttrDic given = Json(*ReadWholeFile("assets/game.json"))["user"].AsDic()["resources"].AsDic();
    std::string goods;
    for (const char* name : {"gold", "hint_power_up", "select_power_up"})
        goods += given.GetValue(name).ToString() + " ";
    ExpectGoods(goods); // a new player's
}

TEST_F(OrdersOfTwoDevicesTest, AChangeOfAccountMixesNoBaskets) {
    const auto link = [this] {
        Launch();
        Service<ILinkingManager>().TryLinking();
    };
    // Bound before the first launch, so linking works in the sessions of both devices.
    BindToo([](Dependency::IBindingContainer& container) {
        container.Bind<Login::IEngineLinkDataProvider>().ToSingle<Login::DefaultEngineLinkDataProvider>();
        container.Bind<Login::ILink>().ToSingle<Login::EngineLink>();
        container.Bind<Login::ILinkingHandler>({}, 100).ToLookup<GameLoading::LoadingManager>();
    });
    link();
    const std::string first = UserId();
    PlayUntil([&] { return server.Value("SELECT user_id FROM links") == first; });
    Sync();

    ChangeDevice("second");
    // The second device gets a player of its own here, not a copy of the first account.
    SaveGivenPlayer();
    Launch();
    BuyBasket();
    link();
    Tap("game_errors.confirm_link_button_change");
    // Loads are counted from the latest launch: one for the launch inside link, and one for the
    // restart that changes the account.
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(UserId(), first);
    // The account of the first device never bought anything. The basket belongs to the account
    // that was left, so nothing of it may show here, nor after another launch.
    ExpectGoods("100 0 0 ");
    Launch();
    ExpectGoods("100 0 0 ");
}

} // namespace
} // namespace Lexmoor
