#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "game/Forward.h"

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
class HomeInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<GameLoading::ILoadingOperation> LoadScene() const;

    std::string _scene;
    std::shared_ptr<Template> _firstScreen;
};

} // namespace Lexmoor
