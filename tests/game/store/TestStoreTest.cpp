#include "game/store/catalogue/StoreModel.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/purchase/sandbox/SandboxSheet.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using TestStoreTest = Tests::LoadedGameTest;

TEST_F(TestStoreTest, HasWhatTheCatalogueSellsAtItsPrices) {
    Load();
    const auto offered = Resources::Load<Purchase::SandboxCatalogue>("purchase/sandbox");
    std::map<std::string, double> prices, expected;
    for (const Purchase::SandboxItem& item : offered->Items)
        prices[item.Id] = static_cast<double>(item.Price) / 1e6;
    for (const StoreItem& item : Service<StoreModel>().StoreItems)
        if (!item.IapId.empty())
            expected[item.IapId] = std::stod(item.PriceInUSD);
    EXPECT_THAT(prices, testing::ContainerEq(expected));
}

} // namespace
} // namespace Lexmoor
