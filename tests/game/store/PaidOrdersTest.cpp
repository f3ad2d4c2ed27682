// The whole road, from the shop through the test store and the real server to the player. A run that dies is a process
// of its own.

#include "game/contracts/store/Store.h"
#include "game/model/player/PlayerServices.h"
#include "game/social/inbox/InboxManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/OwnProcess.h"
#include "tests/support/Warnings.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/purchase/IPurchaseService.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "platform/SandboxStore.h"

#include <sstream>
#include <unistd.h>

namespace Lexmoor {
namespace {

// A player with 100 gold at level 20 is saved before each test. ChooseCoins leads as far as the
// payment sheet, and the other helpers read the outcome in separate places: the store's order file
// on disk, the server's database, and the purse together with the inbox. A paid order is settled
// when the file is empty, no server row is open and the gold has grown by one reward.
class PaidOrdersTest : public Tests::OnlineTest {
protected:
    // The packaged game.json must sell this id, since CoinsReward dereferences the item it finds.
    static constexpr int kCoins = 101;

    // The 100 gold is the base of the expected sums, such as 100 + CoinsReward(). It is given
    // before SaveGivenPlayer so that the saved player holds it.
    PaidOrdersTest() {
        GivePlayer(R"({"resources": {"gold": 100}})");
        GivePlayerAtLevel(20);
        SaveGivenPlayer();
    }

    /// The server sends the built-in tables, whatever a test gives.
    static std::int64_t CoinsReward() {
        // A function-local static, so the file is read and parsed once per process however often
        // the tests ask.
        static const std::int64_t gold = [] {
            const auto file = Engine::Application::Current().packagedFolder / "game.json";
            const AttrDic config = Json(Engine::ReadWholeFile(file).value())["config"].AsDic();
            const AttrList items = config["store_v11"].AsDic()["items"].AsList();
            const auto isSold = [](const Attr& item) { return item.AsDic().GetValue("item_id") == kCoins; };
            return (*std::ranges::find_if(items, isSold)).AsDic()["rewards"].AsDic().GetValue("gold").ToLong();
        }();
        return gold;
    }

    /// Up to the payment sheet.
    void ChooseCoins() {
        const auto& products = Service<IGameProductProvider>();
        // Find gives null until the products have come, and the next statement dereferences its
        // result.
        PlayUntil([&] { return products.Find(kCoins) != nullptr; });
        Service<IGameStorePurchaseHandler>().StartPurchase(products.Find(kCoins)->Item,
                                                           GameStoreTrackingSource::StorePopup);
        // Returns with the sheet open and nothing paid; the caller taps buy or pay_later. Reaching
        // this point is itself a check, because the wait needs the sheet to appear.
        Play("wait payment");
    }
    // Looks at the disk and not at a service, so it also sees orders that an earlier process left
    // in the same folder.
    static bool IsStoreEmpty() {
        const auto file = Engine::Application::Current().persistentFolder / "sandbox_orders.json";
        return Engine::ReadWholeFile(file).value_or("").find("SANDBOX") == std::string::npos;
    }
    std::string OpenOrdersOnServer() const { return server.Value("SELECT count(*) FROM orders WHERE NOT is_synced"); }

    /// In the purse and in the inbox.
    static std::int64_t AllGold() {
        // An order may arrive straight in the purse or as a letter that is still unopened.
        // Counting both makes the sum independent of the way it took, and an order that came both
        // ways shows up as too much gold.
        std::int64_t gold = Owned("gold");
        for (const auto& message : Service<InboxManager>().Messages())
            if (const auto* reward = As<const RewardInboxMessage>(message.get()))
                gold += reward->Rewards["gold"];
        return gold;
    }

