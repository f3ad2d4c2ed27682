#include "framework/runtime/scheduler/UpdateRoutineRunner.h"

namespace Brindle::Scheduler {

/// A started routine and, behind it, those it waits for.
class UpdateRoutineRunner::Node : public RoutineHandle::State {
public:
    explicit Node(Routine routine) { _chain.push_back(std::make_shared<Routine>(std::move(routine))); }

    bool IsOver() const override { return _isStopped || _chain.empty(); }
    void Stop() override { _isStopped = true; }

    /// One step of the innermost routine; when it ends, the one that waits for it goes on at once.
    void Advance() {
        while (!IsOver()) {
            const auto routine = _chain.back();
            if (routine->Advance()) {
                WaitFor(*routine->Current());
                return;
            }
            _chain.pop_back();
        }
    }

private:
    void WaitFor(const Wait& wait) {
        if (wait.GetKind() == Wait::Kind::Routine)
            _chain.push_back(wait.Nested());
        else if (wait.GetKind() != Wait::Kind::NextFrame)
            throw InvalidYieldStatementException("[UpdateRoutineRunner] Cannot process this yield command: " +
                                                 EnumName(wait.GetKind()));
    }

    std::vector<std::shared_ptr<Routine>> _chain;
    bool _isStopped = false;
};

RoutineHandle UpdateRoutineRunner::StartRoutine(Routine routine) {
    if (!routine)
        return {};
    _routines.push_back(std::make_shared<Node>(std::move(routine)));
    return RoutineHandle(_routines.back());
}

void UpdateRoutineRunner::Update() {
    std::erase_if(_routines, [](const auto& routine) { return routine->IsOver(); });
    for (size_t i = _routines.size(); i-- > 0;) {
        const auto routine = _routines[i]; // a step may start others, which moves the list
        routine->Advance();
    }
}

} // namespace Brindle::Scheduler
