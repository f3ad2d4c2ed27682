/*
 * Checks which handlers an event calls when it is raised. Handlers are compared by value, so an
 * equal one made anew is enough to remove the first; those of destroyed engine objects and ended
 * subscriptions drop out by themselves. A raise keeps to the handlers present at its start, so a
 * handler may change the list while it runs.
 */
#include "engine/base/Event.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Counter : Object {
    int count = 0;
    void Add(int amount) { count += amount; }
};

} // namespace

TEST(Event, RemovesAHandlerMadeAnew) {
    Counter first, second;
    Event<int> event;
    event.Add(Bind<&Counter::Add>(&first));
    event.Add(Bind<&Counter::Add>(&second));
    event.Remove(Bind<&Counter::Add>(&first));
    event.Raise(3);
    EXPECT_EQ(first.count, 0);
    EXPECT_EQ(second.count, 3);
}

TEST(Event, CallsNobodyWhoIsGone) {
    // A local class can't use its function's ordinary locals, so the counter is static, and it is
    // set to zero by hand because it outlives a repeated run.
    static int calls;
    struct Listener : EngineObject {
        void Hear() { ++calls; }
    };
    calls = 0;
    Event<> event;
    auto listener = std::make_unique<Listener>();
    event.Add(Bind<&Listener::Hear>(listener.get()));
    event.Raise();
    listener = nullptr;
    event.Raise();
    EXPECT_EQ(calls, 1);
    event.Add([] { ++calls; });
    EXPECT_EQ(event.Count(), 1u) << "the list does not grow with the dead";
}

TEST(Event, LambdasEqualOnlyTheirCopies) {
    int calls = 0;
    const Callback<> handler([&] { ++calls; });
    const Callback<> twin([&] { ++calls; });
    Event<> event;
    event.Add(handler);
    event.Remove(twin);
    event.Raise();
    event.Remove(handler);
    event.Raise();
    EXPECT_EQ(calls, 1);
}

TEST(Event, ARaiseWalksTheHandlersItStartedWith) {
    Event<> event;
    int late = 0;
    Callback<> self([&] {
        // The first raise runs only this handler, which swaps itself for the counting one, so late
        // stays 0 until the second raise.
        event.Remove(self);
        event.Add([&] { ++late; });
    });
    event.Add(self);
    event.Raise();
    EXPECT_EQ(late, 0);
    event.Raise();
    EXPECT_EQ(late, 1);
}

TEST(Event, ASubscriptionEndsWithItsOwnerAndOutlivesTheEvent) {
    int calls = 0;
    auto event = std::make_unique<Event<>>();
    {
        const Subscription subscription = event->Subscribe([&] { ++calls; });
        event->Raise();
    }
    event->Raise();
    EXPECT_EQ(calls, 1);
    // The event is reset before this local goes out of scope, so the subscription ends when its
    // event is already gone.
    const Subscription late = event->Subscribe([&] { ++calls; });
    event.reset();
}
