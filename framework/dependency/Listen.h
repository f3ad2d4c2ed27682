#pragma once

// Discovers services instead of registering them by hand. Made by `Listen`:
//
//     container.Listen<IUpdateable>().Then([=](auto&, IUpdateable* updateable) { scheduler->Add(updateable); });
//     container.Listen<IAppEvents, IPause>().Then([](auto&, IAppEvents* events, IPause* pause) { ... });
//     container.Listen<IEventTracker>().ThenResolve<LoginTracker>();     // brings it to life along with the other
//
// Each object is reported once, as soon as it is finished.

#include "framework/dependency/ResolutionListener.h"

namespace Brindle::Dependency {

template <class T>
class SingleListener {
public:
    explicit SingleListener(ResolutionListener& listener) : _listener(listener) {}

    /// Calls `callback(container, instance)`; the last one given counts.
    template <class Callback>
    const SingleListener& Then(Callback callback) const {
        _listener.Then([callback = std::move(callback)](IResolutionContainer& container, Object* instance) mutable {
            callback(container, CastTo<T>(instance));
        });
        return *this;
    }

    template <class Other>
    const SingleListener& ThenResolve(Tag tag = {}) const {
        _listener.ThenResolve(BindingKey::Create<Other>(std::move(tag)));
        return *this;
    }

private:
    ResolutionListener& _listener;
};

/// Reports every pair of an `F` and a `T` once, whichever of them comes first.
template <class F, class T>
class DoubleListener {
public:
    explicit DoubleListener(ResolutionPairListener& listener) : _listener(listener) {}

    /// Calls `callback(container, from, to)`; the last one given counts.
    template <class Callback>
    const DoubleListener& Then(Callback callback) const {
        _listener.Then(
            [callback = std::move(callback)](IResolutionContainer& container, Object* from, Object* to) mutable {
                callback(container, CastTo<F>(from), CastTo<T>(to));
            });
        return *this;
    }

    /// Resolved as soon as there is one of each.
    template <class Other>
    const DoubleListener& ThenResolve(Tag tag = {}) const {
        _listener.ThenResolve(BindingKey::Create<Other>(std::move(tag)));
        return *this;
    }

private:
    ResolutionPairListener& _listener;
};

} // namespace Brindle::Dependency
