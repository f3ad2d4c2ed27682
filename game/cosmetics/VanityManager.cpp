/*
 * Decides which cosmetics the player owns, wears and may buy. Ownership by gain or purchase is an
 * amount in the player's resources under the item's id, while PlayerData keeps the choices, the
 * seen items and the video countdown. Parse checks saved choices against Config, so ReadTable
 * belongs before it. Purchase leads to PayFor, CountVideo or the store, and gains of resources
 * come back through OnResourceGain. The looks of piggy and squirrel weigh the season's skin
 * against the chosen costume. VanityFeatureStatus tells whether the shop is open at all.
 */
#include "game/cosmetics/VanityManager.h"

#include "game/contracts/events/CollectionEvents.h"
#include "game/contracts/events/EventSkins.h"
#include "game/contracts/social/Social.h"
#include "game/contracts/store/Offers.h"
#include "game/contracts/store/Store.h"
#include "game/cosmetics/VanityListeners.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/GameModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using ItemType = VanityItem::ItemType;
using UnlockTypes = VanityItem::UnlockTypes;

/// Of the configuration's table and of the player document's.
constexpr char kKey[] = "vanity";

// The events for activating and for rewarding both start from these fields, so a change here
// alters both.
AttrDic ItemData(const VanityItem& item) {
    AttrDic data;
    data.SetValue("item_type", item.TypeId());
    data.SetValue("item_id", item.Id);
    return data;
}

// A group's member needs its group to be active as well; for other items their own state is
// enough.
bool IsOnOffer(const VanityItem& item) { return item.IsActive() && (!item.IsGroupMember() || item.IsInActiveGroup()); }

// Tells whether the season's look beats the player's costume. `skippedSeason` is the skin id that
// ActivateItem stored: a costume chosen during season "a" stays visible through "a", but season
// "b" covers it again. Empty Textures mean that the season has nothing for this figure. Callers
// dereference the season's asset pointer, so it must not be null even then.
bool Dresses(const EventSkinData& season, const SkeletalAssetData& figure, const std::string& skippedSeason) {
    return season.Id != EventSkinData::kDefault && season.Id != skippedSeason && !figure.Textures.empty();
}

} // namespace

void VanityTrackingManager::ActivateItem(const VanityItem& item) {
    TrackEvent("vanity.active_item", kKey, ItemData(item));
}

void VanityTrackingManager::RewardItem(const VanityItem& item, const std::string& source) {
    AttrDic data = ItemData(item);
    data.SetValue("reward_source", source);
    TrackEvent("vanity.reward_item", kKey, data);
}

void VanityTrackingManager::ScreenOpen(TrackingOpenSource source) {
    AttrDic data;
    data.SetValue("source", EnumUtils::GetDescription(source));
    TrackEvent("vanity.screen_open", kKey, data);
}

void VanityManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_gameModel);
    injector.Required(_playerModel);
    injector.Required(_subscriptions);
    injector.Initializer<&VanityManager::OnRequiredDependencies>(this);
}

// Both pointers are used unchecked, so this has to run after the injector has filled them.
void VanityManager::OnRequiredDependencies() {
    _playerModel->Resources().Gain.Add(Bind<&VanityManager::OnResourceGain>(this));
    _subscriptions->SubscriptionActivation.Add(Bind<&VanityManager::OnSubscriptionActivation>(this));
}

void VanityManager::ReadTable(const AttrDic& config) {
    // Without the table, the Config that was read before stays in place.
    if (!config.ContainsKey(kKey))
        return;
    Config = VanityConfigParser::Parse(config[kKey]);
    PreDownloadItems();
}

void VanityManager::PreDownloadItems() const {
    auto& bundles = Service<AssetBundlesClient::AssetBundleManager>();
    for (const auto& tile : Config.Tiles) {
        // Tiles of a group that is neither active nor still to come are not worth a download.
        if (!tile->IsGroupMember() || tile->IsOrWillBeInActiveGroup()) {
            bundles.DownloadPngAsyncRequestAndForget(tile->ImageBackground);
            bundles.DownloadPngAsyncRequestAndForget(tile->ImageFilled);
        }
    }
}