    /// On the first process's device.
    void TakeDevice(const std::string& folder) {
        // The exchange runs first: it puts the given folder in place and hands back the old one,
        // which is then deleted. So this process drops the folder it was set up with and goes on
        // with the one it was given.
        std::filesystem::remove_all(std::exchange(Engine::Application::Current().persistentFolder, folder));
        // The folder has changed underneath the preferences, so they are loaded again.
        Engine::Preferences::Reload();
    }
};

TEST_F(PaidOrdersTest, WhatIsBoughtIsThereAtOnceAndAfterARestart) {
    Launch();
    ChooseCoins();
    Play("tap payment/panel/buttons/buy");
    // The clock is read right after the tap, so the coins must be there within 1 on the game
    // clock. The emptied store and the settled server order are waited for separately, further
    // down.
    const double paid = Clock::Current().Time();
    PlayUntil([] { return Owned("gold") == 100 + CoinsReward(); });
    EXPECT_LT(Clock::Current().Time() - paid, 1);
    PlayUntil([] { return IsStoreEmpty(); });
    EXPECT_EQ(OpenOrdersOnServer(), "0");
    // The second launch must give exactly the same sum: a lost save would show 100, a repeated
    // order one reward too many.
    Launch();
    EXPECT_EQ(Owned("gold"), 100 + CoinsReward());
}

// The same body runs in two roles. The parent finds no order and starts child processes; a child
// finds its order text, plays one part and leaves through _exit before it can reach the parent's
// loop.
TEST_F(PaidOrdersTest, ArriveOnceHoweverTheGameEnds) {
    if (const auto order = Tests::OwnProcess::Order()) {
        std::string folder;
        int frames = 0;
        std::int64_t expected = 0;
        // The text is "folder expected frames". "F 0 8" means buy and end 8 frames later; "F 350"
        // means check for 350 gold, and frames keeps its 0. Extraction stops at white space, so
        // the folder's path must not contain any.
        std::istringstream(*order) >> folder >> expected >> frames;
        TakeDevice(folder);
        Launch();
        // Zero marks the run that buys. It cannot be mistaken for a sum, because the sums start
        // from 100.
        if (expected == 0) {
            ChooseCoins();
            Play("tap payment/panel/buttons/buy");
            // The frames are counted from the moment the order is on disk, so even 0 frames ends a
            // run that has an order to recover.
            PlayUntil([] { return !IsStoreEmpty(); });
            Play("frames " + std::to_string(frames));
        } else {
            PlayUntil([&] { return IsStoreEmpty() && AllGold() == expected; });
            // One more second of play gives a second grant of the same order time to show itself
            // before the sum is compared.
            PlayFor(1);
            EXPECT_EQ(AllGold(), expected);
            EXPECT_EQ(OpenOrdersOnServer(), "0");
        }
        // Leaves without destructors or the usual end of the game, which is what makes the buying
        // run a sudden death. The exit code carries a failed expectation to the parent.
        _exit(HasFailure() ? 1 : 0);
    }
    // The rounds share one folder, so the gold adds up: after round n the player must have 100 + n
    // * CoinsReward().
    std::int64_t expected = 100;
    for (const int frames : {0, 1, 3, 8, 30, 120}) {
        SCOPED_TRACE(frames);
        expected += CoinsReward();
        // The first process buys and dies, the second starts on what it left behind. Their order
        // matters, as the second waits for the gold of the first.
        EXPECT_EQ(Tests::OwnProcess::Run(Folder() + " 0 " + std::to_string(frames)), 0);
        EXPECT_EQ(Tests::OwnProcess::Run(Folder() + " " + std::to_string(expected)), 0);
    }
}

TEST_F(PaidOrdersTest, ALateOrderBringsOneLetterAfterAFullDiskToo) {
    // Grants the order "order-1" directly, without a purchase on screen. The id is the same on
    // both calls, so the second call is a repetition of the first. Sending the queue and playing
    // on gives the server time to store the letter.
    const auto grantLate = [this] {
        const auto& products = Service<IGameProductProvider>();
        PlayUntil([&] { return products.Find(kCoins) != nullptr; });
        const auto grant = Service<Purchase::IPurchaseGranter>().GrantPurchase(
            StoreModel::ProductIdOf(products.Find(kCoins)->Item), "order-1", {}, true);
        PlayUntil([&] { return grant.IsOver(); });
        Service<ServerSync::ICommandQueue>().Send();
        PlayFor(3);
    };
    Launch();
    // Makes sure that there is a local_user.json to move aside.
    Service<IGameSaver>().SaveLocalGame();
    const std::filesystem::path player = Folder() + "/local_user.json", aside = Folder() + "/aside";
    std::filesystem::rename(player, aside);
    // A folder that is not empty now has the name of the save file, so no file can be written or
    // renamed onto it. This plays the full disk.
    std::filesystem::create_directories(player / "in_the_way");
    {
        const Tests::ExpectedLog log("A local copy was not written");
        grantLate();
        End(); // a kill
    }
    // The folder has to go before the file can return to its name. The player that comes back was
    // saved before the grant, so the second launch starts from a save that knows nothing of
    // order-1.
    std::filesystem::remove_all(player);
    std::filesystem::rename(aside, player);
    Launch();
    grantLate();
    // Two grants, one letter: the server's table is asked, since the local save was set back.
    EXPECT_EQ(server.Value("SELECT count(*) FROM inbox"), "1");
}

TEST_F(PaidOrdersTest, WaitWhileTheServerIsAway) {
    Launch();
    ChooseCoins();
    // The server goes after the sheet is open and before the payment, so the order is paid but
    // cannot be settled.
    server.Kill();
    Play("tap payment/panel/buttons/buy\ngone PurchaseBlocker");
    // The blocker has gone, yet the order stays in the store's file and no gold has come. That
    // file is what the next launch recovers from.
    EXPECT_FALSE(IsStoreEmpty());
    EXPECT_EQ(AllGold(), 100);
    server.Start();
    Launch();
    PlayUntil([] { return IsStoreEmpty() && AllGold() == 100 + CoinsReward(); });
}

TEST_F(PaidOrdersTest, PayingLaterBringsTheCoinsLater) {
    Launch();
    ChooseCoins();
    Play("tap payment/panel/buttons/pay_later\ngone PurchaseBlocker");
    EXPECT_EQ(AllGold(), 100);
    // Expects the popup about an unpaid order in place of a second payment sheet. It dereferences
    // Find at once, so the products must have come before it is called; after the relaunch this
    // takes a wait of its own.
    const auto buyAgain = [this] {
        Service<IGameStorePurchaseHandler>().StartPurchase(Service<IGameProductProvider>().Find(kCoins)->Item,
                                                           GameStoreTrackingSource::StorePopup);
        Play("wait ConfirmationPopup\nframes 30");
        EXPECT_EQ(TextOf("ConfirmationPopup/title"), Localized("store.unpaid_title"));
        Play("tap ConfirmationPopup/confirm\ngone ConfirmationPopup");
    };
    buyAgain();
    Launch();
    PlayUntil([] { return Service<IGameProductProvider>().Find(kCoins) != nullptr; });
    buyAgain(); // only the store remembers it now
    // Plays just past the store's own delay, after which the late payment counts as made.
    PlayFor(Engine::SandboxStore::kSecondsToPayLater + 1);
    PlayUntil([] { return AllGold() == 100 + CoinsReward(); });
}

/// The server takes its time to settle the first order.
TEST_F(PaidOrdersTest, WhoHasBoughtCoinsCanBuyMoreAtOnce) {
    Launch();
    PlayFor(2);
    // Set only after launch and two seconds of play, so the delay meets the packets sent from here
    // on.
    server.SetFaults(R"([{"method": "Packet", "delay": 4}])");
    ChooseCoins();
    Play("tap payment/panel/buttons/buy");
    PlayUntil([] { return Owned("gold") == 100 + CoinsReward(); });
    PlayFor(1);
    // This waits for the payment sheet again and so is the check: the second purchase must open
    // while the first is still being settled.
    ChooseCoins();
}

TEST_F(PaidOrdersTest, NobodyWaitsBehindTheLastOneForAServerThatIsAway) {
    Launch();
    PlayFor(2);
    // The server runs on but answers each Packet with an error, unlike the tests that kill it.
    server.SetFaults(R"([{"method": "Packet", "error": {"unavailableError": {}}}])");
    ChooseCoins();
    Play("tap payment/panel/buttons/buy");
    PlayUntil([] { return Owned("gold") == 100 + CoinsReward(); });
    PlayFor(1);
    // ChooseCoins would not do here, as it waits for a payment sheet. This purchase must end in a
    // popup, and confirming it must also take the blocker away.
    Service<IGameStorePurchaseHandler>().StartPurchase(Service<IGameProductProvider>().Find(kCoins)->Item,
                                                       GameStoreTrackingSource::StorePopup);
    PlayUntil([] { return IsShown("ConfirmationPopup"); });
    Play("tap ConfirmationPopup/confirm\ngone PurchaseBlocker");
}

TEST_F(PaidOrdersTest, NothingIsForSaleAfterARestartWithoutNetwork) {
    patience = 1;
    Launch();
    PlayUntil([] { return Service<IGameProductProvider>().HasAnyProducts(); });
    server.Kill();
    Service<AppEvents::IRestarter>().RestartGame();
    // Launch accounts for the first load, so a count above 1 means that the restart has loaded the
    // game again within the same process.
    PlayUntil([this] { return Loads() > 1; });
    // The products seen before the restart must not be carried over into the new load.
    EXPECT_FALSE(Service<IGameProductProvider>().HasAnyProducts());
}

} // namespace
} // namespace Lexmoor
