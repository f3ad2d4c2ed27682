#pragma once

// Objects that an event processor can call, by what they want to know: the state, the event, whether the validators
// have agreed, and what they found out.

#include "framework/Forward.h"

#include <optional>

namespace Brindle::Lifecycle {

template <class T>
class IEventHandler {
public:
    virtual ~IEventHandler() = default;
    virtual void Handle(const T& ev) = 0;
};

template <class S, class T>
class IStateEventHandler {
public:
    virtual ~IStateEventHandler() = default;
    virtual void Handle(S state, const T& ev) = 0;
};

template <class T, class R>
class IResultEventHandler {
public:
    virtual ~IResultEventHandler() = default;
    virtual void Handle(const T& ev, const R& result) = 0;
};

template <class S, class T, class R>
class IStateResultEventHandler {
public:
    virtual ~IStateResultEventHandler() = default;
    virtual void Handle(S state, const T& ev, const R& result) = 0;
};

template <class T, class R>
class IValidatedEventHandler {
public:
    virtual ~IValidatedEventHandler() = default;
    virtual void Handle(const T& ev, bool success, const R& result) = 0;
};

template <class S, class T, class R>
class IStateValidatedEventHandler {
public:
    virtual ~IStateValidatedEventHandler() = default;
    virtual void Handle(S state, const T& ev, bool success, const R& result) = 0;
};

/// `IEventValidator<T>` only answers, `IEventValidator<T, R>` also leaves a result.
template <class T, class... R>
class IEventValidator {
public:
    virtual ~IEventValidator() = default;
    virtual bool Validate(const T& ev, std::optional<R>&... result) = 0;
};

template <class S, class T, class... R>
class IStateEventValidator {
public:
    virtual ~IStateEventValidator() = default;
    virtual bool Validate(S state, const T& ev, std::optional<R>&... result) = 0;
};

} // namespace Brindle::Lifecycle