// A document without the section gives fresh data, so nothing of the former PlayerData remains.
void VanityManager::Parse(const AttrDic& document) {
    PlayerData =
        document.ContainsKey(kKey) ? VanityPlayerDataParser::Parse(document[kKey], Config) : VanityPlayerData();
}

void VanityManager::Serialize(AttrDic& document) const {
    document.Set(kKey, VanityPlayerDataParser::Serialize(PlayerData));
}

// Hears gains of every kind of resource and leaves alone those that aren't positive or don't name
// an item.
void VanityManager::OnResourceGain(const std::string& resource, int64_t amount) {
    const auto item = amount > 0 ? Config.AllVanityItems.Find(resource) : nullptr;
    if (!item)
        return;
    // An item that needs 3 videos and comes as a prize stands at 1, so it is raised to 3 here.
    // While CountVideo is adding, the 1 must stay, or the first video would unlock the item. What
    // follows is for items that are already whole on entry.
    if (!IsRewarded(*item)) { // but a prize is worth all of its videos
        if (!_isCountingVideo)
            _playerModel->Resources().Set(resource, WholeOf(*item));
        return;
    }
    Service<IOfferManager>().OnVanityItemPurchased(resource);
    // Stamps only the gain that crosses the whole amount. With a whole of 3, the third video gives
    // 3 - 1 = 2, below 3, and is stamped; a further gain of 1 gives 4 - 1 = 3 and keeps the old
    // stamp.
    if (_playerModel->Resources()[resource] - amount < WholeOf(*item)) // else it was owned before
        MarkObtained(resource);
}

// Gives no resources: IsUnlocked asks for the subscription itself, so these items lock again when
// it ends. Each activation renews their time.
void VanityManager::OnSubscriptionActivation() {
    for (const auto& item : Config.AllVanityItems)
        if (item->UnlockType == UnlockTypes::UnlockBySubscription)
            MarkObtained(item->Id);
}

// A repeated call overwrites the earlier time. The item also becomes unseen again, though
// FirstNewItem passes over it for as long as it is unlocked.
void VanityManager::MarkObtained(const std::string& id) {
    PlayerData.ObtainedTimestamp[id] = DateUtils::NowServerTimestamp();
    PlayerData.SeenItems.erase(id);
}

// Hands out the very pointer held by the season or the costume, since IsActive compares pointers
// to learn which of them won. A copy would break that.
std::shared_ptr<const SkeletalAssetData> VanityManager::SquirrelLook() {
    const EventSkinData& season = Service<IEventsSkinsModel>().CurrentSkinData();
    return Dresses(season, *season.SquirrelAssetData, PlayerData.SkipSquirrelCostumeId)
               ? season.SquirrelAssetData
               : ActiveCostumeSquirrel()->AssetData;
}

std::shared_ptr<const SkeletalAssetData> VanityManager::PiggyLook() {
    const EventSkinData& season = Service<IEventsSkinsModel>().CurrentSkinData();
    return Dresses(season, *season.PiggyAssetData, PlayerData.SkipPiggyCostumeId) ? season.PiggyAssetData
                                                                                  : ActiveCostumePiggy()->AssetData;
}

std::shared_ptr<const VanityItem> VanityManager::GetActiveItemByType(ItemType type) {
    const auto item = Config.AllVanityItems.Find(PlayerData.GetActiveItem(type));
    // The id may belong to another kind, because choices parsed while there was no table are taken
    // unchecked.
    return item && item->Type() == type ? item : nullptr;
}

bool VanityManager::IsActive(const VanityItem& item) {
    if (PlayerData.GetActiveItem(item.Type()) != item.Id)
        return false;
    switch (item.Type()) {
    case ItemType::CostumePiggy:
        // Equal pointers mean that the costume's own look is shown and not the season's.
        return PiggyLook() == ActiveCostumePiggy()->AssetData;
    case ItemType::CostumeSquirrel:
        return SquirrelLook() == ActiveCostumeSquirrel()->AssetData;
    case ItemType::CostumeRediz: {
        const auto* cat = FindService<IRedizLook>();
        // Where no IRedizLook is bound, the choice alone decides.
        return !cat || cat->WearsCostume();
    }
    default:
        return true;
    }
}

