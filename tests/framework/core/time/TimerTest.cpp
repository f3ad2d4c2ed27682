/*
 * Drives timers by a manual clock through idle, waiting, finished and cancelled, in game time and
 * in real time.
 */
#include "framework/core/time/Timer.h"

#include "engine/base/Clock.h"

#include <gtest/gtest.h>

using namespace Brindle;

TEST(Timer, IsFinishedUnlessItWaits) {
    ManualClock clock;
    Time::Timer timer;
    EXPECT_TRUE(timer.IsFinished());
    timer.Wait(2);
    clock.Advance(0.5);
    EXPECT_TRUE(timer.IsWaiting());
    // Half a second of the two has passed: 0.5 / 2 = 0.25.
    EXPECT_EQ(timer.DeltaNormalized(), 0.25);
    clock.Advance(1.5);
    EXPECT_TRUE(timer.IsFinished());
    timer.Cancel();
    // A cancelled timer is neither finished nor waiting, unlike a new one, which counts as
    // finished.
    EXPECT_FALSE(timer.IsFinished() || timer.IsWaiting());
}

TEST(Timer, CanGoByRealTime) {
    ManualClock clock;
    clock.SetTimeScale(0);
    Time::Timer game, real;
    real.IgnoreTimeScale = true;
    game.Wait(1);
    real.Wait(1);
    clock.Advance(1);
    EXPECT_TRUE(game.IsWaiting());
    EXPECT_TRUE(real.IsFinished());
}
