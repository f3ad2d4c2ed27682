#pragma once

#include "framework/runtime/scheduler/PriorityQueue.h"

namespace Brindle::Scheduler {

/// A queue of callbacks that others add to through its handler, which can neither read nor run them. One whose object
/// is gone is forgotten when the next is added.
template <class TPriority, class TValue>
class HandledPriorityQueue : public PriorityQueue<TPriority, TValue> {
public:
    class Handler {
    public:
        explicit Handler(HandledPriorityQueue& queue) : _queue(queue) {}
        Handler(const Handler&) = delete;

        void Add(TValue value) { Add(TPriority(), std::move(value)); }
        void Add(TPriority priority, TValue value) {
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
