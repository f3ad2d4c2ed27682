#pragma once

#include "framework/dependency/Listeners.h"

#include <memory>
#include <vector>

namespace Brindle::Dependency {

/// Initializes everything that is bound as `IInitializable`, once per container.
class InitializableManager {
public:
    void AddListener(std::shared_ptr<IInitializationListener> listener);

    void Initialize(IResolutionContainer& container);
    void Initialize(IResolutionContainer& container, const std::vector<IInitializable*>& initializables);

    /// Forgets what it has initialized.
    void Clear();

private:
    std::vector<IInitializable*> _initialized;
    IResolutionContainer* _container = nullptr;
    std::vector<std::shared_ptr<IInitializationListener>> _listeners;
};

} // namespace Brindle::Dependency
