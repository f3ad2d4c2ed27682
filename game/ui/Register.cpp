#include "game/ui/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterGameUi(Registry&) {}

} // namespace Lexmoor
