#include "engine/assets/Background.h"

#include <gtest/gtest.h>

namespace Tests {
namespace {

using namespace Engine;

/// Else a frame would have it or not as chance will.
TEST(BackgroundTest, AResultIsThereInTheNextFrameHoweverQuicklyItWasMade) {
    const Task<int> result = Background::Files().Run([] { return 7; });
    Background::Finish();
    EXPECT_FALSE(result.IsOver());
    MainThread::RunPosted();
    EXPECT_EQ(result.Result(), 7);
}

} // namespace
} // namespace Tests
