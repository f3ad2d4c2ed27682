#include "game/store/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterStore(Registry&) {}

} // namespace Lexmoor
