#pragma once

#include "game/contracts/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>
#include <string>

namespace Lexmoor {

class IOfferManager {
public:
    /// One began or ended.
    Event<> OnRunningOffersChanged;

    virtual ~IOfferManager() = default;

    virtual bool TryTriggerOffer() = 0;
    virtual bool HasTimeLimitedRunningOffer() const = 0;
    /// Ends the offers that hold the item.
    virtual void OnVanityItemPurchased(const std::string& itemId) = 0;
};

/// Leads from the map or the board to the running offer.
class ITimedOfferButton {
public:
    virtual ~ITimedOfferButton() = default;
    /// Else it is hidden.
    virtual bool IsOfferActive() const = 0;
};

enum class OfferPopupSpotType {
    None,
    OnAfterLevel,
    OnBeforeInterstitial,
    OnAfterInterstitial,
    OnOpenEvent,
    OnOpenMap,
    OnStartLevel,
    CollectionsTutorial,
    OnWordRowBeforeLevel,
};
// clang-format off
ENUM_TEXTS(OfferPopupSpotType,
    (None, "none"),
    (OnAfterLevel, "after_level"),
    (OnBeforeInterstitial, "before_interstitial"),
    (OnAfterInterstitial, "after_interstitial"),
    (OnOpenEvent, "open_event"),
    (OnOpenMap, "open_map"),
    (OnStartLevel, "start_level"),
    (CollectionsTutorial, "collections_tutorial"),
    (OnWordRowBeforeLevel, "wordrow_before_level"))
// clang-format on

/// A feature that may show a popup of its own at the moments above. All that are bound are asked, in order.
class IPopupSpotProvider {
public:
    virtual ~IPopupSpotProvider() = default;

    /// Whether one opens, or would open when this is only a check.
    virtual bool TryShowPopup(ScreenCallback onCreated, OfferPopupSpotType type, bool onlyCheck) = 0;
};

/// The moments at which the shop, or another feature, may show a popup. Each answers whether one opens; only then is
/// `onCreated` called.
class IOfferPopupSpotManager {
public:
    virtual ~IOfferPopupSpotManager() = default;

    virtual bool OnOpenMap(ScreenCallback onCreated) = 0;
    virtual bool OnStartLevel(ScreenCallback onCreated) = 0;
    /// Answers false even when the firefly offer opens.
    virtual bool OnEndLevelAnimationComplete(ScreenCallback onCreated) = 0;
    virtual bool OnAfterLevel(ScreenCallback onCreated) = 0;
    virtual bool OnBeforeInterstitial(ScreenCallback onCreated) = 0;
    virtual bool OnAfterInterstitial(ScreenCallback onCreated) = 0;
    virtual bool OnOpenEvent(ScreenCallback onCreated) = 0;
    virtual bool OnWordRowBeforeLevel(ScreenCallback onCreated) = 0;
    virtual void OnAfterLevelNoPopup() = 0;
    virtual bool IsPopupAvailable(OfferPopupSpotType type) = 0;

    /// In server seconds.
    virtual int64_t SessionStart() const = 0;
};

} // namespace Lexmoor
