/*
 * Checks how records of Google's billing library are read from Java objects and turned into
 * store-neutral products, and how an order is matched to a product id. The Java objects are made
 * from getter names and the values they answer with.
 */
#include "framework/purchase/google/BillingRecords.h"

#include "platform/HostClasses.h"

#include <gtest/gtest.h>

namespace {

using namespace Brindle;
using namespace Brindle::Purchase;
using namespace Brindle::Purchase::Google;

TEST(BillingRecords, ASubscriptionCostsWhatItsFirstPhaseDoes) {
    const auto phase = MakeJavaObject({{"getBillingPeriod", "P1W"},
                                       {"getFormattedPrice", "$0.99"},
                                       {"getPriceCurrencyCode", "USD"},
                                       {"getPriceAmountMicros", 990'000},
                                       {"getRecurrenceMode", 2},
                                       {"getBillingCycleCount", 3}});
    // The null entries in this list and in the list of offers must be skipped, since index 0 below
    // has to be the real phase.
    const auto phases = MakeJavaObject({{"getPricingPhaseList", MakeJavaList({nullptr, phase})}});
    const auto offer =
        MakeJavaObject({{"getPricingPhases", phases}, {"getOfferTags", nullptr}, {"getOfferToken", "1"}});
    const auto details =
        ProductDetails::FromJava(MakeJavaObject({{"getProductId", "club"},
                                                 {"getProductType", "subs"},
                                                 {"getTitle", "Club"},
                                                 {"getDescription", ""},
                                                 {"getOneTimePurchaseOfferDetails", nullptr},
                                                 {"getSubscriptionOfferDetails", MakeJavaList({nullptr, offer})}}));
    const Product product = details.ToGeneric({"club", PurchaseProductType::Subscription});
    // 990,000 micros over 1,000,000 make 0.99, and a phase of one week with three cycles lasts
    // P3W.
    EXPECT_EQ(product.Price.ToString(), "0.99");
    EXPECT_EQ(product.Duration()->ToString(), "P3W");
    EXPECT_EQ(details.SubscriptionOffers.at(0).PricingPhases.at(0).RecurrenceMode, RecurrenceMode::FINITE_RECURRING);
}

TEST(BillingRecords, AnOldStoresOrderIsKnownByTheStoresIdToo) {
    Google::Purchase order;
    order.Products = {"gems_store"};
    EXPECT_TRUE(order.IsProduct(ProductId("gems", "gems_store", PurchaseProductType::Consumable)));
    // Without the store's id only the name gems is left to compare, and the order lists
    // gems_store.
    EXPECT_FALSE(order.IsProduct(ProductId("gems", PurchaseProductType::Consumable)));
    EXPECT_FALSE(order.IsProduct({}));
}

} // namespace
