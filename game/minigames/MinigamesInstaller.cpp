#include "game/minigames/MinigamesInstaller.h"

namespace Lexmoor {

void MinigamesInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
