/*
 * Defines the tracking registration hook, which adds nothing to the registry.
 */
#include "game/tracking/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterTracking(Registry&) {}

} // namespace Lexmoor
