/*
 * Runs queued actions, either one by one or side by side, starting each when Update reaches it and
 * dropping it once finished. An action can also wait in two queues through a companion, and begins
 * when the last of them gets to it.
 */
#include "game/board/preview/ActionManager.h"

namespace Lexmoor {
namespace {

class FunctionAction : public PooledAction {
public:
    FunctionAction(Callback<> start, Delegate<bool()> isFinished)
        : _start(std::move(start)), _isFinished(std::move(isFinished)) {}

    // Having been started isn't enough: an action still waiting for its companion hasn't begun,
    // and so mustn't count as finished.
    bool IsFinished() const override { return _hasBegun && (!_isFinished || _isFinished()); }

private:
    void StartImplementation() override {
        _hasBegun = true;
        _start();
    }

    Callback<> _start;
    Delegate<bool()> _isFinished;
    bool _hasBegun = false;
};

} // namespace

class PooledAction::AdditionalStarter : public PooledAction {
public:
    explicit AdditionalStarter(std::shared_ptr<PooledAction> parent) : _parent(std::move(parent)) {}

    bool IsFinished() const override { return _parent->IsFinished(); }

private:
    void StartImplementation() override { _parent->CountStart(); }

    std::shared_ptr<PooledAction> _parent;
};

void PooledAction::Start() {
    _isStarted = true;
    CountStart();
}

std::shared_ptr<PooledAction> PooledAction::GetAdditionalStarter() {
    // One companion raises the count from 1 to 2; the first queue's start leaves 1, the second's
    // 0, and the action begins. Companions must therefore be taken before that.
    ++_pendingStarts;
    return std::make_shared<AdditionalStarter>(shared_from_this());
}

void PooledAction::CountStart() {
    if (--_pendingStarts == 0)
        StartImplementation();
}

std::shared_ptr<PooledAction> MakeAction(Callback<> start, Delegate<bool()> isFinished) {
    return std::make_shared<FunctionAction>(std::move(start), std::move(isFinished));
}

void ActionManager::Update() {
    for (size_t i = 0; i < _actions.size();) {
        // The copied pointer keeps the action alive even if its start adds to the queue.
        const auto action = _actions[i];
        if (!action->IsStarted())
            action->Start();
        if (action->IsFinished())
            _actions.erase(_actions.begin() + static_cast<std::ptrdiff_t>(i));
        else if (_behaviour == UpdateBehaviour::Pooled)
            return;
        else
            ++i;
    }
}

} // namespace Lexmoor
