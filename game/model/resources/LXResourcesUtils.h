#pragma once

// The way to the player's balance. Features give and take through the tracked operations, so that analytics hear of
// each change once:
//
//     LXResourcesUtils::GiveReward(player, reward, "level_end", "chest");
//     LXResourcesUtils::ModifyResourceTracked(player, ResourceType::POWER_UP_HINT, -1, board, "booster");
//
// `baseBoard` is the level in progress, or none.

#include "game/model/resources/ResourcePool.h"

namespace Lexmoor {

/// Takes the adverts away while it is active, as a subscription may.
class INoAdsSource {
public:
    virtual ~INoAdsSource() = default;
    virtual bool GrantsNoAds() const = 0;
};

namespace LXResourcesUtils {

/// `NO_ADS` is 1 also while a subscription or ad-free time is running.
std::int64_t GetResource(const IPlayerResources& player, ResourceType resourceType);
/// No player is an error in the log, and 0.
std::int64_t GetResource(const IPlayerResources* player, ResourceType resourceType);
/// Untracked.
void SetResource(IPlayerResources& player, ResourceType resourceType, std::int64_t value);
/// The amount of a pool of one entry.
std::int64_t GetResourceAmount(const ResourcePool& resourcePool);
std::int64_t GetBoosterResources(const IPlayerResources& player);

/// False, and no change, when more is taken than the player has; `forceToZero` takes what there is instead.
bool ModifyResource(IPlayerResources& player, std::string_view resourceName, std::int64_t amount,
                    bool forceToZero = false);
bool ModifyResourceUntracked(IPlayerResources& player, ResourceType resourceType, std::int64_t amount,
                             bool forceToZero = false);

void ModifyResourceTracked(IPlayerResources& player, ResourceType resourceType, std::int64_t amount,
                           const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                           const std::string& subcategory = {}, const std::string& itemReference = {});
void ModifyResourceTracked(IPlayerResources& player, ResourceType resourceType, const std::string& resource,
                           std::int64_t amount, const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                           const std::string& subcategory, const std::string& itemReference, bool forceZero);

/// Entry by entry: one that can't be paid is passed over, so validate a cost first.
/// With `trackItemType` each entry's name is its item reference.
/// Returns the entries: those of a reward once its draws are made, without pieces that no look lacks.
ResourcePool GiveRewardOrPayCost(IPlayerResources& player, const ResourcePool& pool, bool isReward,
                                 const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                                 const std::string& subcategory = {}, const std::string& itemReference = {},
                                 bool trackItemType = false);
ResourcePool GiveReward(IPlayerResources& player, const ResourcePool& pool, const std::string& category,
                        const std::string& subcategory = {}, const IBoardTrackingInfoHelper* baseBoard = nullptr);
void PayCost(IPlayerResources& player, const ResourcePool& pool, const std::string& category);

// Power-ups, as the configuration has them.
ResourcesCost PowerUpCost(ResourceType type);
int PowerUpUnlockLevel(ResourceType type);
bool IsCostRewardedAd(ResourceType type);

/// Analytics report the amount held under the item reference, not under the kind's name.
bool UseItemReferenceToTrackAmmount(ResourceType resourceType);

enum class ResourceIconSize { Small, Big };
enum class LocaleType { Single, Plural };

/// The icon's name below "ResourceIcons/".
std::string GetResourceSpriteName(ResourceType type, ResourceIconSize iconSize = ResourceIconSize::Small);
/// What stands beside the icon: mostly the amount.
std::string ResourceText(ResourceType resourceType, std::string_view resourceName, std::int64_t amount);
/// As short as a number, to stand beside the resource's icon.
std::string ShortAmountText(ResourceType resourceType, std::int64_t amount);
/// The key of the kind's name; empty without one.
std::string GetResourceLocale(ResourceType type, LocaleType localeType);
std::string GetResourceLocale(ResourceType type, std::int64_t amount);

} // namespace LXResourcesUtils
} // namespace Lexmoor
