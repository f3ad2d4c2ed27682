#include "game/duels/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterDuels(Registry&) {}

} // namespace Lexmoor
