#include "game/minigames/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterMinigames(Registry&) {}

} // namespace Lexmoor
