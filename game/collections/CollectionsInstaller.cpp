#include "game/collections/CollectionsInstaller.h"

namespace Lexmoor {

void CollectionsInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
