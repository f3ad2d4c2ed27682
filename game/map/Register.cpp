#include "game/map/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterMap(Registry&) {}

} // namespace Lexmoor
