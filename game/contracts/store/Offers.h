#pragma once

#include "game/contracts/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>
#include <string>

namespace Lexmoor {

class IOfferManager {
public:
    virtual ~IOfferManager() = default;

    virtual bool TryTriggerOffer() = 0;
    virtual bool HasTimeLimitedRunningOffer() const = 0;
    /// Ends the offers that hold the item.
    virtual void OnVanityItemPurchased(const std::string& itemId) = 0;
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
ENUM_NAMES(OfferPopupSpotType, None, OnAfterLevel, OnBeforeInterstitial, OnAfterInterstitial, OnOpenEvent, OnOpenMap,
           OnStartLevel, CollectionsTutorial, OnWordRowBeforeLevel)

/// The moments at which the shop may show a popup. Each answers whether one opens; only then is `onCreated` called.
class IOfferPopupSpotManager {
public:
    virtual ~IOfferPopupSpotManager() = default;

    virtual bool OnOpenMap(ScreenCallback onCreated) = 0;
    virtual bool OnStartLevel(ScreenCallback onCreated) = 0;
    virtual bool OnEndLevelAnimationComplete(ScreenCallback onCreated) = 0;
    virtual bool OnAfterLevel(ScreenCallback onCreated) = 0;
    virtual bool OnAfterInterstitial(ScreenCallback onCreated) = 0;
    virtual void OnAfterLevelNoPopup() = 0;
    virtual bool IsPopupAvailable(OfferPopupSpotType type) = 0;

    /// In server seconds.
    virtual int64_t SessionStart() const = 0;
};

} // namespace Lexmoor
