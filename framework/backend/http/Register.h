/*
 * Declares the hook that adds the HTTP client installer to a Registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Network {

void RegisterHttp(Registry& registry);

} // namespace Brindle::Network
