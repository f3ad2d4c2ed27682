/*
 * Exercises UpdateScheduler pass by pass: who is updated, with which delta, and what happens when
 * registrations change or handlers throw in the middle of a pass. Pass moves the manual clock and
 * hands the same seconds to Update as scaled and as unscaled time, so all time modes advance
 * together; the test of the modes calls Update itself to tell them apart. Recorder counts its
 * updates and can run code within them, and DeltaRecorder keeps the deltas it was given.
 */
#include "framework/runtime/scheduler/ScheduledAction.h"
#include "framework/runtime/scheduler/UpdateScheduler.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

using namespace Brindle;
using namespace Brindle::Scheduler;

namespace {

struct Recorder : IUpdateable {
    int count = 0;
    // Does nothing by default, since calling an empty std::function would throw.
    std::function<void()> onUpdate = [] {};
    void Update() override {
        ++count;
        onUpdate();
    }
};

template <class T>
struct DeltaRecorder : IDeltaUpdateable<T> {
    std::vector<T> deltas;
    void Update(T delta) override { deltas.push_back(delta); }
};

class UpdateSchedulerTest : public testing::Test {
protected:
    void Pass(float seconds = 0.1f, int times = 1) {
        for (int i = 0; i < times; ++i) {
            clock.Advance(static_cast<double>(seconds));
            updates.Update(seconds, seconds);
        }
    }

    ManualClock clock;
    UpdateScheduler updates;
    // The same object seen through its interface: tests register through this one and run the
    // passes on the class.
    IUpdateScheduler& scheduler = updates;
};

} // namespace

TEST_F(UpdateSchedulerTest, WhatIsAddedDuringAPassStartsWithTheNext) {
    Recorder first, second;
    scheduler.Add(&first);
    first.onUpdate = [&] {
        scheduler.Add(&second);
        EXPECT_TRUE(scheduler.Contains(&second));
    };
    Pass();
    EXPECT_EQ(second.count, 0);
    // Here the first adds the second again before its turn, which neither delays it nor updates it
    // twice.
    Pass();
    EXPECT_EQ(second.count, 1);
}

TEST_F(UpdateSchedulerTest, ARemovedObjectMayBeDestroyedDuringThePass) {
    Recorder first;
    auto second = std::make_unique<Recorder>();
    scheduler.Add(std::vector<Scheduler::IUpdateable*>{&first, second.get()});
    first.onUpdate = [&] {
        // The second is still due in this very pass. Once removed it must not be touched again,
        // because it is destroyed right after.
        scheduler.Remove(second.get());
        EXPECT_FALSE(scheduler.Contains(second.get()));
        second.reset();
        first.onUpdate = [] {};
    };
    Pass(0.1f, 2);
    EXPECT_EQ(first.count, 2);
}

TEST_F(UpdateSchedulerTest, ABaseMayRemoveItselfInItsDestructor) {
    // ScheduledAction is not the first base, and when its destructor runs the object is no longer
    // a Bonus. The scheduler must still recognize the registration, or the next pass would call a
    // dead object.
    struct Bonus : Object, ScheduledAction {
        using ScheduledAction::ScheduledAction;
    };
    int calls = 0;
    {
        Bonus bonus(&scheduler, [&] { ++calls; });
        bonus.Start();
        Pass();
    }
    Pass();
    EXPECT_EQ(calls, 1);
}

TEST_F(UpdateSchedulerTest, AnIntervalReportsItselfAndCatchesUpOncePerPass) {
    DeltaRecorder<float> updateable;
    scheduler.Add(&updateable, 1.0f);
    Pass(0.4f, 2);
    EXPECT_EQ(updateable.deltas.size(), 0u);
    Pass(0.4f, 3); // at 1.2 and at exactly 2.0 seconds
    EXPECT_EQ(updateable.deltas, (std::vector{1.0f, 1.0f}));

    // At 5.0 seconds three calls are due, for 3, 4 and 5. Each pass makes one, so this pass and
    // the next two catch up, and the remaining three find nothing due: 2 + 3 = 5.
    Pass(3.0f);
    Pass(0.1f, 5);
    EXPECT_EQ(updateable.deltas.size(), 5u);
}

