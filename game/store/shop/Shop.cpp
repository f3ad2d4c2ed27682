/*
 * Pushes the shop's popup and hands its controller what the opener asked for.
 */
#include "game/store/shop/Shop.h"

#include "game/store/shop/PurchaseViewController.h"
#include "game/ui/popups/Popups.h"

namespace Lexmoor {

bool Shop::Open(TrackingOpenSource source, ResourceType resourceToScroll, Callback<> onClose) {
    // The lambda holds copies, so it does not matter when the popup runs it.
    PushPopup<PurchaseViewController>(PurchaseViewController::kShopTemplate, [=](PurchaseViewController& shop) {
        shop.SetOnClose(onClose);
        shop.Init(source, resourceToScroll);
    });
    return true;
}

} // namespace Lexmoor
