#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// The small timed features and what they are built on.
class FeaturesInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
