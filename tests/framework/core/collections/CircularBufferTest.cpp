/*
 * Checks that a buffer averages its latest samples: with room for two, (100, 100) drops out and
 * the rest give (2, 4). After Reset the mean is zero, and a half-filled buffer divides by the
 * samples it holds.
 */
#include "framework/core/collections/CircularBuffer.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(CircularBuffer, KeepsTheLatestSamples) {
    Brindle::Collections::Vector2CircularBuffer speeds(2);
    for (const Vector2 speed : {Vector2{100, 100}, Vector2{1, 2}, Vector2{3, 6}})
        speeds.Add(speed);
    EXPECT_EQ(speeds.Mean(), (Vector2{2, 4}));
    speeds.Reset();
    EXPECT_EQ(speeds.Mean(), Vector2());
    speeds.Add({5, 0});
    EXPECT_EQ(speeds.Mean(), (Vector2{5, 0}));

    Brindle::Collections::Vector3CircularBuffer places(2);
    places.Add({1, 2, 3});
    places.Add({3, 4, 5});
    EXPECT_EQ(places.Mean(), (Vector3{2, 3, 4}));
}
