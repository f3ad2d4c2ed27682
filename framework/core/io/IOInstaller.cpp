/*
 * Fills the app's folders from the engine during installation; the container stays untouched.
 */
#include "framework/core/io/IOInstaller.h"

#include "framework/core/io/PathsManager.h"

namespace Brindle::IO {

void IOInstaller::InstallBindings(Dependency::IBindingContainer&) { PathsManager::Init(); }

} // namespace Brindle::IO
