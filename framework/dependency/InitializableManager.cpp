#include "framework/dependency/InitializableManager.h"

#include "framework/dependency/BindingListeners.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/IResolutionContainer.h"

#include <algorithm>

namespace Brindle::Dependency {

void InitializableManager::AddListener(std::shared_ptr<IInitializationListener> listener) {
    AddOnce(_listeners, std::move(listener));
}

void InitializableManager::Initialize(IResolutionContainer& container) {
    if (_container != &container)
        _initialized.clear();
    _container = &container;
    Initialize(container, container.ResolveList<IInitializable>());
}

void InitializableManager::Initialize(IResolutionContainer& container,
                                      const std::vector<IInitializable*>& initializables) {
    for (IInitializable* initializable : initializables) {
        if (!initializable || std::ranges::find(_initialized, initializable) != _initialized.end())
            continue;
        for (const auto& listener : _listeners)
            listener->BeforeInitialize(*initializable);
        initializable->Initialize(container);
        _initialized.push_back(initializable);
        for (const auto& listener : _listeners)
            listener->AfterInitialize(*initializable);
    }
}

void InitializableManager::Clear() { _initialized.clear(); }

} // namespace Brindle::Dependency
