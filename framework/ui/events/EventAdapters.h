/*
 * Brings the many forms of handlers and validators down to a few typed callbacks, and later calls
 * each with just the arguments its form takes. HandlerOf, ResultHandlerOf and ValidatorOf choose
 * the form at compile time, both when something is registered and when it is removed.
 * EventProcessor uses what they return as the key and also captures it. While an event is
 * processed, the captured callback's type selects the overload of Call or Ask. Nothing is stored
 * here, and a given argument must adapt to the same form each time, or its registration would not
 * be found again.
 */
#pragma once

#include "framework/ui/events/IEventHandler.h"

#include "engine/base/Event.h"

#include <type_traits>

namespace Brindle::Lifecycle {

/// Whether a function, or one that is bound to its object, can be called with these.
template <class F, class... Args>
inline constexpr bool Takes = std::is_invocable_v<F&, Args...>;
// A bound method is judged by the method's own signature, with the object pointer as its first
// argument, not by the wrapper around it.
template <auto Method, class T, class... Args>
inline constexpr bool Takes<BoundMethod<Method, T>, Args...> = std::is_invocable_v<decltype(Method), T*, Args...>;
template <class F, class... Args>
inline constexpr bool Takes<BoundLambda<F>, Args...> = std::is_invocable_v<F&, Args...>;

/// The forms that handlers and validators of the event `K` may have. Each is found again by an equal function.
template <class S, class K, class R>
class EventAdapters {
    using Result = std::optional<R>;

    // A pointer to a function is not an object: without the pointer it is a function type, not a
    // class.
    template <class Object>
    static constexpr bool IsObject = std::is_pointer_v<Object> && std::is_class_v<std::remove_pointer_t<Object>>;

public:
    // A handler as a function of what it takes. One that names a result derived from R is given as a `Callback`.

    template <class E>
    static Callback<S, const K&, const E&> HandlerOf(const Callback<S, const K&, const E&>& handler) {
        // E is kept as given, so a handler may name a derived pointer type here; Call converts the
        // result through FoundAs.
        return handler;
    }
    template <class E>
    static Callback<S, const K&, bool, const E&> HandlerOf(const Callback<S, const K&, bool, const E&>& handler) {
        return handler;
    }
    template <class H>
    static auto HandlerOf(const H& handler) {
        // Objects are tried first with K itself as the event of their interface, then with
        // whatever base can be deduced. A processor of `Object` events registered for Purchase
        // fails the first test and is bound by the second. Plain functions are then tried from the
        // fewest arguments up, and one that fits no form fails to compile in the last branch.
        if constexpr (requires { HandleOf<K>(handler, 0); })
            return HandleOf<K>(handler, 0);
        else if constexpr (IsObject<H>)
            return HandleOf(handler, 0);
        else if constexpr (Takes<H, const K&>)
            return Callback<const K&>(handler);
        else if constexpr (Takes<H, S, const K&, const R&>)
            return Callback<S, const K&, const R&>(handler);
        else
            return Callback<S, const K&, bool, const R&>(handler);
    }
    template <class E>
    static Callback<const K&, const E&> ResultHandlerOf(const Callback<const K&, const E&>& handler) {
        // Three arguments can mean (state, event, result) or (event, success, result). The second
        // form has these functions of its own, so removal must go through UnregisterResultHandler.
        return handler;
    }
    template <class E>
    static Callback<const K&, bool, const E&> ResultHandlerOf(const Callback<const K&, bool, const E&>& handler) {
        return handler;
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
        // The same order as for handlers: the exact event, a deduced base, then functions by what
        // they take.
        if constexpr (requires { ValidateOf<K>(validator); })
            return ValidateOf<K>(validator);
        else if constexpr (IsObject<V>)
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
        // The processor clears the result before each validator, so this is what the last one
        // asked left behind. Like Event it is a reference, good only during the call.
        const Result& Found;

        /// The result, if it is an E; that may be R or, when R points to something, a pointer to a derived class.
        /// One that points to nothing is none.
        template <class E>
        std::optional<E> FoundAs() const {
            // If R is a shared pointer to a base class and holds a plain base object, a handler
            // that asks for a derived class gets nothing and is skipped.
            if constexpr (!requires { typename R::element_type; })
                return Found;
            else if (E derived = Found ? std::dynamic_pointer_cast<typename E::element_type>(*Found) : nullptr)
                return derived;
            else
                return std::nullopt;
        }
    };

    // Call a handler that waits for `success`, if it can be given all that it takes.

