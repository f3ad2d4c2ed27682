/*
 * Declares the call that adds the backend's types to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Backend {

void RegisterBackend(Registry& registry);

} // namespace Brindle::Backend
