#include "game/modes/popups/TimedOfferPopupInserter.h"

#include "framework/core/logging/Log.h"

namespace Lexmoor {

bool TimedOfferPopupInserter::IsNotReady() {
    return _done = _type != OfferPopupSpotType::OnOpenMap || !_offerPopupSpotManager.IsPopupAvailable(_type);
}

void TimedOfferPopupInserter::DisplayImpl() {
    _done = true;
    if (_type == OfferPopupSpotType::OnOpenMap)
        _offerPopupSpotManager.OnOpenMap(Bind<&PopupInserter::OnPopupCreated>(this));
    else
        Log::e("Invalid TimedOfferPopupInserter type " + EnumName(_type));
}

} // namespace Lexmoor
