#include "game/hud/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterHud(Registry&) {}

} // namespace Lexmoor
