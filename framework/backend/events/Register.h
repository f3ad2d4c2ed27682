/*
 * Declares the entry point that registers the server events' installer.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::ServerEvents {

void RegisterServerEvents(Registry& registry);

} // namespace Brindle::ServerEvents
