#include "game/extras/ExtrasInstaller.h"

#include "game/extras/looks/Looks.h"

namespace Lexmoor {

void ExtrasInstaller::InstallBindings(Dependency::IBindingContainer& container) { InstallLooks(container); }

} // namespace Lexmoor
