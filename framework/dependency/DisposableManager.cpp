#include "framework/dependency/DisposableManager.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IResolutionContainer.h"

#include <algorithm>

namespace Brindle::Dependency {

void DisposableManager::OnResolved(IResolutionContainer& container, const IBinding& binding, const BindingKey& key,
                                   Object* instance) {
    CastTo<IDisposable>(instance); // or an error now, not when everything ends
    if (std::ranges::any_of(_items, [&](const Item& item) { return item.Disposable.Get() == instance; }))
        return;
    const int* given = std::any_cast<int>(&container.GetMetadata(binding, key));
    const int priority = given ? *given : 0;
    const auto behind = std::ranges::find_if(_items, [&](const Item& item) { return item.Priority <= priority; });
    _items.insert(behind, {priority, Instance(instance)});
}

void DisposableManager::Clear() {
    for (const Item& item : std::exchange(_items, {})) {
        try {
            if (auto* disposable = CastTo<IDisposable>(item.Disposable.Get()))
                disposable->Dispose();
        } catch (...) {
            Logging::Log::x(std::current_exception());
        }
    }
}

} // namespace Brindle::Dependency
