/*
 * Ties the localization of TimeUtils to a container's life: one object is installer, initializer
 * and disposer, so it has to exist until the container has disposed of it.
 */
#pragma once

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Time {

/// Lets durations speak the player's language.
class TimeInstaller : public Dependency::Installer, public Dependency::IInitializable, public Dependency::IDisposable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void Dispose() override;
};

} // namespace Brindle::Time
