#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::SafeArea {

/// The safe area needs no services.
class SafeAreaInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer&) override {}
};

} // namespace Brindle::SafeArea
