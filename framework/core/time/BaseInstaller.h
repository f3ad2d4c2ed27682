#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Time {

/// Sets how many frames per second the game aims at.
class BaseInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    int _targetFrameRate = 30;
};

} // namespace Brindle::Time
