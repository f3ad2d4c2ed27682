/*
 * Samples ease functions and animation curves at chosen moments and compares them with numbers
 * worked out beforehand. One test sweeps the whole Ease enum for its end values and for jumps,
 * another checks single points, and the last evaluates curves built from keys.
 */
#include "engine/animation/Easing.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

TEST(EaseTest, EveryEaseRunsFromEndToEnd) {
    for (const auto& entry : EnumEntries<Ease>()) {
        // Flash is back at 0 when progress reaches 1, where the others arrive at 1.
        const bool returns = entry.value == Ease::Flash;
        EXPECT_EQ(EaseAt(entry.value, 0), 0) << entry.name;
        EXPECT_EQ(EaseAt(entry.value, 1), returns ? 0 : 1) << entry.name;
        for (float t = 0; t < 1; t += 0.01f) // no jumps on the way
            EXPECT_NEAR(EaseAt(entry.value, t), EaseAt(entry.value, t + 0.01f), 0.17f) << entry.name << " at " << t;
    }
}

TEST(EaseTest, KnownPoints) {
    struct Case {
        Ease ease;
        float progress;
        float value;
    };
    for (const Case& test : {
             Case{Ease::OutQuad, 0.5f, 0.75f},
             Case{Ease::InOutQuad, 0.25f, 0.125f},
             Case{Ease::InCubic, 0.5f, 0.125f},
             Case{Ease::InOutQuint, 0.75f, 0.984375f},
             Case{Ease::InSine, 1 / 3.0f, 0.1339746f},
             Case{Ease::OutCirc, 0.5f, 0.8660254f},
             Case{Ease::OutExpo, 0.5f, 0.96875f},
             Case{Ease::InElastic, 0.5f, -0.015625f},
             Case{Ease::InOutElastic, 0.5f, 0.5f},
             Case{Ease::InBack, 0.5f, -0.0876975f},
             Case{Ease::OutBack, 0.5f, 1.0876975f},
             Case{Ease::InOutBack, 0.25f, -0.0996818f},
             Case{Ease::OutBounce, 0.5f, 0.765625f},
             Case{Ease::InOutBounce, 0.25f, 0.1171875f},
             Case{Ease::Flash, 0.25f, 0.5f},
         })
        EXPECT_NEAR(EaseAt(test.ease, test.progress), test.value, 1e-6) << EnumName(test.ease);
    // The back formula with overshoot 5 gives 1 + 0.25 * (6 * -0.5 + 5) = 1.5.
    EXPECT_FLOAT_EQ(EaseOutBack(0.5f, 5), 1.5f);
    // An odd count ends on the target, an even one back at the start.
    EXPECT_FLOAT_EQ(EaseFlash(1, 3), 1);
    EXPECT_FLOAT_EQ(EaseFlash(1, 4), 0);
}

TEST(AnimationCurveTest, RunsThroughItsKeysWithTheirSlopes) {
    // The keys are out of order on purpose of the check: the curve must still run from time 0 to 2
    // and hold its end values outside.
    const AnimationCurve hill({{2, 0, 0, 0}, {0, 1, 0, 0}, {1, 3, 0, 0}});
    EXPECT_EQ(hill.Duration(), 2);
    EXPECT_EQ(hill.At(-1), 1);
    EXPECT_EQ(hill.At(0.5f), 2);
    EXPECT_EQ(hill.At(1), 3);
    EXPECT_EQ(hill.At(5), 0);
    // Slope 4 is that of the straight line between the keys, so 1.5 gives 2 + 0.5 * 4 = 4.
    const AnimationCurve ramp({{1, 2, 4, 4}, {3, 10, 4, 4}});
    EXPECT_FLOAT_EQ(ramp.At(1.5f), 4);
    EXPECT_FLOAT_EQ(Easing(AnimationCurve::Straight()).At(0.3f), 0.3f);
    EXPECT_EQ(AnimationCurve().At(1), 0);
    EXPECT_EQ(AnimationCurve().Duration(), 0);
}

} // namespace
