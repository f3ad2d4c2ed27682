/*
 * Tells whether a cosmetic item is on offer, reads its unlock value in the form a caller needs,
 * and draws it into an image. Group checks compare the server's clock with the group's window. The
 * item's own check depends on its unlock type and, for purchases not yet owned, on the store item,
 * its reward and its product. The drawing itself is left to `ShowItemInImage` of the concrete
 * kind.
 */
#include "game/cosmetics/items/VanityItem.h"

#include "game/contracts/store/Store.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/resources/ResourcePool.h"
#include "game/model/utils/LXUtils.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/core/attributes/AttrValue.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/dependency/Service.h"

#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

// The start is part of the window and the finish is not: from 100 to 200, a group is active at 100
// and 199 but no longer at 200.
bool VanityGroup::IsActive() const { return TsStart <= DateUtils::NowServerTimestamp() && IsOrWillBeActive(); }
bool VanityGroup::IsOrWillBeActive() const { return DateUtils::NowServerTimestamp() < TsFinish; }

std::string VanityItem::TypeId() const { return LXUtils::GetEnumStringLowercaseInvariant(Type()); }
int VanityItem::UnlockIntValue() const { return UnlockValue.AsValue().ToInt(); }
std::string VanityItem::UnlockStringValue() const { return UnlockValue.AsValue().ToString(); }

// A value that is no dictionary is read as JSON text.
Attr VanityItem::UnlockDicValue() const {
    return UnlockValue.IsDic() ? UnlockValue : Attributes::JsonAttrParser().Parse(UnlockStringValue());
}

bool VanityItem::IsActive() const {
    if (UnlockType == UnlockTypes::UnlockBySubscription)
        return Service<ISubscriptions>().IsEnabled();
    if (UnlockType != UnlockTypes::UnlockByIap || Service<IPlayerResources>().Resources()[Id] > 0)
        return true;
    // The unlock value is a store item's id here, and that item has to reward this very `Id` to
    // count.
    const StoreItem* item = Service<IStoreModel>().FindStoreItem(UnlockIntValue());
    return item && item->Reward && item->Reward->Get(Id) > 0 && GetProductData();
}

// An item without groups gets false here, as `any_of` finds nothing in an empty list.
bool VanityItem::IsInActiveGroup() const { return std::ranges::any_of(Groups, &VanityGroup::IsActive); }
bool VanityItem::IsOrWillBeInActiveGroup() const { return std::ranges::any_of(Groups, &VanityGroup::IsOrWillBeActive); }

std::optional<StoreItemProductData> VanityItem::GetProductData() const {
    const StoreItemProductData* product = Service<IGameProductProvider>().Find(UnlockIntValue());
    return product ? std::optional(*product) : std::nullopt;
}

std::string VanityItem::GetFormattedIAPPRice() const {
    const auto product = GetProductData();
    return product && product->IapProduct ? product->IapProduct->FormattedPrice : "";
}

void ShowVanityItem(const VanityItem& item, Engine::Image& image, bool showShadow) {
    // Pending loads are cancelled first, or a late one could put its picture over the new item.
    TextureLoadManager::CancelLoad(image);
    AvatarHelper::CancelLoadUserAvatar(image);
    image.Object().DestroyChildren();
    image.SetSprite(nullptr);
    item.ShowItemInImage(image, showShadow);
    image.SetEnabled(image.GetSprite() != nullptr); // one on its way switches it on
}

} // namespace Lexmoor
