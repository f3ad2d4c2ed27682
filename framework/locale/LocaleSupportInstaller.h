#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Locale {

/// What stands in for the languages where none are installed.
class LocaleSupportInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::Locale
