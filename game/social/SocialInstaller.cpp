#include "game/social/SocialInstaller.h"

namespace Lexmoor {

void SocialInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