void VanityManager::ActivateItem(const VanityItem& item) {
    if (!IsUnlocked(&item)) {
        Log::e("Error: Trying to activate locked " + EnumName(item.Type()) + " with id: " + item.Id);
        return;
    }
    // Set before the save in ActivateAvatar and before ItemActivated, so that both find the new
    // choice.
    PlayerData.SetActiveItem(item.Type(), item.Id);
    const auto& skins = Service<IEventsSkinsModel>();
    switch (item.Type()) {
    case ItemType::Avatar:
        ActivateAvatar(item);
        break;
    case ItemType::CostumePiggy:
        // Remembers the skin that the costume was chosen against, for Dresses. Under the default
        // skin the default's id is stored, so the next season covers the costume again.
        PlayerData.SkipPiggyCostumeId = skins.CurrentSkinData().Id;
        break;
    case ItemType::CostumeSquirrel:
        PlayerData.SkipSquirrelCostumeId = skins.CurrentSkinData().Id;
        break;
    case ItemType::CostumeRediz:
        // The cat's skin id comes from its own service and not from the season; without that
        // service the former id stays.
        if (const auto* cat = FindService<IRedizLook>())
            PlayerData.SkipRedizCostumeId = cat->RedizSkinId();
        break;
    default:
        break;
    }
    VanityTrackingManager::ActivateItem(item);
    ItemActivated(item);
    Service<IGameSocialUserManager>().SaveSocialData();
}

// Besides PlayerData, the avatar's id stands in the player model and, where there is one, in the
// social profile. They are written before the save and before the listener is told, and the
// listener is called even if nothing changed.
void VanityManager::ActivateAvatar(const VanityItem& avatar) {
    // The exchange stores the new id and returns the old one, so the comparison tells whether the
    // avatar is another.
    const bool changed = std::exchange(_playerModel->AvatarId, avatar.Id) != avatar.Id;
    if (SocialData* profile = Service<IGameSocialUserManager>().LocalPlayerSocialData())
        profile->AvatarId = avatar.Id;
    Service<IGameSaver>().SaveGame();
    if (auto* listener = FindService<IVanityAvatarListener>())
        listener->OnAvatarActivated(changed);
}

// An active item that the table lacks comes as null, which IsUnlocked refuses, so it is replaced
// just like a locked one. ItemActivated isn't raised and nothing is saved here.
void VanityManager::ValidateActiveVanity() {
    for (const auto& kind : EnumEntries<ItemType>())
        if (!IsUnlocked(GetActiveItemByType(kind.value).get()))
            PlayerData.SetActiveItem(kind.value, VanityPlayerData::GetDefaultId(kind.value));
}

bool VanityManager::IsUnlocked(const VanityItem* item) const {
    if (!item)
        return false;
    // The owned amount counts for any unlock type, so an item meant for level 20 that was won as a
    // prize is open at level 5. Types not named below, such as pieces or videos, have no other way
    // to unlock.
    if (item->UnlockType == UnlockTypes::UnlockByDefault || IsRewarded(*item))
        return true;
    if (item->UnlockType == UnlockTypes::UnlockByLevel)
        return PlayerLevel() >= item->UnlockIntValue();
    return item->UnlockType == UnlockTypes::UnlockBySubscription && _subscriptions->IsSubscriptionActive();
}

int VanityManager::PlayerLevel() const {
    if (!_gameModel->UseStarProgression())
        return _playerModel->LanguagesProgressionData.MaxLevel();
    const auto stars = static_cast<int>(LXResourcesUtils::GetResource(*_playerModel, ResourceType::STAR_POINTS));
    // If the stars convert to 11, the player stands at level 12 and an item for level 12 is open.
    return _gameModel->ConvertStarsToLevel(stars) + 1; // they tell the last level won, the other way the next one
}

/// The amount that makes it the player's: each video brings one.
int VanityManager::WholeOf(const VanityItem& item) {
    return item.UnlockType == UnlockTypes::UnlockByAd ? item.UnlockIntValue() : 1;
}

