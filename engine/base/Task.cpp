/*
 * Timers and cancellation for tasks, all resting on the main thread's delayed calls. A
 * cancellation source and its tokens share one state: cancelling sets its flag, then raises its
 * event once. A source made from a parent token hooks its own cancel into the parent's event.
 */
#include "engine/base/Task.h"

namespace Engine {

Task<> Delay(double seconds) {
    TaskCompletion<> completion;
    // The copy in the lambda keeps the producer alive; without it the task would be abandoned on
    // return.
    MainThread::PostAfter(seconds, [completion] { completion.TrySetResult(); });
    return completion.GetTask();
}

struct CancellationToken::State {
    bool isCancelled = false;
    Event<> cancelled;
};

bool CancellationToken::IsCancelled() const { return _state && _state->isCancelled; }

void CancellationToken::ThrowIfCancelled() const {
    if (IsCancelled())
        throw TaskCancelledException("The operation was canceled.");
}

Subscription CancellationToken::Register(std::function<void()> callback) const {
    if (IsCancelled())
        callback();
    if (!_state || IsCancelled())
        return {};
    return _state->cancelled.Subscribe(std::move(callback));
}

CancellationSource::CancellationSource() : _state(std::make_shared<CancellationToken::State>()) {}

CancellationSource::CancellationSource(const CancellationToken& parent) : CancellationSource() {
    // The weak pointer lets this source's state die before its parent. An already cancelled parent
    // cancels it right here.
    _parent = parent.Register([state = std::weak_ptr(_state)] {
        if (auto alive = state.lock())
            CancellationSource(alive).Cancel();
    });
}

bool CancellationSource::IsCancelled() const { return _state->isCancelled; }

void CancellationSource::Cancel() const {
    // The flag is set before the callbacks run, so a callback that cancels again returns here.
    if (std::exchange(_state->isCancelled, true))
        return;
    // Keeps the state alive should a callback drop the last source.
    const auto state = _state;
    state->cancelled.Raise();
    state->cancelled.Clear();
}

void CancellationSource::CancelAfter(double seconds) const {
    MainThread::PostAfter(seconds, [state = std::weak_ptr(_state)] {
        if (auto alive = state.lock())
            CancellationSource(alive).Cancel();
    });
}

} // namespace Engine
