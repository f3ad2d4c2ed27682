#pragma once

// An event whose handlers run in priority order, higher first:
//
//     PriorityAction<> _gameWasLoaded;
//     _gameWasLoaded.QueueHandler().Add(10, Bind<&Store::OnGameWasLoaded>(this));
//     _gameWasLoaded.Run();

#include "framework/runtime/scheduler/HandledPriorityQueue.h"

#include "engine/base/Event.h"
#include "engine/base/Exception.h"

namespace Brindle::Scheduler {

template <class TPriority = int, class... TArgs>
class PriorityAction : public HandledPriorityQueue<TPriority, Callback<TArgs...>> {
public:
    /// Calls every handler, also after one failed; then raises what was caught as one `AggregateException`.
    void Run(TArgs... args) const {
        ErrorCollector errors;
        for (const auto& action : *this)
            errors.Try([&] { action(args...); });
        errors.RaiseAll();
    }
};

} // namespace Brindle::Scheduler
