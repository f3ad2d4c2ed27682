// Two purchases of the same coins while the server takes its time.

#include "tests/game/OnlineTest.h"

#include "game/contracts/store/Store.h"
#include "game/store/catalogue/StoreModel.h"

namespace Lexmoor {
namespace {

class SlowPurchaseTest : public Tests::OnlineTest {
protected:
    static constexpr int kCoins = 101;
    static constexpr int kCoinsReward = 250;

    SlowPurchaseTest() {
        GivePlayer(R"({"resources": {"gold": 100}})");
        GivePlayerAtLevel(20);
        SaveGivenPlayer();
    }
    void ChooseCoins() {
        const auto& products = Service<IGameProductProvider>();
        // Find returns null until the catalogue holds the product, so this wait has to come before
        // the pointer is followed below.
        PlayUntil([&] { return products.Find(kCoins) != nullptr; });
        Service<IGameStorePurchaseHandler>().StartPurchase(products.Find(kCoins)->Item,
                                                           GameStoreTrackingSource::StorePopup);
    }
};

TEST_F(SlowPurchaseTest, WhoHasBoughtCoinsCanBuyMoreAtOnce) {
    Launch();
    PlayFor(2);
    // The delay is set after the launch, so it slows the purchase and not the start of the game.
    server.SetFaults(R"([{"method": "Packet", "delay": 4}])");
    ChooseCoins();
    Play("wait payment\ntap payment/panel/buttons/buy");
    // 100 given at the start and 250 from the reward: the first purchase counts as done at 350
    // gold.
    PlayUntil([] { return Owned("gold") == 100 + kCoinsReward; });
    PlayFor(1);
    ChooseCoins();
    // Waiting for either outcome lets a refusal end the wait, and the failed check then prints the
    // popup's own text.
    PlayUntil([] { return IsShown("payment") || IsShown("ConfirmationPopup"); });
    EXPECT_FALSE(IsShown("ConfirmationPopup"))
        << TextOf("ConfirmationPopup/title") << ": " << TextOf("ConfirmationPopup/description");
}

} // namespace
} // namespace Lexmoor
