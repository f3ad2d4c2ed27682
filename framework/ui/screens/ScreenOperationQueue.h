#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

#include <deque>
#include <memory>

namespace Brindle::UI {

/// What the screen manager still has to do, in its order.
class ScreenOperationQueue {
public:
    /// Names operations that make no sense without one another.
    using Group = std::shared_ptr<const void>;

    void Add(Callback<> run, Group group = nullptr) { _operations.push_back({std::move(run), std::move(group)}); }
    void Drop(const Group& group);
    void Clear() { _operations.clear(); }
    size_t Size() const { return _operations.size(); }

    /// Runs the first operation, which is in the queue until it has returned. One that fails is logged.
    /// False when nothing was done.
    bool RunNext();

private:
    struct Operation {
        Callback<> Run;
        ScreenOperationQueue::Group Group;
    };

    std::deque<Operation> _operations;
};

} // namespace Brindle::UI
