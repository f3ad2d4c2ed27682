#include "game/features/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterFeatures(Registry&) {}

} // namespace Lexmoor
