#pragma once

#include "game/contracts/Forward.h"

#include "framework/purchase/PurchaseModel.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Lexmoor {

/// What can be bought for money. Copies are cheap to keep and outlive a new configuration.
struct StoreItem {
    static constexpr int InvalidItemId = 0;

    int ItemId = InvalidItemId;
    /// Empty for an item that the platform's store doesn't sell.
    std::string IapId = {};
    /// What a purchase grants.
    std::shared_ptr<const ResourcePool> Reward = {};
    std::string TrackingInfo = {};
    std::string PriceInUSD = {};
    /// Lists are sorted by it.
    int Order = 0;
    /// The box that shows the reward after a purchase; empty for a plain popup.
    std::string RewardVisualsId = {};
    bool IsSubscription = false;
    bool IsFreePeriod = false;
    bool IsAutoRenewable = false;
    bool IsMostPopular = false;
};

/// How an item is shown.
struct BasicStoreDisplayData {
    std::string ImageName = {};
    std::string Title = {};
    std::string SpecialText = {};
    int DiscountPercentage = 0;
    std::string StoreTemplateId = {};
    std::string MapImageName = {};
    std::string PopupVisualsId = {};

    // Of the offer that runs on the item, in server seconds; 0 without one, or without a limit.
    std::int64_t StartTime = 0;
    std::int64_t Duration = 0;
    std::int64_t EndTimeStamp() const { return StartTime + Duration; }
};

struct StoreTemplateData;

/// An item joined with all that is known of it.
struct StoreItemProductData {
    StoreItem Item = {};
    /// What the platform's store knows of it; none for an item that it doesn't sell.
    std::optional<Purchase::Product> IapProduct = {};
    /// Shared: an offer's new times reach everybody who holds it.
    std::shared_ptr<BasicStoreDisplayData> DisplayData = {};
    /// How the shop draws its cell; none for an item that has none there.
    std::shared_ptr<const StoreTemplateData> Template = {};
};

} // namespace Lexmoor
