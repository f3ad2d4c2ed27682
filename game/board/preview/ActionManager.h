#pragma once

// A queue of things to show, advanced once a frame.

#include "game/Forward.h"

#include "engine/base/Event.h"

#include <deque>
#include <memory>

namespace Lexmoor {

class PooledAction : public std::enable_shared_from_this<PooledAction> {
public:
    virtual ~PooledAction() = default;

    void Start();
    bool IsStarted() const { return _isStarted; }
    virtual bool IsFinished() const = 0;
    /// A companion for a second queue: the action begins when both queues have come to it.
    std::shared_ptr<PooledAction> GetAdditionalStarter();

protected:
    virtual void StartImplementation() = 0;

private:
    class AdditionalStarter;

    void CountStart();

    int _pendingStarts = 1;
    bool _isStarted = false;
};

/// An action made of two functions; without the second it is finished as soon as it has started.
std::shared_ptr<PooledAction> MakeAction(Callback<> start, Delegate<bool()> isFinished = {});

class ActionManager {
public:
    /// One after another, or all together.
    enum class UpdateBehaviour { Pooled, Concurrent };

    explicit ActionManager(UpdateBehaviour behaviour) : _behaviour(behaviour) {}

    void Add(std::shared_ptr<PooledAction> action) { _actions.push_back(std::move(action)); }
    /// What finishes as it starts doesn't hold up the next one.
    void Update();

private:
    UpdateBehaviour _behaviour;
    std::deque<std::shared_ptr<PooledAction>> _actions;
};

} // namespace Lexmoor
