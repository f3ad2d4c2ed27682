/*
 * Compares the sandbox's product sheet with the game's catalogue, and checks how an amount is
 * written under a German setting. Both tests load the game first, and neither buys anything.
 */
#include "game/store/catalogue/StoreModel.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/purchase/sandbox/SandboxSheet.h"

#include "platform/SystemInfo.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using TestStoreTest = Tests::LoadedGameTest;

TEST_F(TestStoreTest, HasWhatTheCatalogueSellsAtItsPrices) {
    Load();
    const auto offered = Resources::Load<Purchase::SandboxCatalogue>("purchase/sandbox");
    std::map<std::string, double> prices, expected;
    // The sheet counts in millionths: 1990000 becomes 1.99, the same double that parsing "1.99"
    // gives, so the maps can be compared exactly. A product missing on either side fails, too.
    for (const Purchase::SandboxItem& item : offered->Items)
        prices[item.Id] = static_cast<double>(item.Price) / 1e6;
    for (const StoreItem& item : Service<StoreModel>().StoreItems)
        if (!item.IapId.empty())
            expected[item.IapId] = std::stod(item.PriceInUSD);
    EXPECT_THAT(prices, testing::ContainerEq(expected));
}

/// On a computer that speaks English.
TEST_F(TestStoreTest, WritesNumbersAsTheMenusDo) {
    std::string& spoken = SystemInfo::Current().language;
    // The language is shared by the whole process, so the old one is kept and put back at the end
    // for later tests.
    const std::string before = std::exchange(spoken, "de");
    Load();
    Purchase::SandboxItem coins;
    coins.Title = Locale::LocalizationKey("test_store.coins");
    coins.Amount = 1500;
    EXPECT_THAT(coins.LocalizedTitle(), testing::HasSubstr("1.500 "));
    spoken = before;
}

} // namespace
} // namespace Lexmoor
