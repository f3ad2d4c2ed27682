#pragma once

#include "game/contracts/store/Store.h"
#include "game/store/shop/StoreScrollList.h"

#include "framework/dependency/Service.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class TopBarController;

/// Of every screen that sells: the shop, its page in the menu, and an offer's popup. What the player chooses, it buys.
class PurchaseViewController : public Component {
public:
    static constexpr const char* kShopTemplate = "StoreScreen";

    void Init(TrackingOpenSource openingSource, ResourceType resourceToScroll = ResourceType::NONE);
    /// The screen has closed.
    void SetOnClose(Callback<> onClose) { _onClose = std::move(onClose); }
    void Close();
    void OpenFreeStuff();

    // Sent by the menu.
    void OnPageShown();
    void OnPageHidden();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    bool IsStoreUsable() const;
    void OnShown();
    void OnRemoved();
    void ShowStoreError();
    void OnStoreStateSet(StoreScrollList::StoreState state, const std::string& products);
    void Buy(const StoreItemProductData& product);

    Ref<TopBarController> _topBar;
    Ref<IStorePurchaser> _purchaser;
    bool _keepOnPurchase = false;
    bool _offersFreeStuff = false;

    TrackingOpenSource _source = TrackingOpenSource::Empty;
    bool _isSourceTracked = false;
    bool _isStateTracked = false;
    bool _isRestarting = false;
    Callback<> _onClose;
    Subscription _selected;
    Subscription _stateSet;
};

} // namespace Lexmoor
