#pragma once

#include "framework/dependency/Installer.h"

#include "engine/scene/Component.h"

namespace Brindle::Dependency {

/// Fills the service locator. It stands in the start-up scene before all else: its creation is the first code that
/// runs. Its object goes when the work is done.
class DependencyConfigurer final : public Component {
public:
    /// The scene's own; they take the place of global ones of the same type.
    std::vector<std::shared_ptr<Installer>> Installers;

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Dependency