    static void Call(const Callback<const K&>& handler, bool success, const Outcome& outcome) {
        // A handler skipped here still counts as handled in what Process returns, as RunHandlers
        // counts entries and not calls.
        if (outcome.Success == success)
            handler(outcome.Event);
    }
    static void Call(const Callback<S, const K&>& handler, bool success, const Outcome& outcome) {
        if (outcome.Success == success)
            handler(outcome.State, outcome.Event);
    }
    template <class E>
    static void Call(const Callback<const K&, const E&>& handler, bool success, const Outcome& outcome) {
        if (const auto found = outcome.template FoundAs<E>(); found && outcome.Success == success)
            handler(outcome.Event, *found);
    }
    template <class E>
    static void Call(const Callback<S, const K&, const E&>& handler, bool success, const Outcome& outcome) {
        if (const auto found = outcome.template FoundAs<E>(); found && outcome.Success == success)
            handler(outcome.State, outcome.Event, *found);
    }
    template <class E>
    static void Call(const Callback<const K&, bool, const E&>& handler, bool, const Outcome& outcome) {
        // The awaited outcome is ignored, as the handler is told of success itself; only a missing
        // result keeps it from running.
        if (const auto found = outcome.template FoundAs<E>())
            handler(outcome.Event, outcome.Success, *found);
    }
    template <class E>
    static void Call(const Callback<S, const K&, bool, const E&>& handler, bool, const Outcome& outcome) {
        if (const auto found = outcome.template FoundAs<E>())
            handler(outcome.State, outcome.Event, outcome.Success, *found);
    }

    // A validator without a result leaves it empty, so handlers that need one don't run if this
    // was the last one asked.
    static bool Ask(const Delegate<bool(const K&)>& validator, S, const K& ev, Result&) { return validator(ev); }
    static bool Ask(const Delegate<bool(S, const K&)>& validator, S state, const K& ev, Result&) {
        return validator(state, ev);
    }
    template <class E>
    static bool Ask(const Delegate<bool(const K&, std::optional<E>&)>& validator, S, const K& ev, Result& result) {
        return Fill<E>(result, [&](std::optional<E>& found) { return validator(ev, found); });
    }
    template <class E>
    static bool Ask(const Delegate<bool(S, const K&, std::optional<E>&)>& validator, S state, const K& ev,
                    Result& result) {
        return Fill<E>(result, [&](std::optional<E>& found) { return validator(state, ev, found); });
    }

private:
    template <class E, class Validate>
    static bool Fill(Result& result, const Validate& validate) {
        // The validator fills an optional of its own type E, which may be narrower than R. It is
        // moved over before the verdict is returned, so that a refusal can also hand a result to
        // failure handlers.
        std::optional<E> found;
        const bool isValid = validate(found);
        result = std::move(found);
        return isValid;
    }

    template <class Function, auto Method, class Object>
    static Function Bound(Object* object) {
        // A null object gives an empty function, which AddHandler and AddValidator pass over, so
        // registering null does nothing.
        return object ? Function(Bind<Method>(object)) : Function();
    }

    // `Base` is the event, also where the object takes others, or one of its bases. Who takes events both with and
    // without the state gets it.

    template <class Base>
    static auto HandleOf(IEventHandler<Base>* object, long) {
        // The literal 0 in the calls is an int, so this overload with `long` ranks behind the
        // others and is taken only when none of them fits.
        return Bound<Callback<const K&>, &IEventHandler<Base>::Handle>(object);
    }
    template <class Base>
    static auto HandleOf(IStateEventHandler<S, Base>* object, int) {
        return Bound<Callback<S, const K&>, &IStateEventHandler<S, Base>::Handle>(object);
    }
    template <class Base, class E>
    static auto HandleOf(IResultEventHandler<Base, E>* object, int) {
        return Bound<Callback<const K&, const E&>, &IResultEventHandler<Base, E>::Handle>(object);
    }
    template <class Base, class E>
    static auto HandleOf(IStateResultEventHandler<S, Base, E>* object, int) {
        return Bound<Callback<S, const K&, const E&>, &IStateResultEventHandler<S, Base, E>::Handle>(object);
    }
    template <class Base, class E>
    static auto HandleOf(IValidatedEventHandler<Base, E>* object, int) {
        return Bound<Callback<const K&, bool, const E&>, &IValidatedEventHandler<Base, E>::Handle>(object);
    }
    template <class Base, class E>
    static auto HandleOf(IStateValidatedEventHandler<S, Base, E>* object, int) {
        return Bound<Callback<S, const K&, bool, const E&>, &IStateValidatedEventHandler<S, Base, E>::Handle>(object);
    }
    template <class Base>
    static auto ValidateOf(IEventValidator<Base>* object) {
        return Bound<Delegate<bool(const K&)>, &IEventValidator<Base>::Validate>(object);
    }
    template <class Base, class E>
    static auto ValidateOf(IEventValidator<Base, E>* object) {
        // E is deduced from the object's interface, and Ask later uses it to choose the type that
        // Fill hands over.
        return Bound<Delegate<bool(const K&, std::optional<E>&)>, &IEventValidator<Base, E>::Validate>(object);
    }
    template <class Base>
    static auto ValidateOf(IStateEventValidator<S, Base>* object) {
        return Bound<Delegate<bool(S, const K&)>, &IStateEventValidator<S, Base>::Validate>(object);
    }
    template <class Base, class E>
    static auto ValidateOf(IStateEventValidator<S, Base, E>* object) {
        return Bound<Delegate<bool(S, const K&, std::optional<E>&)>, &IStateEventValidator<S, Base, E>::Validate>(
            object);
    }
};

} // namespace Brindle::Lifecycle
