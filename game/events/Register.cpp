#include "game/events/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterEvents(Registry&) {}

} // namespace Lexmoor
