#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/assets/Template.h"
#include "engine/base/Routine.h"

#include <memory>
#include <string>

namespace Brindle::GameLoading {
class ILoadingManager;
class ILoadingOperation;
} // namespace Brindle::GameLoading

namespace Lexmoor {

/// Ends the start-up: its last step loads the main scene and shows the first screen on it.
class HomeInstaller : public Brindle::Dependency::Installer, public Brindle::Dependency::IInitializable {
public:
    void InstallBindings(Brindle::Dependency::IBindingContainer& container) override;
    void Initialize(Brindle::Dependency::IResolutionContainer& container) override;
    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    std::shared_ptr<Brindle::GameLoading::ILoadingOperation> LoadScene() const;

    std::string _scene;
    std::shared_ptr<Engine::Template> _firstScreen;
};

} // namespace Lexmoor
