#pragma once

#include "game/contracts/store/Store.h"

namespace Lexmoor {

/// The way to the shop's own screen. The menu has it as a page, too.
class Shop : public Object, public IShop {
public:
    bool Open(TrackingOpenSource source, ResourceType resourceToScroll, Callback<> onClose) override;
};

} // namespace Lexmoor
