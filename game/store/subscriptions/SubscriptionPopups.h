#pragma once

// The screens of the subscription: what it brings, what it brought, and the present of each day.

#include "game/contracts/TrackingOpenSource.h"
#include "game/store/offers/OfferPopups.h"

namespace Lexmoor {

class SimpleResourceWidgetContainer;

/// Coins, hints and spins of a day.
class SubscriptionsPopupInfo : public Component {
public:
    /// For a popup that shows nothing else.
    void OnPressClose();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    Ref<Locale::LocalizedTextBase> _coins;
    Ref<Locale::LocalizedTextBase> _hints;
    Ref<Locale::LocalizedTextBase> _spins;
};

class SubscriptionsReminderPopup : public Component {
public:
    void Init(const StoreItemProductData& product, TrackingOpenSource source, Callback<> onClose = {});
    void OnPressClose();
    void OnPressPurchase();

    void VisitFields(FieldVisitor& fields) override;

private:
    void TrackShown();

    Ref<SceneObject> _freeWeek;
    Ref<Locale::LocalizedTextBase> _subscribeText;

    StoreItemProductData _product;
    TrackingOpenSource _source = TrackingOpenSource::Empty;
    OfferPopupTracking _tracking;
    Callback<> _onClose;
};

class SubscriptionsDailyRewardPopup : public Component {
public:
    static constexpr const char* kTemplate = "SubscriptionsDailyRewardPopup";

    void Claim();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    Ref<SimpleResourceWidgetContainer> _rewards;
};

} // namespace Lexmoor
