#pragma once

// Fields for code that the container does not make: looked up at the first use, then remembered.
//
//     ServiceLazyResolve<ILocalization> _localization;
//     ... _localization->Get("key") ...

#include "framework/dependency/DependencyException.h"
#include "framework/dependency/Services.h"

namespace Brindle::Dependency {

template <class T>
class ServiceLazyResolve {
public:
    explicit ServiceLazyResolve(Tag tag = {}) : _tag(std::move(tag)) {}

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
            _service = Services::Resolve<T>(_tag);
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
    explicit ServiceLazyResolveList(Tag tag = {}) : _tag(std::move(tag)) {}

    const std::vector<T*>& Resolve() const {
        if (!_services || _generation != Services::Generation()) {
            _services = Services::ResolveList<T>(_tag);
            _generation = Services::Generation();
        }
        return *_services;
    }

private:
    Tag _tag;
    mutable std::optional<std::vector<T*>> _services;
    mutable int _generation = 0;
};

} // namespace Brindle::Dependency
