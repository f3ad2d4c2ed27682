#include "game/store/StoreInstaller.h"

namespace Lexmoor {

void StoreInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
