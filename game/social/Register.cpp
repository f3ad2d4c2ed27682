#include "game/social/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterSocial(Registry&) {}

} // namespace Lexmoor
