#include "game/extras/Register.h"

#include "game/extras/looks/Looks.h"

namespace Lexmoor {

void RegisterExtras(Registry& registry) { RegisterLooks(registry); }

} // namespace Lexmoor
