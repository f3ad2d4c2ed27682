#pragma once

// The way to a service for code that the container doesn't make:
//
//     Service<IEventTracker>().Track("...");            // must be bound, else a `MissingDependencyException`
//     if (auto* store = FindService<IStore>()) ...      // may be missing: in a tool, in a test, after the program's end
//     for (IWidgetSource* source : FindServices<IWidgetSource>()) ...
//
// A `ServiceLazyResolve` is the same as a field, which remembers what it found.

#include "framework/Forward.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/Services.h"

namespace Brindle {

template <class T>
T* FindService(Dependency::Tag tag = {}) {
    return Dependency::Services::Instance() ? Dependency::Services::Resolve<T>(std::move(tag)) : nullptr;
}

template <class T>
std::vector<T*> FindServices(Dependency::Tag tag = {}) {
    return Dependency::Services::Instance() ? Dependency::Services::ResolveList<T>(std::move(tag)) : std::vector<T*>();
}

template <class T>
T& Service(Dependency::Tag tag = {}) {
    if (T* service = FindService<T>(tag))
        return *service;
    throw Dependency::MissingDependencyException(Dependency::BindingKey::Create<T>(std::move(tag)));
}

namespace Dependency {

// For these fields an empty tag is none.
template <class T>
class ServiceLazyResolve {
public:
    explicit ServiceLazyResolve(Tag tag = {}) : _tag(tag == "" ? Tag() : std::move(tag)) {}

    // Raise a `MissingDependencyException` when nothing is bound.
    T& operator*() const { return *operator->(); }
    T* operator->() const {
        if (T* service = Resolve())
            return service;
        throw MissingDependencyException(BindingKey::Create<T>(_tag));
    }

    /// None when nothing is bound. That is not remembered: the next use looks again.
    T* Resolve() const {
        if (!_service || _generation != Services::Generation()) {
            _service = FindService<T>(_tag);
            _generation = Services::Generation();
        }
        return _service;
    }

private:
    Tag _tag;
    mutable T* _service = nullptr;
    mutable int _generation = 0;
};

template <class T>
class ServiceLazyResolveList {
public:
    explicit ServiceLazyResolveList(Tag tag = {}) : _tag(tag == "" ? Tag() : std::move(tag)) {}

    const std::vector<T*>& Resolve() const {
        if (!_isResolved || _generation != Services::Generation()) {
            _services = FindServices<T>(_tag);
            _isResolved = Services::Instance();
            _generation = Services::Generation();
        }
        return _services;
    }

private:
    Tag _tag;
    mutable std::vector<T*> _services;
    mutable bool _isResolved = false;
    mutable int _generation = 0;
};

} // namespace Dependency
} // namespace Brindle
