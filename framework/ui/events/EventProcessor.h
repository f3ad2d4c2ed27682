#pragma once

// Typed events: validators say whether an event may happen, handlers then make it happen or deal with the refusal.
//
//     EventProcessor<> events;
//     events.RegisterValidator<Purchase>(Bind<&Wallet::CanPay>(&wallet));
//     events.RegisterHandler<Purchase>(Bind<&Store::OnPurchase>(&store));
//     events.RegisterFailureHandler<Purchase>(Bind<&Store::OfferCoins>(&store));
//     events.Process(Purchase{"hint", 3});
//
// What is registered or removed while an event is processed counts from the next event on that comes from outside.
// A handler is removed by giving an equal one, and one that its type of event has already is not added again.
//
// Handlers and validators may also be objects (IEventHandler.h), given by their address. A processor is one itself:
//
//     events.RegisterHandler<Purchase>(&_storeEvents);

#include "framework/ui/events/EventAdapters.h"
#include "framework/ui/events/EventTable.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <optional>

namespace Brindle::Lifecycle {

template <class... Types>
class EventProcessor;

/// `S` is a state that is handed through, `T` the base of all events, `R` what validators find out for the handlers.
template <class S, class T, class R>
class EventProcessor<S, T, R> : public IEventHandler<T>, public IStateEventHandler<S, T> {
public:
    using Result = std::optional<R>;

    template <class K>
    using Handler = Callback<S, const K&, bool /*success*/, const Result&>;
    template <class K>
    using Validator = Delegate<bool(S, const K&, Result&)>;

    /// Whether those registered for a base type also get the events derived from it.
    bool DerivedEventSupport = false;

    /// True when there are handlers for the event, whatever the validators said.
    bool Process(S state, const T& ev, Result& result);
    bool Process(S state, const T& ev);
    bool Process(const T& ev) { return Process(S(), ev); }
    bool Process(const T& ev, Result& result) { return Process(S(), ev, result); }

    void Handle(const T& ev) override { Process(ev); }
    void Handle(S state, const T& ev) override { Process(state, ev); }

    // Handlers run when all validators have agreed, failure handlers when one has refused, and functions that take
    // `success` in both cases. Who takes a result only runs when there is one of that type: where R points to
    // something, a handler may ask for a derived class.

    /// For functions of (event), (state, event, result) and (state, event, success, result), and for objects.
    template <class K, class H>
    void RegisterHandler(const H& handler) {
        AddHandler<K>(Adapters<K>::HandlerOf(handler), true);
    }
    template <class K, class H>
    void RegisterFailureHandler(const H& handler) {
        AddHandler<K>(Adapters<K>::HandlerOf(handler), false);
    }
    template <class K>
    void RegisterStateHandler(Callback<S, const K&> handler) {
        AddHandler<K>(std::move(handler), true);
    }
    template <class K>
    void RegisterFailureStateHandler(Callback<S, const K&> handler) {
        AddHandler<K>(std::move(handler), false);
    }
    /// For functions of (event, result) and (event, success, result).
    template <class K, class H>
    void RegisterResultHandler(const H& handler) {
        AddHandler<K>(Adapters<K>::ResultHandlerOf(handler), true);
    }
    template <class K, class H>
    void RegisterFailureResultHandler(const H& handler) {
        AddHandler<K>(Adapters<K>::ResultHandlerOf(handler), false);
    }

    // Each returns whether the handler was there.

    template <class K, class H>
    bool UnregisterHandler(const H& handler) {
        return DoUnregisterHandler<K>(Adapters<K>::HandlerOf(handler));
    }
    template <class K>
    bool UnregisterStateHandler(const Callback<S, const K&>& handler) {
        return DoUnregisterHandler<K>(handler);
    }
    template <class K, class H>
    bool UnregisterResultHandler(const H& handler) {
        return DoUnregisterHandler<K>(Adapters<K>::ResultHandlerOf(handler));
    }

    /// For functions of (event) and (state, event), either with a result to fill behind them, and for objects.
    template <class K, class V>
    void RegisterValidator(const V& validator) {
        AddValidator<K>(Adapters<K>::ValidatorOf(validator));
    }
    template <class K, class V>
    bool UnregisterValidator(const V& validator) {
        return DoUnregisterValidator<K>(Adapters<K>::ValidatorOf(validator));
    }

    // Whole types of events.

    template <class K>
    void UnregisterHandlers() {
        _handlers.template RemoveAll<K>();
    }
    template <class K>
    void UnregisterValidators() {
        _validators.template RemoveAll<K>();
    }
    template <class K>
    void Unregister() {
        UnregisterHandlers<K>();
        UnregisterValidators<K>();
    }
    void Dispose();

    // What the above stands on: functions that get everything, under any key.

