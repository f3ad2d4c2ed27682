#pragma once

// Marks on installer classes:
//
//     class CheatsInstaller : public Installer, public InstallerUsage<InstallerOptions::DisabledOnShippingBuilds> {
//
// The lists of installers leave such a one out unless `Application::isDevelopment`. The other marks are for tools.

#include "framework/dependency/Installer.h"

namespace Brindle::Dependency {

enum class InstallerOptions {
    None = 1,
    GlobalByDefault = 2,
    ForceGlobal = 4,
    DisabledOnShippingBuilds = 8,
    DisableAssetCreation = 16,
};

class IInstallerUsage {
public:
    virtual ~IInstallerUsage() = default;
    virtual InstallerOptions Options() const = 0;
};

template <InstallerOptions... kOptions>
class InstallerUsage : public IInstallerUsage {
public:
    InstallerOptions Options() const final { return static_cast<InstallerOptions>((static_cast<int>(kOptions) | ...)); }
};

/// An installer without marks has `None`.
bool HasOption(const Installer& installer, InstallerOptions option);
bool BelongsInThisBuild(const Installer& installer);

} // namespace Brindle::Dependency
