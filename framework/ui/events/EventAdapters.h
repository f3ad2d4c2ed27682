#pragma once

#include "framework/ui/events/IEventHandler.h"

#include "engine/base/Event.h"

#include <type_traits>

namespace Brindle::Lifecycle {

/// Whether a function, or one that is bound to its object, can be called with these.
template <class F, class... Args>
inline constexpr bool Takes = std::is_invocable_v<F&, Args...>;
template <auto Method, class T, class... Args>
inline constexpr bool Takes<BoundMethod<Method, T>, Args...> = std::is_invocable_v<decltype(Method), T*, Args...>;
template <class F, class... Args>
inline constexpr bool Takes<BoundLambda<F>, Args...> = std::is_invocable_v<F&, Args...>;

/// The forms that handlers and validators of the event `K` may have. Each is found again by an equal function.
template <class S, class K, class R>
class EventAdapters {
    using Result = std::optional<R>;

    template <class Object>
    static constexpr bool IsObject = std::is_pointer_v<Object> && std::is_class_v<std::remove_pointer_t<Object>>;

public:
    /// A handler as a function of what it takes.
    template <class H>
    static auto HandlerOf(const H& handler) {
        if constexpr (IsObject<H>)
            return HandleOf(handler, 0);
        else if constexpr (Takes<H, const K&>)
            return Callback<const K&>(handler);
        else if constexpr (Takes<H, S, const K&, const R&>)
            return Callback<S, const K&, const R&>(handler);
        else
            return Callback<S, const K&, bool, const R&>(handler);
    }
    template <class H>
    static auto ResultHandlerOf(const H& handler) {
        if constexpr (Takes<H, const K&, const R&>)
            return Callback<const K&, const R&>(handler);
        else
            return Callback<const K&, bool, const R&>(handler);
    }
    template <class V>
    static auto ValidatorOf(const V& validator) {
        if constexpr (IsObject<V>)
            return ValidateOf(validator);
        else if constexpr (Takes<V, const K&>)
            return Delegate<bool(const K&)>(validator);
        else if constexpr (Takes<V, S, const K&>)
            return Delegate<bool(S, const K&)>(validator);
        else if constexpr (Takes<V, const K&, Result&>)
            return Delegate<bool(const K&, Result&)>(validator);
        else
            return Delegate<bool(S, const K&, Result&)>(validator);
    }

    /// What happened to an event, as a handler hears of it.
    struct Outcome {
        S State;
        const K& Event;
        bool Success;
        const Result& Found;
    };

    // Call a handler that waits for `success`, if it can be given all that it takes.

    static void Call(const Callback<const K&>& handler, bool success, const Outcome& outcome) {
        if (outcome.Success == success)
            handler(outcome.Event);
    }
    static void Call(const Callback<S, const K&>& handler, bool success, const Outcome& outcome) {
        if (outcome.Success == success)
            handler(outcome.State, outcome.Event);
    }
    static void Call(const Callback<const K&, const R&>& handler, bool success, const Outcome& outcome) {
        if (outcome.Success == success && outcome.Found)
            handler(outcome.Event, *outcome.Found);
    }
    static void Call(const Callback<S, const K&, const R&>& handler, bool success, const Outcome& outcome) {
        if (outcome.Success == success && outcome.Found)
            handler(outcome.State, outcome.Event, *outcome.Found);
    }
    static void Call(const Callback<const K&, bool, const R&>& handler, bool, const Outcome& outcome) {
        if (outcome.Found)
            handler(outcome.Event, outcome.Success, *outcome.Found);
    }
    static void Call(const Callback<S, const K&, bool, const R&>& handler, bool, const Outcome& outcome) {
        if (outcome.Found)
            handler(outcome.State, outcome.Event, outcome.Success, *outcome.Found);
    }

    static bool Ask(const Delegate<bool(const K&)>& validator, S, const K& ev, Result&) { return validator(ev); }
    static bool Ask(const Delegate<bool(S, const K&)>& validator, S state, const K& ev, Result&) {
        return validator(state, ev);
    }
    static bool Ask(const Delegate<bool(const K&, Result&)>& validator, S, const K& ev, Result& result) {
        return validator(ev, result);
    }
    static bool Ask(const Delegate<bool(S, const K&, Result&)>& validator, S state, const K& ev, Result& result) {
        return validator(state, ev, result);
    }

private:
    template <class Function, auto Method, class Object>
    static Function Bound(Object* object) {
        return object ? Function(Bind<Method>(object)) : Function();
    }

    // `Base` is the event or one of its bases. Who takes events both with and without the state gets it.

    template <class Base>
    static auto HandleOf(IEventHandler<Base>* object, long) {
        return Bound<Callback<const K&>, &IEventHandler<Base>::Handle>(object);
    }
    template <class Base>
    static auto HandleOf(IStateEventHandler<S, Base>* object, int) {
        return Bound<Callback<S, const K&>, &IStateEventHandler<S, Base>::Handle>(object);
    }
    template <class Base>
    static auto HandleOf(IResultEventHandler<Base, R>* object, int) {
        return Bound<Callback<const K&, const R&>, &IResultEventHandler<Base, R>::Handle>(object);
    }
    template <class Base>
    static auto HandleOf(IStateResultEventHandler<S, Base, R>* object, int) {
        return Bound<Callback<S, const K&, const R&>, &IStateResultEventHandler<S, Base, R>::Handle>(object);
    }
    template <class Base>
    static auto HandleOf(IValidatedEventHandler<Base, R>* object, int) {
        return Bound<Callback<const K&, bool, const R&>, &IValidatedEventHandler<Base, R>::Handle>(object);
    }
    template <class Base>
    static auto HandleOf(IStateValidatedEventHandler<S, Base, R>* object, int) {
        return Bound<Callback<S, const K&, bool, const R&>, &IStateValidatedEventHandler<S, Base, R>::Handle>(object);
    }
    template <class Base>
    static auto ValidateOf(IEventValidator<Base>* object) {
        return Bound<Delegate<bool(const K&)>, &IEventValidator<Base>::Validate>(object);
    }
    template <class Base>
    static auto ValidateOf(IEventValidator<Base, R>* object) {
        return Bound<Delegate<bool(const K&, Result&)>, &IEventValidator<Base, R>::Validate>(object);
    }
    template <class Base>
    static auto ValidateOf(IStateEventValidator<S, Base>* object) {
        return Bound<Delegate<bool(S, const K&)>, &IStateEventValidator<S, Base>::Validate>(object);
    }
    template <class Base>
    static auto ValidateOf(IStateEventValidator<S, Base, R>* object) {
        return Bound<Delegate<bool(S, const K&, Result&)>, &IStateEventValidator<S, Base, R>::Validate>(object);
    }
};

} // namespace Brindle::Lifecycle
