/*
 * Declares the reminder, which knows the shop item and whether to offer it, and the popup that it
 * opens to show and sell that item.
 */
#pragma once

#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/store/StoreItem.h"
#include "game/model/Sections.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class RewardsWidget;

/// Offers the shop item that takes the adverts away.
class RemoveAdsReminderPopup : public Component {
public:
    static constexpr const char* kTemplate = "RemoveAdsReminderPopup";

    // Has to be called once the screen exists; until then price, rewards and the tracked product
    // are empty.
    void Init(const StoreItemProductData& product, TrackingOpenSource source);

    // The buttons.
    void OnPressClose();
    void OnPressPurchase();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowRewards(const ResourcePool& reward);
    void TrackClosed() const;

    Ref<LocalizedTextBase> _priceText;
    Ref<RewardsWidget> _rewards;

    // An own copy, since tracking still needs pointers into it when the popup closes.
    StoreItemProductData _product;
    std::int64_t _openTimestamp = 0;
    // Set by the first tap on the buy button; it blocks further taps and becomes the tracked
    // reason for closing.
    bool _purchaseStarted = false;
};

/// The table "ads_reminder" of the globals.
class RemoveAdsReminder : public Object, public IRemoveAdsReminder, public IConfigSection {
public:
    bool CanShow() const override;
    int ShopOfferItemId() const override { return _shopOfferItemId; }
    void ShowPopup(TrackingOpenSource source, ScreenCallback onCreated) override;

    void Parse(const AttrDic& config) override;

private:
    // Stays 0 until Parse has read the config.
    int _shopOfferItemId = 0;
};

} // namespace Lexmoor
