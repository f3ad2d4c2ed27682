#pragma once

#include "game/contracts/Forward.h"

#include <memory>
#include <optional>
#include <string>

namespace Lexmoor {

struct StoreItem {
    int ItemId = 0;
    std::string IapId;
    /// What a purchase grants.
    std::shared_ptr<const ResourcePool> Reward;
    std::string TrackingInfo;
    std::string PriceInUSD;
};

/// What the platform's store knows of an item.
struct Product {
    std::string Id;
    std::string Currency;
    std::string FormattedPrice;
};

struct BasicStoreDisplayData {
    std::string ImageName;
    std::string Title;
    std::string SpecialText;
    int DiscountPercentage = 0;
};

struct StoreItemProductData {
    StoreItem Item;
    std::optional<Product> IapProduct;
    std::optional<BasicStoreDisplayData> DisplayData;
};

} // namespace Lexmoor
