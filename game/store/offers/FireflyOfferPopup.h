#pragma once

#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/store/offers/OfferPopups.h"

namespace Lexmoor {

/// Fireflies by the dozen, for whoever has run out of them.
class FireflyOfferPopup : public ProductsPopup, public IFireflyOfferPopup {
public:
    void Init(TrackingOpenSource openingSource, Callback<> onSuccessPurchase, Callback<> onPressClose) override;
};

} // namespace Lexmoor
