#include "game/extras/ExtrasInstaller.h"

namespace Lexmoor {

void ExtrasInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
