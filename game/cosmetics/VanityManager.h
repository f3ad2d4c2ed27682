#pragma once

#include "game/contracts/TrackingOpenSource.h"
#include "game/cosmetics/VanityPlayerData.h"
#include "game/cosmetics/config/VanityConfig.h"
#include "game/model/Sections.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class ISubscriptions;

namespace VanityTrackingRewardSource {
inline constexpr char PURCHASE[] = "purchase";
inline constexpr char ADMIN_PANEL[] = "admin_panel";
} // namespace VanityTrackingRewardSource

namespace VanityTrackingManager {
void ActivateItem(const VanityItem& item);
void RewardItem(const VanityItem& item, const std::string& source);
void ScreenOpen(TrackingOpenSource source);
} // namespace VanityTrackingManager

/// The cosmetics: which there are, which the player owns and wears.
class VanityManager : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    // Empty until the game's data is loaded.
    VanityConfig Config;
    VanityPlayerData PlayerData;

    Event<const VanityItem&> ItemActivated;
    /// Not for what is bought with money.
    Event<const VanityItem&> ItemUnlocked;

    // Never none: where the table lacks the item, one without pictures and colours stands in.
    std::shared_ptr<const CustomTile> ActiveTile() { return Active(Config.Tiles); }
    std::shared_ptr<const CustomBackground> ActiveBackground() { return Active(Config.Backgrounds); }
    std::shared_ptr<const CustomWheel> ActiveWheel() { return Active(Config.Wheels); }
    std::shared_ptr<const CustomAvatar> ActiveAvatar() { return Active(Config.Avatars); }
    std::shared_ptr<const CustomCostumePiggy> ActiveCostumePiggy() { return Active(Config.CostumePiggys); }
    std::shared_ptr<const CustomCostumeSquirrel> ActiveCostumeSquirrel() { return Active(Config.CostumeSquirrels); }
    std::shared_ptr<const CustomCostumeRediz> ActiveCostumeRediz() { return Active(Config.CostumeKaties); }

    // What these figures wear. A season comes before the player's costume, unless that was chosen during it, or the
    // season has none for them. None without a costume.
    std::shared_ptr<const SkeletalAssetData> SquirrelLook();
    std::shared_ptr<const SkeletalAssetData> PiggyLook();

    /// None where the table lacks it.
    std::shared_ptr<const VanityItem> GetActiveItemByType(VanityItem::ItemType type);
    /// Chosen, and to be seen: not a costume that the season, or the cat's event, has replaced by its own.
    bool IsActive(const VanityItem& item);
    /// A locked item is refused.
    void ActivateItem(const VanityItem& item);
    /// Takes off what is no longer unlocked.
    void ValidateActiveVanity();

    bool IsUnlocked(const VanityItem* item) const;
    bool IsRewarded(const VanityItem& item) const;
    void RewardItem(const VanityItem& item, const std::string& source);
    /// None, and logged, for an item that isn't paid in resources or pieces.
    std::optional<ResourcesCost> GetPurchaseCost(const VanityItem& item) const;
    /// For an item that videos unlock it counts one of them, and fails while more are needed. What is owned is never
    /// paid again.
    void Purchase(const VanityItem& item, const std::string& source, Callback<> onSuccess = {},
                  Callback<> onFailure = {});

    // For the shop.
    bool NewItems() const { return FirstNewItem() != nullptr; }
    /// Something to get that the player hasn't seen yet; what a level brings isn't news.
    const VanityItem* FirstNewItem() const;
    /// On the first visit nothing is new.
    void InitialFillSeenItems();
    std::vector<std::shared_ptr<const VanityItem>> GetOrderedLockedGroupItems(const VanityGroup& group) const;
    /// When the next group with something still to get ends.
    std::optional<int64_t> LimitedItemEndTimestamp() const;

    std::shared_ptr<const VanityItem> GetVanityItemByPieceId(const std::string& resource) const;
    /// The item that a resource is, or is a piece of.
    std::shared_ptr<const VanityItem> ItemOf(const std::string& resource) const;
    /// Empty for what is no item.
    std::string NameKeyOf(const std::string& resource) const;

    /// Of the whole configuration, whose map is read by now.
    void ReadTable(const AttrDic& config);
    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    template <class Item>
    std::shared_ptr<const Item> Active(const VanityItems<Item>& items) {
        const auto item = items.Find(PlayerData.GetActiveItem(Item::kType));
        return item ? item : std::make_shared<Item>();
    }

    void OnRequiredDependencies();
    void OnResourceGain(const std::string& resource, int64_t amount);
    void OnSubscriptionActivation();
    void MarkObtained(const std::string& id);
    void PreDownloadItems() const;

    void ActivateAvatar(const VanityItem& avatar);
    int PlayerLevel() const;
    static int WholeOf(const VanityItem& item);
    bool PayFor(const VanityItem& item, const std::string& source);
    bool CountVideo(const VanityItem& item, const std::string& source);

    GameModel* _gameModel = nullptr;
    PlayerModel* _playerModel = nullptr;
    ISubscriptions* _subscriptions = nullptr;
    bool _isCountingVideo = false;
};

/// Whether the cosmetics' shop is open to the player.
class VanityFeatureStatus : public Object, public Dependency::IInjectable {
public:
    bool IsEnabled() const { return _vanityManager->Config.Enabled; }
    bool IsCorrectVersion() const;
    int MinLevel() const { return _vanityManager->Config.MinLevel; }
    bool PlayerIsEnoughLevel() const;
    bool PlayerIsEnoughLevelForTutorial() const;

    bool Active() const { return IsEnabled() && IsCorrectVersion() && PlayerIsEnoughLevel(); }
    bool TutorialActive() const { return Active() && PlayerIsEnoughLevelForTutorial(); }
    bool NewBadge() const { return Active() && _vanityManager->NewItems(); }
    std::optional<int64_t> LimitedItemEndTimestamp() const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    IPlayerData* _playerData = nullptr;
    VanityManager* _vanityManager = nullptr;
};

} // namespace Lexmoor
