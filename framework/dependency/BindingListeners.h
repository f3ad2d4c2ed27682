/*
 * Keeps a list of listeners and acts as a single listener itself, so those who report need to know
 * just one object. DependencyContainer passes it to its bindings and decorators in OnAdded and
 * reports consumption through it. AddOnce also serves the container's other listener lists.
 */
#pragma once

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/Listeners.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace Brindle::Dependency {

/// Adds a listener unless it is none or there already.
template <class T>
void AddOnce(std::vector<std::shared_ptr<T>>& listeners, std::shared_ptr<T> listener) {
    // Shared pointers compare by address, so two separate listeners of the same type both get in.
    if (listener && std::ranges::find(listeners, listener) == listeners.end())
        listeners.push_back(std::move(listener));
}

/// Passes on what bindings report to everybody who wants to know.
class BindingListeners : public IDependencyBindingListener {
public:
    void Add(std::shared_ptr<IDependencyBindingListener> listener) { AddOnce(_listeners, std::move(listener)); }
    void Clear() { _listeners.clear(); }

    void OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) override;
    void OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view description) override;
    void BeforeResolution(const BindingKey& key) override;
    void AfterResolution(const BindingKey& key, Object* instance) override;
    void AfterConsumption(const BindingKey& key, Object* instance) override;
    void BeforeInstantiation(const BindingKey& key) override;
    void AfterInstantiation(const BindingKey& key, Object* instance) override;
    void BeforeSetup(const BindingKey& key) override;
    void AfterSetup(const BindingKey& key) override;

private:
    // Shares ownership, so a listener lives at least until Clear or the end of this object.
    std::vector<std::shared_ptr<IDependencyBindingListener>> _listeners;
};

} // namespace Brindle::Dependency
