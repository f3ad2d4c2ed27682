#include "game/modes/popups/TimedOfferPopupInserter.h"

#include "framework/core/logging/Log.h"

namespace Lexmoor {

/// An offer that isn't there yet must not pop up later.
bool TimedOfferPopupInserter::IsDone() {
    return PopupInserter::IsDone() || _type != OfferPopupSpotType::OnOpenMap ||
           !_offerPopupSpotManager.IsPopupAvailable(_type);
}

void TimedOfferPopupInserter::DisplayImpl() {
    if (_type != OfferPopupSpotType::OnOpenMap)
        return Log::e("Invalid TimedOfferPopupInserter type " + EnumName(_type));
    _offerPopupSpotManager.OnOpenMap(Bind<&PopupInserter::OnPopupCreated>(this));
}

} // namespace Lexmoor
