#include "game/tutorials/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterGameTutorials(Registry&) {}

} // namespace Lexmoor
