#include "game/absent/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterAbsent(Registry&) {}

} // namespace Lexmoor
