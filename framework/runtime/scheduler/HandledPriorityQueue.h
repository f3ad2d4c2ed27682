#pragma once

#include "framework/runtime/scheduler/PriorityQueue.h"

namespace Brindle::Scheduler {

/// A queue that others add to through its handler, which can neither read nor run the values.
template <class TPriority, class TValue>
class HandledPriorityQueue : public PriorityQueue<TPriority, TValue> {
public:
    class Handler {
    public:
        explicit Handler(HandledPriorityQueue& queue) : _queue(queue) {}
        Handler(const Handler&) = delete;

        void Add(TValue value) { _queue.Add(std::move(value)); }
        void Add(TPriority priority, TValue value) { _queue.Add(std::move(priority), std::move(value)); }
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