TEST_F(UpdateSchedulerTest, AddingAgainReplacesTheRegistrationWhateverItsForm) {
    struct Both : IUpdateable, IDeltaUpdateable<> {
        int plain = 0;
        int timed = 0;
        void Update() override { ++plain; }
        void Update(float) override { ++timed; }
    } both;
    // The two interfaces are different pointers into one object, yet they share a single
    // registration.
    scheduler.Add(static_cast<IUpdateable*>(&both), 1.0f);
    Pass(0.9f);
    scheduler.Add(static_cast<IDeltaUpdateable<>*>(&both), 1.0f);
    // The 0.9 seconds gathered before the second Add are forgotten; with the next 0.2 the new
    // timer reaches 1.1 and fires once.
    Pass(0.9f);
    EXPECT_EQ(both.timed, 0) << "The new timer starts at zero";
    Pass(0.2f);
    EXPECT_EQ(both.timed, 1);
    EXPECT_EQ(both.plain, 0);

    // Removing through the other interface ends the same registration.
    scheduler.Remove(static_cast<IUpdateable*>(&both));
    Pass(2);
    EXPECT_EQ(both.timed, 1);
}

TEST_F(UpdateSchedulerTest, EachModeMeasuresItsOwnTime) {
    DeltaRecorder<float> scaled, unscaled, real;
    DeltaRecorder<int> ticks, millis, realMillis;
    scheduler.Add(&scaled, UpdateableTimeMode::GameTimeScaled);
    scheduler.Add(&unscaled);
    scheduler.Add(&real, UpdateableTimeMode::RealTime);
    scheduler.Add(&ticks, UpdateableTimeIntMode::Ticks);
    scheduler.Add(&millis);
    scheduler.Add(&realMillis, UpdateableTimeIntMode::RealTime);

    // The first pass only reads the clock, so the real-time modes report 0. In milliseconds 16.6
    // is rounded to 17, and 0.4 in the next pass to 0.
    updates.Update(0.5f, 0.0166f);
    // Only the modes that read the clock see these 2 seconds: as 2.0, as 20'000'000 ticks and as
    // 2000 milliseconds.
    clock.PassOutsideFrames(2);
    updates.Update(0.5f, 0.0004f);
    // Real time follows the clock backwards as well, so its deltas may be negative.
    clock.SetUtcTicks(clock.UtcTicks() - 36'000'000'000); // the player sets the clock back by an hour
    updates.Update(0.5f, 0);

    EXPECT_EQ(scaled.deltas, (std::vector{0.5f, 0.5f, 0.5f}));
    EXPECT_EQ(unscaled.deltas, (std::vector{0.0166f, 0.0004f, 0.0f}));
    EXPECT_EQ(real.deltas, (std::vector{0.0f, 2.0f, -3600.0f}));
    EXPECT_EQ(ticks.deltas[1], 20'000'000);
    EXPECT_EQ(millis.deltas, (std::vector{17, 0, 0}));
    EXPECT_EQ(realMillis.deltas, (std::vector{0, 2000, -3'600'000}));
}

TEST_F(UpdateSchedulerTest, ErrorsAreRaisedTogetherAfterAllWereUpdated) {
    Recorder first, second, third, late;
    first.onUpdate = [] { throw InvalidOperationException("one"); };
    second.onUpdate = [&] { scheduler.Add(&late); };
    third.onUpdate = [] { throw InvalidOperationException("two"); };
    for (Recorder* updateable : {&first, &second, &third})
        scheduler.Add(updateable);
    try {
        Pass();
        FAIL();
    } catch (const AggregateException& e) {
        ASSERT_EQ(e.Errors().size(), 2u);
        EXPECT_EQ(MessageOf(e.Errors()[1]), "two");
    }
    EXPECT_EQ(second.count, 1);
    // The failing pass has kept the addition made during it: "late" gets its first update now,
    // though errors are raised again.
    EXPECT_THROW(Pass(), AggregateException);
    EXPECT_EQ(late.count, 1);
}

TEST_F(UpdateSchedulerTest, RefusesAnUnknownMode) {
    DeltaRecorder<int> updateable;
    // The refusal comes before anything is registered.
    EXPECT_THROW(scheduler.Add(&updateable, static_cast<UpdateableTimeIntMode>(7)), InvalidOperationException);
    EXPECT_FALSE(scheduler.Contains(&updateable));
}
