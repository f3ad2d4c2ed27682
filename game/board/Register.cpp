#include "game/board/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterBoard(Registry&) {}

} // namespace Lexmoor
