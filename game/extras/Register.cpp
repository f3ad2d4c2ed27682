/*
 * Passes the one registry on to the three features, which add their own types to it.
 */
#include "game/extras/Register.h"

#include "game/extras/looks/Looks.h"
#include "game/extras/piggy/Piggy.h"
#include "game/extras/wheel/Wheel.h"

namespace Lexmoor {

void RegisterExtras(Registry& registry) {
    RegisterPiggy(registry);
    RegisterWheel(registry);
    RegisterLooks(registry);
}

} // namespace Lexmoor
