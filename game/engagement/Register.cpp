#include "game/engagement/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterEngagement(Registry&) {}

} // namespace Lexmoor
