#include "game/extras/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterExtras(Registry&) {}

} // namespace Lexmoor
