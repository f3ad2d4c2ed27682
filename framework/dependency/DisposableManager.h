#pragma once

#include "framework/dependency/Instance.h"
#include "framework/dependency/Listeners.h"

#include <vector>

namespace Brindle::Dependency {

/// Remembers every service that is bound as `IDisposable` and disposes them when the container is cleared.
class DisposableManager final : public IListener {
public:
    void OnResolved(IResolutionContainer& container, const IBinding& binding, const BindingKey& key,
                    Object* instance) override;

    /// A failing `Dispose` is logged and does not stop the others.
    void Clear();

private:
    struct Item {
        int Priority;
        Instance Disposable;
    };

    /// In the order they will be disposed: by falling priority, equal ones newest first.
    std::vector<Item> _items;
};

} // namespace Brindle::Dependency
