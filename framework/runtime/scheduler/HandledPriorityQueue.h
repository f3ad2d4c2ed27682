#pragma once

#include "framework/runtime/scheduler/PriorityQueue.h"

#include "engine/base/Event.h"

namespace Brindle::Scheduler {

template <class T>
concept AnyDelegate = requires(const T& value) { []<class F>(const Delegate<F>&) {}(value); };

/// A queue that others add to through its handler, which can neither read nor run what is in it. A callback whose
/// object is gone is forgotten when the next is added.
template <class TPriority, class TValue>
class HandledPriorityQueue : public PriorityQueue<TPriority, TValue> {
public:
    class Handler {
    public:
        explicit Handler(HandledPriorityQueue& queue) : _queue(queue) {}
        Handler(const Handler&) = delete;

        void Add(TValue value) { Add(TPriority(), std::move(value)); }
        void Add(TPriority priority, TValue value) {
            if constexpr (AnyDelegate<TValue>)
                _queue.RemoveIf([](const TValue& old) { return !old; });
            _queue.Add(std::move(priority), std::move(value));
        }
        void Remove(const TValue& value) { _queue.Remove(value); }

    private:
        HandledPriorityQueue& _queue;
    };

    HandledPriorityQueue() = default;
    HandledPriorityQueue(const HandledPriorityQueue&) = delete;

    Handler& QueueHandler() { return _handler; }

private:
    Handler _handler{*this};
};

} // namespace Brindle::Scheduler
