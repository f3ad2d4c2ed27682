#include "game/adverts/AdvertsInstaller.h"

namespace Lexmoor {

void AdvertsInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
