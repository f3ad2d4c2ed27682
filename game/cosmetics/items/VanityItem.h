#pragma once

#include "game/contracts/store/StoreItem.h"

#include "framework/core/attributes/Attr.h"

#include "engine/base/Enum.h"

#include <set>
#include <vector>

namespace Engine {
class Image;
}

namespace Lexmoor {

/// Items that are on offer for a time.
struct VanityGroup {
    bool IsActive() const;
    bool IsOrWillBeActive() const;

    std::set<std::string> Members;
    std::string Id;
    std::string NameTid;
    int64_t TsStart = 0;
    int64_t TsFinish = 0;
    int DisplayOrder = 0;
};

/// Something to own and wear. The player's resource of the same id says whether it is owned.
class VanityItem {
public:
    enum class ItemType { Tile, Background, Wheel, Avatar, CostumePiggy, CostumeSquirrel, CostumeRediz };
    enum class UnlockTypes {
        UnlockByDefault,
        UnlockByPurchase,
        UnlockByLevel,
        UnlockByReward,
        UnlockBySubscription,
        UnlockByIap,
        UnlockByAd,
        UnlockByPieces,
    };
    static constexpr char kPieceSuffix[] = "_piece";

    virtual ~VanityItem() = default;

    virtual ItemType Type() const = 0;
    /// `showShadow` asks for the locked look, where the kind has one.
    virtual void ShowItemInImage(Engine::Image& image, bool showShadow) const = 0;

    /// The kind's name in lower case.
    std::string TypeId() const;
    std::string PieceId() const { return Id + kPieceSuffix; }
    int UnlockIntValue() const;
    std::string UnlockStringValue() const;
    Attr UnlockDicValue() const;

    /// On offer in this build and store. What was paid for needs no product any more.
    bool IsActive() const;
    bool IsGroupMember() const { return !Groups.empty(); }
    bool IsInActiveGroup() const;
    bool IsOrWillBeInActiveGroup() const;

    std::optional<StoreItemProductData> GetProductData() const;
    /// Empty without a product.
    std::string GetFormattedIAPPRice() const;

    std::string Id;
    std::string NameTid;
    UnlockTypes UnlockType = UnlockTypes::UnlockByDefault;
    Attr UnlockValue;
    int DisplayOrder = 0;
    std::vector<std::shared_ptr<const VanityGroup>> Groups;
};

/// The item alone, whatever the image showed before. `showShadow` lets a tile that is still locked show it.
void ShowVanityItem(const VanityItem& item, Engine::Image& image, bool showShadow);

ENUM_NAMES(VanityItem::ItemType, Tile, Background, Wheel, Avatar, CostumePiggy, CostumeSquirrel, CostumeRediz)
ENUM_NAMES(VanityItem::UnlockTypes, UnlockByDefault, UnlockByPurchase, UnlockByLevel, UnlockByReward,
           UnlockBySubscription, UnlockByIap, UnlockByAd, UnlockByPieces)

} // namespace Lexmoor
