#include "game/rewards/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterRewards(Registry&) {}

} // namespace Lexmoor
