#pragma once

#include "game/contracts/store/Offers.h"
#include "game/modes/popups/PopupPool.h"

namespace Lexmoor {

/// The offer that the shop may make when the map opens.
class TimedOfferPopupInserter : public PopupInserter {
public:
    TimedOfferPopupInserter(IOfferPopupSpotManager& offerPopupSpotManager, OfferPopupSpotType type)
        : _offerPopupSpotManager(offerPopupSpotManager), _type(type) {}

protected:
    void DisplayImpl() override;
    bool IsDone() override;

private:
    IOfferPopupSpotManager& _offerPopupSpotManager;
    OfferPopupSpotType _type;
};

} // namespace Lexmoor
