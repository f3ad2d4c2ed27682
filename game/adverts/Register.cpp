#include "game/adverts/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterAdverts(Registry&) {}

} // namespace Lexmoor