// Looks at the amount alone. An item opened by a level or a subscription isn't rewarded, so
// Purchase doesn't take it for owned.
bool VanityManager::IsRewarded(const VanityItem& item) const {
    return _playerModel->Resources()[item.Id] >= WholeOf(item);
}

// Takes no payment; PayFor does that first. The amount is set and not added, so a repeat doesn't
// pile up, and it is set before ItemUnlocked so that listeners find the item there.
void VanityManager::RewardItem(const VanityItem& item, const std::string& source) {
    _playerModel->Resources().Set(item.Id, 1);
    VanityTrackingManager::RewardItem(item, source);
    ItemUnlocked(item);
}

std::optional<ResourcesCost> VanityManager::GetPurchaseCost(const VanityItem& item) const {
    // Pieces are an ordinary cost: an item that needs 10 costs 10 of its piece resource. This
    // returns before the subscriber's discount, which is for resource prices only.
    if (item.UnlockType == UnlockTypes::UnlockByPieces)
        return ResourcesCost({{item.PieceId(), item.UnlockIntValue()}});
    if (item.UnlockType != UnlockTypes::UnlockByPurchase) {
        Log::e("Error: Items of unlock type " + EnumName(item.UnlockType) + " cannot be purchased directly");
        return std::nullopt;
    }
    ResourcesCost cost(ResourcePoolParser::Parse(item.UnlockDicValue()));
    if (_subscriptions->IsSubscriptionActive())
        cost.ApplyDiscount(_subscriptions->VanityDiscount());
    return cost;
}

void VanityManager::Purchase(const VanityItem& item, const std::string& source, Callback<> onSuccess,
                             Callback<> onFailure) {
    // An owned item succeeds at once, with no cost, tracking or event.
    if (IsRewarded(item)) {
        onSuccess();
    } else if (item.UnlockType != UnlockTypes::UnlockByIap) {
        // A video that is counted but leaves the item locked ends in `onFailure`, so callers can't
        // take that as nothing having happened.
        const bool isUnlocked =
            item.UnlockType == UnlockTypes::UnlockByAd ? CountVideo(item, source) : PayFor(item, source);
        (isUnlocked ? onSuccess : onFailure)();
    } else if (const auto product = item.GetProductData()) {
        // The item comes with the product's reward.
        Service<IGameStorePurchaseHandler>().StartPurchase(product->Item,
                                                           GameStoreTrackingSource::SubscriptionsReminderPopup,
                                                           {.OnSuccess = onSuccess, .OnFailure = onFailure});
    } else {
        // An item for money without product data can't be bought, so the store isn't asked.
        onFailure();
    }
}

bool VanityManager::PayFor(const VanityItem& item, const std::string& source) {
    const auto cost = GetPurchaseCost(item);
    // A result from CheckEnoughResources that tests true means refusal here: something is lacking.
    // Nothing has been taken by then.
    if (!cost || cost->CheckEnoughResources(*_playerModel))
        return false;
    LXResourcesUtils::GiveRewardOrPayCost(*_playerModel, cost->CostPool, false, nullptr, kKey, item.TypeId(), item.Id);
    RewardItem(item, source);
    return true;
}

bool VanityManager::CountVideo(const VanityItem& item, const std::string& source) {
    // Up only around the Add, so that OnResourceGain can tell a counted video from a prize.
    _isCountingVideo = true;
    _playerModel->Resources().Add(item.Id, 1);
    _isCountingVideo = false;
    // The countdown is shared by all items. From 3, the third video brings it to 0, sets the next
    // time to now plus the configured wait, and starts the count anew.
    if (--PlayerData.AdsBeforeCooldown <= 0) {
        PlayerData.NextAdsPurchaseTimestamp = DateUtils::NowServerTimestamp() + Config.TimeBetweenAdsPurchase();
        PlayerData.AdsBeforeCooldown = Config.AdsBeforeCooldown();
    }
    if (!IsUnlocked(&item))
        return false;
    // RewardItem can't be used here: its Set to 1 would undo a full count of 3 and lock the item
    // again.
    VanityTrackingManager::RewardItem(item, source);
    ItemUnlocked(item);
    return true;
}

