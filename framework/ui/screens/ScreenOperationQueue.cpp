/*
 * Runs queued operations one at a time and removes each when it has returned or thrown.
 */
#include "framework/ui/screens/ScreenOperationQueue.h"

#include "framework/core/logging/Log.h"

#include "engine/base/Exception.h"

#include <algorithm>

namespace Brindle::UI {

void ScreenOperationQueue::Drop(const Group& group) {
    // Operations added without a group share the null group, so a null here drops all of those.
    std::erase_if(_operations, [&](const Operation& operation) { return operation.Group == group; });
}

bool ScreenOperationQueue::RunNext() {
    if (_operations.empty())
        return false;
    // A copy, because the operation may clear the queue while it runs.
    const Callback<> run = _operations.front().Run;
    bool isDone = false;
    try {
        run();
        isDone = true;
    } catch (const TaskCancelledException&) { // no longer wanted
    } catch (...) {
        Log::x(std::current_exception());
    }
    const auto finished = std::ranges::find(_operations, run, &Operation::Run); // it may have changed the queue
    if (finished != _operations.end())
        _operations.erase(finished);
    return isDone;
}

} // namespace Brindle::UI
