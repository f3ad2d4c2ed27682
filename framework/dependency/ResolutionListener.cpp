/*
 * Reports each resolved object, or each pair of objects, to a callback once and may then resolve a
 * further service. What was reported is remembered in `SeenInstances`, which borrows the objects,
 * until the container clears its listeners.
 */
#include "framework/dependency/ResolutionListener.h"

#include "framework/dependency/IResolutionContainer.h"

#include "engine/base/Exception.h"

namespace Brindle::Dependency {

bool SeenInstances::Add(Object* instance) {
    if (Contains(_instances, instance))
        return false;
    _instances.emplace_back(instance);
    return true;
}

std::vector<Object*> SeenInstances::Present() const {
    std::vector<Object*> present;
    for (const Instance& instance : _instances)
        if (!instance.IsDestroyed())
            present.push_back(instance.Get());
    return present;
}

void BaseListener::Trigger(IResolutionContainer& container) const {
    if (_resolve)
        container.Resolve(*_resolve);
}

void ResolutionListener::OnResolved(IResolutionContainer& container, const IBinding&, const BindingKey&,
                                    Object* instance) {
    // Recorded before the callback runs, so an object that is resolved again from inside it is not
    // reported twice.
    if (!_seen.Add(instance))
        return;
    _callback(container, instance);
    Trigger(container);
}

void ResolutionPairListener::OnResolved(IResolutionContainer& container, const IBinding&, const BindingKey& key,
                                        Object* instance) {
    ErrorCollector errors;
    if (key == _fromKey) {
        if (!_from.Add(instance))
            return;
        for (Object* to : _to.Present())
            errors.Try([&] { _callback(container, instance, to); });
    }
    // Not an `else`: both keys may be equal. Then a first object A gives (A, A), and a second one
    // B gives (B, A) here above and (A, B), (B, B) below, so each ordered pair comes once.
    if (key == _toKey) {
        if (!_to.Add(instance))
            return;
        for (Object* from : _from.Present())
            errors.Try([&] { _callback(container, from, instance); });
    }
    if (!_from.IsEmpty() && !_to.IsEmpty())
        errors.Try([&] { Trigger(container); });
    errors.RaiseFirst();
}

void ResolutionPairListener::OnCleared() {
    _from.Clear();
    _to.Clear();
}

} // namespace Brindle::Dependency
