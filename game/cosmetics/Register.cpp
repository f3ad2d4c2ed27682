/*
 * Registers nothing yet: the body is empty and leaves the registry untouched.
 */
#include "game/cosmetics/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterCosmetics(Registry&) {}

} // namespace Lexmoor
