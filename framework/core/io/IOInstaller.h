#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::IO {

/// Makes the app's folders known.
class IOInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::IO
