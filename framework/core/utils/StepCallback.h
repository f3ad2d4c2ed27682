#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"

#include <functional>
#include <memory>
#include <utility>

namespace Brindle::Utils {

/// Calls back on the last of `count` steps, with the arguments of that step.
template <class... Args>
class StepCallback {
public:
    using Callback = std::function<void(Args...)>;

    StepCallback(int count, Callback callback) : Count(count), _callback(std::move(callback)) {}

    void DoStep(Args... args) {
        if (--Count == 0 && _callback)
            _callback(std::forward<Args>(args)...);
    }

    int Count;

private:
    Callback _callback;
};

/// Waits for several things that each end with a callback:
///
///     StepCallbackBuilder<> steps([this] { OnAllLoaded(); });
///     _store->Load(steps.Add());
///     _friends->Load(steps.Add());
///     steps.Ready();                      // from here on the last one to end calls back
template <class... Args>
class StepCallbackBuilder {
public:
    using Callback = std::function<void(Args...)>;

    explicit StepCallbackBuilder(Callback callback)
        : _steps(std::make_shared<StepCallback<Args...>>(1, std::move(callback))) {} // `Ready` is a step, too

    /// One more step; it is done when the returned action is called.
    Callback Add() {
        if (_isReady)
            throw InvalidOperationException("Add called after Ready");
        ++_steps->Count;
        return [steps = _steps](Args... args) { steps->DoStep(std::forward<Args>(args)...); };
    }

    void Ready(Args... args) {
        _isReady = true;
        _steps->DoStep(std::forward<Args>(args)...);
    }

private:
    std::shared_ptr<StepCallback<Args...>> _steps;
    bool _isReady = false;
};

} // namespace Brindle::Utils
