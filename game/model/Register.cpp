#include "game/model/Register.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterModel(Registry&) {}

} // namespace Lexmoor
