/*
 * Declares the call that adds the purchase types to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Purchase {

void RegisterPurchase(Registry& registry);

} // namespace Brindle::Purchase
