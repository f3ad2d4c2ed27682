/*
 * Follows a state machine through its changes by logging the calls its states receive. Phase
 * writes each call into one shared string, and Calls returns that string and empties it, so an
 * expectation sees what happened since the last look. A test that leaves text there has to clear
 * it at its end, or the next one would find it. ChangeToState unloads the old state and loads the
 * new one at once, while exit and enter wait for an Update after the delay has passed. Further
 * tests use states that throw, redirect or end the machine from within their own calls.
 */
#include "framework/runtime/scheduler/StateMachine.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

#include <string>

using namespace Brindle;
using namespace Brindle::Utils;

namespace {

std::string calls;

class Phase : public IState, public Scheduler::IDeltaUpdateable<> {
public:
    explicit Phase(std::string name) : _name(std::move(name)) {}
    void OnStateLoad() override { Say("load"); }
    void OnStateUnload() override { Say("unload"); }
    void OnStateEnter() override { Say("enter"); }
    void OnStateExit() override { Say("exit"); }
    void Update(float) override { Say("update" + std::to_string(++_updates)); }

private:
    void Say(const std::string& what) { calls += _name + "." + what + " "; }

    std::string _name;
    // Starts from 0 again whenever a state is entered, even the same one twice in a row, because
    // each change works on a fresh object.
    int _updates = 0;
};

std::string Calls() { return std::exchange(calls, {}); }

} // namespace

TEST(StateMachine, AnnouncesAChangeAtOnceAndMakesItLater) {
    StateMachine<char> machine;
    machine.DefineState('a', Phase("a"));
    machine.DefineState('b', Phase("b"));
    machine.StateChanged.Add([](char type) { calls += std::string("changed:") + type + " "; });
    EXPECT_TRUE(machine.ChangeToState('a', 0));
    EXPECT_TRUE(machine.IsInTransition());
    // Loaded but not yet entered: even a delay of 0 needs an Update to complete the change.
    EXPECT_EQ(machine.CurrentState(), nullptr);
    machine.Update(0.1f);
    EXPECT_EQ(Calls(), "a.load a.enter changed:a a.update1 ");
    EXPECT_FALSE(machine.ChangeToState('x', 0));
    machine.ChangeToState('b', 1);
    EXPECT_EQ(Calls(), "a.unload b.load ");
    // The delay is 1. After 0.4 and 0.8 seconds "a" is still updated, though already unloaded; at
    // 1.2 it exits, and "b" is entered and updated within the same call.
    for (int i = 0; i < 3; ++i)
        machine.Update(0.4f);
    EXPECT_EQ(Calls(), "a.update2 a.update3 a.exit b.enter changed:b b.update1 ");
    EXPECT_EQ(machine.LastStateType(), 'a');
    // Changing to the current state is a full change too, with a new object that counts its
    // updates from 1.
    machine.ChangeToState('b', 0);
    machine.Update(0);
    EXPECT_EQ(Calls(), "b.unload b.load b.exit b.enter changed:b b.update1 ");
    machine.Dispose();
    machine.Update(0);
    EXPECT_EQ(Calls(), "b.unload b.exit ");
}

TEST(StateMachine, AClassMayNameItsState) {
    struct Calm : IState {};
    StateMachine<std::type_index> machine;
    machine.DefineState(typeid(Calm), Calm());
    EXPECT_TRUE(machine.ChangeToState(typeid(Calm), 0));
    machine.Update(0);
    // The state must keep its own class when the machine stores it, not be cut down to IState.
    EXPECT_NE(dynamic_cast<Calm*>(machine.CurrentState()), nullptr);
}

TEST(StateMachine, AStateIsGoneBeforeTheNextOneIsEntered) {
    struct Holder : IState {
        explicit Holder(std::weak_ptr<int>& held) : held(held) {}
        void OnStateLoad() override { mine = std::make_shared<int>(); }
        void OnStateEnter() override {
            // The new state is loaded while the old one is still alive, but the old one must be
            // destroyed before this call. The weak pointer is shared by all copies and shows
            // whether the earlier state's object is gone.
            EXPECT_TRUE(held.expired());
            held = mine;
        }
        std::weak_ptr<int>& held;
        std::shared_ptr<int> mine;
    };
    std::weak_ptr<int> held;
    StateMachine<char> machine;
    machine.DefineState('a', Holder(held));
    for (int i = 0; i < 2; ++i) {
        machine.ChangeToState('a', 0);
        machine.Update(0);
        EXPECT_FALSE(held.expired());
    }
}

TEST(StateMachine, AStateFinishesTheCallInWhichItEndsOrRedirectsTheMachine) {
    struct Hasty : IState, Scheduler::IUpdateable {
        explicit Hasty(std::function<void()> act) : act(std::move(act)) {}
        void OnStateLoad() override { Act(); }
        void Update() override { Act(); }
        void Act() {
            act();
            // Runs after the machine has been redirected or disposed from within act, so the
            // machine may not destroy the state until its call returns. The long note has memory
            // of its own, so reading it needs a living object.
            calls += note; // of an object that is still there
        }
        std::function<void()> act;
        std::string note = "a note too long to be kept within the text's own object ";
    };
    StateMachine<char> machine;
    int acts = 0;
    machine.DefineState('a', Phase("a"));
    // The first call redirects to "a", later ones dispose the machine.
    machine.DefineState('h', Hasty([&] { ++acts == 1 ? void(machine.ChangeToState('a', 0)) : machine.Dispose(); }));
    machine.ChangeToState('h', 0); // redirects at once
    machine.Update(0);
    EXPECT_EQ(machine.CurrentStateType(), 'a');
    acts = 2;
    machine.ChangeToState('h', 0);
    machine.Update(0); // ends the machine
    EXPECT_EQ(machine.CurrentState(), nullptr);
    Calls();
}

TEST(StateMachine, AStateThatCantBeLoadedIsNotEntered) {
    struct Torn : IState {
        void OnStateLoad() override { throw InvalidOperationException("torn"); }
    };
    StateMachine<char> machine;
    machine.DefineState('t', Torn());
    EXPECT_THROW(machine.ChangeToState('t', 0), InvalidOperationException);
    // The error passed through to the caller and left no half-made change behind that this Update
    // could complete.
    machine.Update(0);
    EXPECT_EQ(machine.CurrentState(), nullptr);
}

TEST(StateMachine, ATransitionFromTheCurrentStateComesFirst) {
    TransitionStateMachine<std::string, char> machine;
    for (const char type : {'a', 'b', 'c'})
        machine.DefineState(type, Phase({type}));
    machine.DefineTransition("go", 'a');
    machine.DefineTransition('a', "go", 'b');
    machine.DefineTransition("lost", 'x');
    // "stay" has no transition at all, while "lost" leads to a state that was never defined; both
    // are refused.
    EXPECT_FALSE(machine.ChangeToStateWithTransition("stay", 0));
    EXPECT_FALSE(machine.ChangeToStateWithTransition("lost", 0));
    // Without a state the general "go" leads to "a". From "a" its own transition wins and leads to
    // "b". "b" has none, so the general one leads back to "a".
    for (const char expected : {'a', 'b', 'a'}) {
        EXPECT_TRUE(machine.ChangeToStateWithTransition("go", 0));
        machine.Update(0);
        EXPECT_EQ(machine.CurrentStateType(), expected);
    }
    Calls();
}
