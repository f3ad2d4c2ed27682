/*
 * Reads, changes and describes the player's resources. Changes funnel down: GiveReward and PayCost
 * call GiveRewardOrPayCost, which walks the pool and hands each entry to ModifyResourceTracked;
 * that one lets ModifyResource decide on the change and make it, then reports the amount applied.
 * SetResource and ModifyResourceUntracked skip the report. The remaining functions look up costs
 * and unlock levels in the config and choose sprites, text keys and amount texts by type, mostly
 * with a fallback for types that have no entry of their own.
 */
#include "game/model/resources/LXResourcesUtils.h"

#include "game/model/ModelTracking.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/RewardDraws.h"
#include "game/model/utils/LXUtils.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/ILocalization.h"
#include "framework/dependency/Service.h"

namespace Lexmoor::LXResourcesUtils {
namespace {

using enum ResourceType;
using Names = std::initializer_list<std::pair<ResourceType, const char*>>;

// A type without a row, GOLD among them, gets the coin from GetResourceSpriteName.
const Names kSprites = {{POWER_UP_SELECT, "select_power_up_icon"},
                        {POWER_UP_HINT, "hint_power_up_icon"},
                        {POWER_UP_SUPER_HINT, "super_hint_power_up_icon"},
                        {POWER_UP_FIREFLY, "firefly_power_up_icon"},
                        {POWER_UP_DEFINITION, "definition_power_up_icon"},
                        {STAR, "star_icon"},
                        {NO_ADS, "no_ads_icon"},
                        {LIVE, "live_icon"},
                        {MULTI_PLAYER_TROPHIES, "multiplayer_trophy"},
                        {SPINNING_WHEEL_TICKET, "spinning_wheel_ticket_icon"},
                        {TRIVIA_SPINNING_WHEEL_TICKET, "trivia_wheel_icon"},
                        {TIMED_NO_ADS, "timed_no_ads_icon"},
                        {VIP_SPINNING_WHEEL_TICKET, "spinning_wheel_premium_ticket"},
                        {GACHA, "gacha_icon"},
                        {STAR_POINTS, "star_points_icon"},
                        {GEMS, "gems_icon"}};

const Names kSingularKeys = {{GOLD, "tid_gold"},
                             {POWER_UP_SELECT, "tid_select_power_up"},
                             {POWER_UP_HINT, "tid_hint_power_up"},
                             {POWER_UP_SUPER_HINT, "tid_super_hint_power_up"},
                             {LIVE, "tid_live_single"},
                             {SPINNING_WHEEL_TICKET, "tid_ticket"},
                             {VIP_SPINNING_WHEEL_TICKET, "tid_vip_wheel_ticket"},
                             {POWER_UP_FIREFLY, "tid_firefly_power_up"},
                             {GEMS, "tid_gem"}};

// Just the types whose plural has its own key; GetResourceLocale gives the singular key for the
// others.
const Names kPluralKeys = {{LIVE, "tid_live_plural"}, {GEMS, "tid_gem_plural"}};

std::string NameOf(ResourceType type, Names names, std::string otherwise) {
    for (const auto& [kind, name] : names)
        if (kind == type)
            return name;
    return otherwise;
}

const ConfigModel& Config() { return Service<ConfigModel>(); }

std::string Localized(const std::string& key) {
    const auto* localization = FindService<Locale::ILocalization>();
    return localization ? localization->Get(key) : key;
}

std::string NameOfItem(std::string_view resourceName) {
    // Catalogs are asked in turn and the first that knows the name wins; if none does, the result
    // is empty.
    for (const auto* catalog : FindServices<IResourceCatalog>())
        if (const std::string key = catalog->NameKeyOf(resourceName); !key.empty())
            return Localized(key);
    return {};
}

bool IsAdFreeForNow(const IPlayerResources& player) {
    return player.Resources().Get(TIMED_NO_ADS) > 0 ||
           std::ranges::any_of(FindServices<INoAdsSource>(), &INoAdsSource::GrantsNoAds);
}

} // namespace

std::int64_t GetResource(const IPlayerResources& player, ResourceType resourceType) {
    // NO_ADS counts as 1 while a temporary source grants it, though the stored balance may be 0.
    // ModifyResource still works on the stored balance.
    return resourceType == NO_ADS && IsAdFreeForNow(player) ? 1 : player.Resources().Get(resourceType);
}

std::int64_t GetResource(const IPlayerResources* player, ResourceType resourceType) {
    if (player)
        return GetResource(*player, resourceType);
    Log::e("IPlayerResources was null, returning 0 resources");
    return 0;
}

void SetResource(IPlayerResources& player, ResourceType resourceType, std::int64_t value) {
    player.Resources().Set(ResourceTypeToName(resourceType), value);
}

std::int64_t GetResourceAmount(const ResourcePool& resourcePool) {
    constexpr std::int64_t kMost = std::numeric_limits<std::int32_t>::max(); // pages and analytics count no further
    // Takes the last entry alone, not a sum over the pool. The empty check has to come first,
    // since stepping back from the end of an empty pool is undefined.
    return resourcePool.IsEmpty() ? 0 : std::min(std::prev(resourcePool.end())->Amount, kMost);
}

std::int64_t GetBoosterResources(const IPlayerResources& player) {
    ResourcePool sum;
    for (const ResourceType type : BoosterTypes)
        sum.Add("boosters", GetResource(player, type));
    return sum["boosters"];
}

bool ModifyResource(IPlayerResources& player, std::string_view resourceName, std::int64_t amount, bool forceToZero) {
    const std::int64_t held = player.Resources()[resourceName];
    ResourcePool after{{std::string(resourceName), held}};
    after.Add(resourceName, amount);
    // Held 30 and amount -50 give -20: refused without forceToZero, while with it the change
    // becomes 0 - 30 = -30 and leaves 0. With 0 held, the same -50 is refused even when forced.
    if (after[resourceName] < 0 && !(forceToZero && held > 0))
        return false;
    player.Resources().Add(resourceName, std::max<std::int64_t>(after[resourceName], 0) - held);
    return true;
}

bool ModifyResourceUntracked(IPlayerResources& player, ResourceType resourceType, std::int64_t amount,
                             bool forceToZero) {
    return ModifyResource(player, ResourceTypeToName(resourceType), amount, forceToZero);
}

void ModifyResourceTracked(IPlayerResources& player, ResourceType resourceType, std::int64_t amount,
                           const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                           const std::string& subcategory, const std::string& itemReference) {
    // The last argument keeps forceZero off, so the change is made whole or not at all.
    ModifyResourceTracked(player, resourceType, ResourceTypeToName(resourceType), amount, baseBoard, category,
                          subcategory, itemReference, false);
}

void ModifyResourceTracked(IPlayerResources& player, ResourceType resourceType, const std::string& resource,
                           std::int64_t amount, const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                           const std::string& subcategory, const std::string& itemReference, bool forceZero) {
    // Read before the change, because the reported amount is derived from it: held 30 and a forced
    // -50 report -30, while -20 or +20 are reported as they are.
    const std::int64_t held = player.Resources()[resource];
    // A VANITY_ITEM is never forced to zero: taking more than is held throws, where other types
    // return quietly with nothing tracked.
    if (!ModifyResource(player, resource, amount, forceZero && resourceType != VANITY_ITEM)) {
        if (resourceType == VANITY_ITEM)
            throw ResourceException("Value can't be negative");
        return;
    }
    const std::int64_t applied = std::max(amount, -held); // less, when it was forced to zero
    if (auto* tracking = FindService<ITrackingManagerResourcesModified>())
        tracking->EconomyTrackOnModifyResources(resourceType, applied, baseBoard, category, subcategory, itemReference);
}

ResourcePool GiveRewardOrPayCost(IPlayerResources& player, const ResourcePool& pool, bool isReward,
                                 const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                                 const std::string& subcategory, const std::string& itemReference, bool trackItemType) {
    // A copy, since the draws may rewrite the entries. The copy is what gets credited and
    // returned, so a caller that shows a reward must use the result, not the pool it passed in.
    // Costs skip the draws.
    ResourcePool entries = pool;
    if (auto* draws = isReward ? FindService<IRewardDraws>() : nullptr) {
        draws->PrepareResourcePool(entries);
        draws->ReplaceSparePieces(entries); // drawn earlier, they may have waited in a letter or on another device
    }
    for (const auto& [name, amount] : entries)
        ModifyResourceTracked(player, ResourceNameToType(name), name, isReward ? amount : -amount, baseBoard, category,
                              subcategory, trackItemType ? name : itemReference, false);
    return entries;
}

ResourcePool GiveReward(IPlayerResources& player, const ResourcePool& pool, const std::string& category,
                        const std::string& subcategory, const IBoardTrackingInfoHelper* baseBoard) {
    return GiveRewardOrPayCost(player, pool, true, baseBoard, category, subcategory);
}

void PayCost(IPlayerResources& player, const ResourcePool& pool, const std::string& category) {
    // Entries are taken one at a time with no check of the whole pool, so the player being able to
    // pay it is a precondition.
    GiveRewardOrPayCost(player, pool, false, nullptr, category);
}

ResourcesCost PowerUpCost(ResourceType type) {
    switch (type) {
    case POWER_UP_SELECT:
        return ResourcesCost(Config().GetBoosterGlobal<ResourcePool>("select_hint_cost"));
    case POWER_UP_HINT:
        return ResourcesCost(Config().GetBoosterGlobal<ResourcePool>("hint_cost"));
    case POWER_UP_SUPER_HINT:
        return ResourcesCost(Config().GetBoosterGlobal<ResourcePool>("super_hint_cost"));
    case POWER_UP_DEFINITION:
        return ResourcesCost(Config().GetBoosterGlobal<ResourcePool>("definition_cost"));
    default:
        // A type without a case of its own costs 100 gold.
        return ResourcesCost(ResourcePool(GOLD, 100));
    }
}

int PowerUpUnlockLevel(ResourceType type) {
    switch (type) {
    case POWER_UP_SELECT:
        return Config().GetTutorialGlobal<int>("min_level_for_select_hint");
    case POWER_UP_HINT:
        return Config().GetTutorialGlobal<int>("min_level_for_hint");
    case POWER_UP_SUPER_HINT:
        return Config().GetTutorialGlobal<int>("min_level_for_lighting");
    case POWER_UP_DEFINITION:
        return Config().GetTutorialGlobal<int>("min_level_for_definition");
    default:
        return 1;
    }
}

bool IsCostRewardedAd(ResourceType type) {
    // The definition is the one type that can be paid for with an ad, and then only while its gold
    // cost is switched off. PowerUpCost doesn't look at this global and returns definition_cost
    // either way.
    return type == POWER_UP_DEFINITION && !Config().GetBoosterGlobal<bool>("definition_gold_cost_active");
}

bool UseItemReferenceToTrackAmmount(ResourceType resourceType) {
    return resourceType == VANITY_ITEM || resourceType == VANITY_ITEM_PIECE;
}

std::string GetResourceSpriteName(ResourceType type, ResourceIconSize iconSize) {
    return NameOf(type, kSprites, "coin_icon") + (iconSize == ResourceIconSize::Big ? "_big" : "");
}

std::string ResourceText(ResourceType resourceType, std::string_view resourceName, std::int64_t amount) {
    // The name matters for a VANITY_ITEM and the amount for the types shown as a time or a number;
    // NO_ADS uses neither.
    switch (resourceType) {
    case NO_ADS:
        return Localized("no_ads_title");
    case VANITY_ITEM:
        return NameOfItem(resourceName);
    case TIMED_NO_ADS:
        return LXUtils::GetLocalizedTimeWithTypes(amount, 1);
    default:
        return std::to_string(amount);
    }
}

std::string ShortAmountText(ResourceType resourceType, std::int64_t amount) {
    if (resourceType == NO_ADS)
        return "∞";
    // The empty name is enough here, because TIMED_NO_ADS is shown by its amount.
    return resourceType == TIMED_NO_ADS ? ResourceText(resourceType, {}, amount) : std::to_string(amount);
}

std::string GetResourceLocale(ResourceType type, LocaleType localeType) {
    // The result is a key, not text. GEMS in the plural gives tid_gem_plural, GOLD gives tid_gold
    // both ways, and a type in neither table gives an empty string.
    const std::string singular = NameOf(type, kSingularKeys, "");
    return localeType == LocaleType::Plural ? NameOf(type, kPluralKeys, singular) : singular;
}

std::string GetResourceLocale(ResourceType type, std::int64_t amount) {
    // Exactly 1 is singular; 0 and negative amounts take the plural.
    return GetResourceLocale(type, amount == 1 ? LocaleType::Single : LocaleType::Plural);
}

} // namespace Lexmoor::LXResourcesUtils
