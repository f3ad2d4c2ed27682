#include "game/features/FeaturesInstaller.h"

namespace Lexmoor {

void FeaturesInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