// The result is a bare pointer to an item that Config owns, so it shouldn't be kept across
// ReadTable.
const VanityItem* VanityManager::FirstNewItem() const {
    const auto types = Config.GetEnabledStoreTypes();
    const auto isNew = [&](const auto& item) {
        // What can only be won stands in the store with its group, or not at all.
        const bool isListed = item->UnlockType != UnlockTypes::UnlockByReward || item->IsGroupMember();
        return isListed && !PlayerData.SeenItems.contains(item->Id) && item->UnlockType != UnlockTypes::UnlockByLevel &&
               std::ranges::count(types, item->Type()) > 0 && IsOnOffer(*item) && !IsUnlocked(item.get());
    };
    const auto found = std::ranges::find_if(Config.AllVanityItems, isNew);
    return found == Config.AllVanityItems.end() ? nullptr : found->get();
}

void VanityManager::InitialFillSeenItems() {
    // Any seen item means that this isn't the first visit, and later offers must stay new.
    if (!PlayerData.SeenItems.empty())
        return;
    for (const auto& item : Config.AllVanityItems)
        if (IsOnOffer(*item))
            PlayerData.SeenItems.insert(item->Id);
}

// Group members are ids, and those that the table lacks are passed over silently.
std::vector<std::shared_ptr<const VanityItem>>
VanityManager::GetOrderedLockedGroupItems(const VanityGroup& group) const {
    std::vector<std::shared_ptr<const VanityItem>> items;
    for (const std::string& id : group.Members)
        if (const auto item = Config.AllVanityItems.Find(id); item && item->IsActive() && !IsUnlocked(item.get()))
            items.push_back(item);
    // The sort isn't stable: items with equal DisplayOrder may come in either order.
    std::ranges::sort(items, {}, &VanityItem::DisplayOrder);
    return items;
}

std::optional<int64_t> VanityManager::LimitedItemEndTimestamp() const {
    std::optional<int64_t> end;
    for (const auto& group : Config.Groups)
        if (group->IsActive() && !GetOrderedLockedGroupItems(*group).empty())
            end = std::min(end.value_or(group->TsFinish), group->TsFinish);
    return end;
}

// Cuts the suffix off and looks up the rest, so a piece must be named by its item's id plus
// kPieceSuffix.
std::shared_ptr<const VanityItem> VanityManager::GetVanityItemByPieceId(const std::string& resource) const {
    constexpr std::string_view kSuffix = VanityItem::kPieceSuffix;
    return resource.ends_with(kSuffix)
               ? Config.AllVanityItems.Find(resource.substr(0, resource.size() - kSuffix.size()))
               : nullptr;
}

std::shared_ptr<const VanityItem> VanityManager::ItemOf(const std::string& resource) const {
    // The full name goes first, so an item whose own id ends in the suffix is still found as
    // itself.
    const auto item = Config.AllVanityItems.Find(resource);
    return item ? item : GetVanityItemByPieceId(resource);
}

std::string VanityManager::NameKeyOf(const std::string& resource) const {
    const auto item = ItemOf(resource);
    return item ? item->NameTid : "";
}

bool VanityFeatureStatus::IsCorrectVersion() const {
    return VersionUtils::IsAppWithin(_vanityManager->Config.MinVersion);
}

// This level comes from IPlayerData, whereas items unlocked by level are judged by
// VanityManager::PlayerLevel.
bool VanityFeatureStatus::PlayerIsEnoughLevel() const { return _playerData->Level() >= MinLevel(); }

bool VanityFeatureStatus::PlayerIsEnoughLevelForTutorial() const {
    return _playerData->Level() >= _vanityManager->Config.MinTutorialLevel;
}

std::optional<int64_t> VanityFeatureStatus::LimitedItemEndTimestamp() const {
    // A closed shop has no end to show, even while a group runs.
    return Active() ? _vanityManager->LimitedItemEndTimestamp() : std::nullopt;
}

void VanityFeatureStatus::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_playerData);
    injector.Required(_vanityManager);
}

} // namespace Lexmoor
