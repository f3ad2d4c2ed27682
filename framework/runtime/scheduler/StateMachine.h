#pragma once

// Objects that behave one way at a time:
//
//     StateMachine<Mood> _mood;
//     _mood.DefineState(Mood::Angry, AngryState(this));
//     _mood.ChangeToState(Mood::Angry, 0.5f);         // takes place in the update after half a second
//     _mood.Update(dt);
//
// With `std::type_index` for the key a state may be named by its class: `ChangeToState(typeid(AngryState), 0)`.
//
// Each change works on a fresh copy of the defined state. A state that is an `IDeltaUpdateable<>` or `IUpdateable` is
// updated while it is the current one.

#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <typeindex>
#include <utility>

namespace Brindle::Utils {

class IState {
public:
    virtual ~IState() = default;

    /// The state will be entered.
    virtual void OnStateLoad() {}
    /// The state will be left.
    virtual void OnStateUnload() {}
    virtual void OnStateEnter() {}
    /// The state's last call.
    virtual void OnStateExit() {}
};

template <class StateType>
class StateMachine : public Scheduler::IDeltaUpdateable<> {
public:
    template <std::derived_from<IState> State>
    void DefineState(const StateType& type, State state) {
        _states.insert_or_assign(type, [state = std::move(state)] { return std::make_unique<State>(state); });
    }

    /// False when no such state is defined. A second request before the change replaces the first one.
    bool ChangeToState(const StateType& type, float deltaTime) {
        const auto found = _states.find(type);
        if (found == _states.end())
            return false;
        ChangeToState(type, found->second(), deltaTime);
        return true;
    }

    /// To a state made by the caller; none leaves the machine without one.
    void ChangeToState(const StateType& type, std::shared_ptr<IState> state, float deltaTime) {
        if (const auto current = _currentState)
            current->OnStateUnload();
        _next = Change{type, state, deltaTime};
        try {
            if (state)
                state->OnStateLoad();
        } catch (...) {
            if (_next && _next->State == state) // it may have redirected the machine
                _next.reset();
            throw;
        }
    }

    void Update(float dt) override {
        if (_next && (_next->Delay -= dt) <= 0)
            Switch(*std::exchange(_next, std::nullopt));
        const auto current = _currentState;
        if (auto* timed = As<Scheduler::IDeltaUpdateable<>>(current.get()))
            timed->Update(dt);
        else if (auto* updateable = As<Scheduler::IUpdateable>(current.get()))
            updateable->Update();
    }

    /// Leaves the current state and forgets the next one.
    void Dispose() {
        _next.reset();
        if (const auto state = std::move(_currentState)) {
            state->OnStateUnload();
            state->OnStateExit();
        }
    }

    /// Tells the key of the state that was entered.
    Event<const StateType&> StateChanged;

    IState* CurrentState() const { return _currentState.get(); }
    /// None before the first state.
    const std::optional<StateType>& CurrentStateType() const { return _currentStateType; }
    const std::optional<StateType>& LastStateType() const { return _lastStateType; }
    bool IsInTransition() const { return _next && _next->State; }

private:
    struct Change {
        StateType Type;
        std::shared_ptr<IState> State;
        float Delay;
    };

    void Switch(Change change) {
        auto old = std::exchange(_currentState, std::move(change.State));
        const auto oldType = std::exchange(_currentStateType, change.Type);
        if (old) {
            _lastStateType = oldType;
            old->OnStateExit();
            old.reset(); // lets go of what the next one may need
        }
        if (const auto current = _currentState)
            current->OnStateEnter();
        StateChanged.Raise(change.Type);
    }

    std::map<StateType, std::function<std::unique_ptr<IState>()>> _states;
    std::optional<Change> _next;
    std::shared_ptr<IState> _currentState; // each call holds the state: it may end or redirect the machine
    std::optional<StateType> _currentStateType;
    std::optional<StateType> _lastStateType;
};

/// Changes by named transitions: from one state, or from any.
template <class Transition, class StateType>
class TransitionStateMachine : public StateMachine<StateType> {
public:
    void DefineTransition(const StateType& from, const Transition& trans, const StateType& to) {
        _stateTransitions.insert_or_assign({trans, from}, to);
    }
    void DefineTransition(const Transition& trans, const StateType& to) { _transitions.insert_or_assign(trans, to); }

    /// One from the current state comes first. False when there is none, or its state is not defined.
    bool ChangeToStateWithTransition(const Transition& trans, float deltaTime) {
        if (const auto& current = this->CurrentStateType())
            if (const auto found = _stateTransitions.find({trans, *current}); found != _stateTransitions.end())
                return this->ChangeToState(found->second, deltaTime);
        const auto found = _transitions.find(trans);
        return found != _transitions.end() && this->ChangeToState(found->second, deltaTime);
    }

private:
    std::map<std::pair<Transition, StateType>, StateType> _stateTransitions;
    std::map<Transition, StateType> _transitions;
};

} // namespace Brindle::Utils
