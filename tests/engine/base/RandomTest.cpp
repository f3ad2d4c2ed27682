#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <vector>

using namespace Engine;

TEST(Random, DrawsTheSameOnEveryMachineForever) {
    // Saved games hold seeds only: other numbers would give players other boards.
    Random random(42);
    std::vector<int> drawn;
    for (int i = 0; i < 8; ++i)
        drawn.push_back(random.Range(-10, 100));
    EXPECT_EQ(drawn, (std::vector{73, 22, 65, 37, 84, 22, 55, 66}));
    const auto state = random.GetState();
    const float value = random.Value();
    EXPECT_FLOAT_EQ(value, 0.042418245f);
    random.Seed(7);
    random.SetState(state);
    EXPECT_EQ(random.Value(), value);
}
