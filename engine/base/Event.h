#pragma once

// Multicast notifications. Handlers are compared by what they call, so one can be removed with a callback made anew:
//
//     _scheduler->Updated.Add(Bind<&Clock::OnUpdated>(this));
//     _scheduler->Updated.Remove(Bind<&Clock::OnUpdated>(this));
//
// A raise walks the handlers it started with; an exception leaves the raise at once. Operations of components and other
// engine objects are no longer called when those are gone, and neither is a lambda that is bound to one:
//
//     popup.Closed.Add(Bind(this, [this, level] { Play(level); }));
//
// For all other handlers there is `Subscribe`.

#include "engine/base/Ref.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

namespace Engine {

/// One operation of one object; converts to a `Delegate` or `Callback` of any fitting signature.
template <auto Method, class T>
struct BoundMethod {
    T* target;
};

template <auto Method, class T>
BoundMethod<Method, T> Bind(T* target) {
    return {target};
}

/// A lambda that ends with its owner; converts like a `BoundMethod`.
template <class Function>
struct BoundLambda {
    const EngineObject* owner;
    Function function;
};

template <class Function>
BoundLambda<Function> Bind(const EngineObject* owner, Function function) {
    return {owner, std::move(function)};
}

template <class Signature>
class Delegate;

/// A function that can be compared. Without a function it does nothing and gives a default value.
template <class R, class... Args>
class Delegate<R(Args...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <auto Method, class T>
    Delegate(BoundMethod<Method, T> bound)
        : _call([target = bound.target](Args... args) { return (target->*Method)(std::forward<Args>(args)...); }),
          _target(Identity(bound.target)), _operation(&kOperation<Method>), _life(LifeOf(bound.target)) {}

    /// A lambda or function object equals only copies of the same callback.
    template <class F>
        requires std::is_invocable_r_v<R, F&, Args...> && (!std::derived_from<F, Delegate>)
    Delegate(F function)
        : _call(std::move(function)), _unique(std::make_shared<char>()), _target(_unique.get()),
          _operation(_unique.get()) {}

    template <class F>
    Delegate(BoundLambda<F> bound) : Delegate(std::move(bound.function)) {
        _life = bound.owner;
    }

    /// Plain functions are equal when they are the same function.
    Delegate(R (*function)(Args...))
        : _call(function), _target(reinterpret_cast<const void*>(function)), _operation(&kFunction) {}

    R operator()(Args... args) const {
        if (!*this)
            return R();
        return _call(std::forward<Args>(args)...);
    }

    explicit operator bool() const { return _call && !_life.IsDestroyed(); }

    bool operator==(const Delegate& other) const { return _target == other._target && _operation == other._operation; }

private:
    template <auto Method>
    static inline const char kOperation = 0;
    static inline const char kFunction = 0;

    template <class T>
    static Ref<const EngineObject> LifeOf(const T* target) {
        if constexpr (std::is_polymorphic_v<T>)
            return As<const EngineObject>(target);
        else
            return nullptr;
    }

    std::function<R(Args...)> _call;
    std::shared_ptr<char> _unique;
    const void* _target = nullptr;
    const void* _operation = nullptr;
    Ref<const EngineObject> _life;
};

template <class... Args>
class Callback : public Delegate<void(Args...)> {
public:
    using Delegate<void(Args...)>::Delegate;
};

/// Removes its handler from the event when it goes; harmless when the event went first.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> remove) : _remove(std::move(remove)) {}
    Subscription(Subscription&& other) noexcept : _remove(std::exchange(other._remove, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        Reset();
        _remove = std::exchange(other._remove, nullptr);
        return *this;
    }
    ~Subscription() { Reset(); }

    void Reset() {
        if (auto remove = std::exchange(_remove, nullptr))
            remove();
    }

private:
    std::function<void()> _remove;
};

template <class... Args>
class Event {
public:
    using Handler = Callback<Args...>;

    Event() = default;
    /// Listeners belong to one object: a copy starts without any.
    Event(const Event&) {}
    Event& operator=(const Event&) { return *this; }

    void Add(Handler handler) {
        if (!handler)
            return;
        auto changed = std::make_shared<List>();
        if (_handlers) // without those whose object is gone
            std::copy_if(_handlers->begin(), _handlers->end(), std::back_inserter(*changed),
                         [](const Handler& old) { return static_cast<bool>(old); });
        changed->push_back(std::move(handler));
        _handlers = std::move(changed);
    }

    /// Takes out the last handler equal to this one; absent ones are ignored.
    void Remove(const Handler& handler) {
        if (!_handlers)
            return;
        for (size_t i = _handlers->size(); i-- > 0;) {
            if ((*_handlers)[i] == handler) {
                auto changed = std::make_shared<List>(*_handlers);
                changed->erase(changed->begin() + static_cast<std::ptrdiff_t>(i));
                _handlers = changed->empty() ? nullptr : std::move(changed);
                return;
            }
        }
    }

    /// Adds a handler that lives as long as the returned subscription.
    [[nodiscard]] Subscription Subscribe(Handler handler) {
        if (!_alive)
            _alive = std::make_shared<Event*>(this);
        Add(handler);
        return Subscription([event = std::weak_ptr<Event*>(_alive), handler = std::move(handler)] {
            if (auto alive = event.lock())
                (*alive)->Remove(handler);
        });
    }

    void Clear() { _handlers = nullptr; }
    bool IsEmpty() const { return !_handlers; }
    size_t Count() const { return _handlers ? _handlers->size() : 0; }

    void Raise(Args... args) const {
        RaiseEach([&](const Handler& handler) { handler(args...); });
    }

    /// Leaves it to `call` to call each handler, under a guard of its own for example.
    template <class Call>
    void RaiseEach(const Call& call) const {
        const auto handlers = _handlers;
        if (!handlers)
            return;
        for (const auto& handler : *handlers)
            call(handler);
    }

    void operator()(Args... args) const { Raise(args...); }

private:
    using List = std::vector<Handler>;

    std::shared_ptr<const List> _handlers;
    std::shared_ptr<Event*> _alive;
};

} // namespace Engine
