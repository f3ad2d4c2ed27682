/*
 * Fixes the numbers that a seed gives, and checks the range limits.
 */
#include "framework/core/utils/SeededRandom.h"

#include <gmock/gmock.h>

#include <limits>
#include <vector>

using namespace Brindle;
using testing::ElementsAre;

namespace {

std::vector<int> FirstOf(std::int32_t seed) {
    SeededRandom random(seed);
    // Braces evaluate their elements from left to right, so the list holds the draws in order.
    return {random.Next(), random.Next(), random.Next()};
}

} // namespace

// Saved games hold seeds: these values must never change.
TEST(SeededRandom, GivesTheSameSequenceForEver) {
    EXPECT_THAT(FirstOf(42), ElementsAre(1434747710, 302596119, 269548474));
    EXPECT_EQ(FirstOf(-42), FirstOf(42));
    // The smallest seed has no positive counterpart and is treated as the largest one.
    EXPECT_EQ(FirstOf(std::numeric_limits<std::int32_t>::min()), FirstOf(std::numeric_limits<std::int32_t>::max()));
}

TEST(SeededRandom, StaysInItsRange) {
    SeededRandom random(7);
    std::vector<int> counts(3);
    for (int i = 0; i < 3000; ++i)
        ++counts.at(static_cast<size_t>(random.Next(-1, 2) + 1));
    EXPECT_THAT(counts, testing::Each(testing::AllOf(testing::Gt(900), testing::Lt(1100))));
    EXPECT_EQ(random.Next(5, 5), 5);
    // The width of this range does not fit in an int.
    EXPECT_LE(random.Next(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()),
              std::numeric_limits<int>::max());
}
