#include "game/collections/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterCollections(Registry&) {}

} // namespace Lexmoor
