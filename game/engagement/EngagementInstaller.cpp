#include "game/engagement/EngagementInstaller.h"

namespace Lexmoor {

void EngagementInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
