#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"

#include <functional>
#include <memory>
#include <utility>

namespace Brindle::Utils {

/// Waits for several things that each end with a callback:
///
///     StepCallbackBuilder<> steps([this] { OnAllLoaded(); });
///     _store->Load(steps.Add());
///     _friends->Load(steps.Add());
///     steps.Ready();                      // from here on the last one to end calls back
///
/// With arguments, those of the last step reach the callback.
template <class... Args>
class StepCallbackBuilder {
public:
    using Callback = std::function<void(Args...)>;

    explicit StepCallbackBuilder(Callback callback) : _steps(std::make_shared<Steps>(Steps{std::move(callback)})) {}

    /// One more step; it is done when the returned action is called.
    Callback Add() {
        if (_isReady)
            throw InvalidOperationException("Add called after Ready");
        ++_steps->count;
        return [steps = _steps](Args... args) { steps->DoStep(std::forward<Args>(args)...); };
    }

    void Ready(Args... args) {
        _isReady = true;
        _steps->DoStep(std::forward<Args>(args)...);
    }

private:
    struct Steps {
        Callback callback;
        int count = 1; // `Ready` is a step, too

        void DoStep(Args... args) {
            if (--count == 0 && callback)
                callback(std::forward<Args>(args)...);
        }
    };

    std::shared_ptr<Steps> _steps;
    bool _isReady = false;
};

} // namespace Brindle::Utils