    template <class K>
    void DoRegisterHandler(RegistrationKey key, Handler<K> handler);
    template <class K>
    bool DoUnregisterHandler(const RegistrationKey& key) {
        return _handlers.template Remove<K>(key);
    }
    template <class K>
    void DoRegisterValidator(RegistrationKey key, Validator<K> validator);
    template <class K>
    bool DoUnregisterValidator(const RegistrationKey& key) {
        return _validators.template Remove<K>(key);
    }

private:
    using Handlers = EventTable<T, Handler<T>>;
    using Validators = EventTable<T, Validator<T>>;

    template <class K>
    using Adapters = EventAdapters<S, K, R>;

    template <class K, class... Args>
    void AddHandler(Callback<Args...> handler, bool outcome);
    template <class K, class... Args>
    void AddValidator(Delegate<bool(Args...)> validator);

    bool Validate(S state, const T& ev, Result& result) const;
    bool RunHandlers(S state, const T& ev, bool success, const Result& result) const;
    template <class Set>
    bool IsFor(const Set& set, const T& ev) const {
        return DerivedEventSupport ? set.IsInstance(ev) : set.Type == typeid(ev);
    }

    Handlers _handlers;
    Validators _validators;
    // As they were when the outermost call began.
    Handlers _iterHandlers;
    Validators _iterValidators;
    int _depth = 0;
};

/// Without state and result.
template <class T>
class EventProcessor<T> : public EventProcessor<Nothing, T, Nothing> {};

/// For any events that derive from `Object`.
template <>
class EventProcessor<> : public EventProcessor<Object> {};

template <class S>
using StateEventProcessor = EventProcessor<S, Object, Nothing>;

// ---------------------------------------------------------------------------------------------------------------------

template <class S, class T, class R>
bool EventProcessor<S, T, R>::Process(S state, const T& ev, Result& result) {
    if (_depth == 0) {
        _iterHandlers = _handlers;
        _iterValidators = _validators;
    }
    struct Depth {
        int& Value;
        explicit Depth(int& depth) : Value(depth) { ++Value; }
        ~Depth() { --Value; }
    } const depth(_depth);
    const bool success = Validate(state, ev, result);
    return RunHandlers(state, ev, success, result);
}

template <class S, class T, class R>
bool EventProcessor<S, T, R>::Process(S state, const T& ev) {
    Result result;
    return Process(state, ev, result);
}

template <class S, class T, class R>
bool EventProcessor<S, T, R>::Validate(S state, const T& ev, Result& result) const {
    result.reset();
    // Events of exact types are validated by what is registered now.
    for (const auto validators = DerivedEventSupport ? _iterValidators : _validators; const auto& set : validators) {
        if (!IsFor(set, ev))
            continue;
        for (const auto& entry : set.Entries) {
            result.reset();
            if (!entry.Call(state, ev, result))
                return false;
        }
    }
    return true;
}

template <class S, class T, class R>
bool EventProcessor<S, T, R>::RunHandlers(S state, const T& ev, bool success, const Result& result) const {
    bool isHandled = false;
    for (const auto handlers = _iterHandlers; const auto& set : handlers) {
        if (!IsFor(set, ev))
            continue;
        for (const auto& entry : set.Entries) {
            entry.Call(state, ev, success, result);
            isHandled = true;
        }
    }
    return isHandled;
}

template <class S, class T, class R>
void EventProcessor<S, T, R>::Dispose() {
    _handlers.Clear();
    _validators.Clear();
    _iterHandlers.Clear();
    _iterValidators.Clear();
}

template <class S, class T, class R>
template <class K, class... Args>
void EventProcessor<S, T, R>::AddHandler(Callback<Args...> handler, bool outcome) {
    if (handler)
        DoRegisterHandler<K>(handler, [=](S state, const K& ev, bool success, const Result& result) {
            Adapters<K>::Call(handler, outcome, {state, ev, success, result});
        });
}

template <class S, class T, class R>
template <class K, class... Args>
void EventProcessor<S, T, R>::AddValidator(Delegate<bool(Args...)> validator) {
    if (validator)
        DoRegisterValidator<K>(validator, [=](S state, const K& ev, Result& result) {
            return Adapters<K>::Ask(validator, state, ev, result);
        });
}

template <class S, class T, class R>
template <class K>
void EventProcessor<S, T, R>::DoRegisterHandler(RegistrationKey key, Handler<K> handler) {
    if (!handler)
        return;
    _handlers.template Add<K>(std::move(key),
                              [handler = std::move(handler)](S state, const T& ev, bool success, const Result& result) {
                                  handler(state, *As<const K>(&ev), success, result);
                              });
}

template <class S, class T, class R>
template <class K>
void EventProcessor<S, T, R>::DoRegisterValidator(RegistrationKey key, Validator<K> validator) {
    if (!validator)
        return;
    _validators.template Add<K>(std::move(key),
                                [validator = std::move(validator)](S state, const T& ev, Result& result) {
                                    return validator(state, *As<const K>(&ev), result);
                                });
}

} // namespace Brindle::Lifecycle
