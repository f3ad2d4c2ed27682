#pragma once

#include "game/contracts/Forward.h"
#include "game/contracts/TrackingOpenSource.h"

namespace Lexmoor {

/// The popup that offers to buy the adverts away. Unbound while the game has none.
class IRemoveAdsReminder {
public:
    virtual ~IRemoveAdsReminder() = default;

    /// The player still has adverts to remove, and the store sells that.
    virtual bool CanShow() const = 0;
    /// With the shop item that the reminder's configuration names.
    virtual void ShowPopup(TrackingOpenSource source, ScreenCallback onCreated = {}) = 0;
    /// 0 when the reminder offers none.
    virtual int ShopOfferItemId() const { return 0; }
};

} // namespace Lexmoor
