#include "game/duels/DuelsInstaller.h"

namespace Lexmoor {

void DuelsInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
