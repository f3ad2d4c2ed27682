// An offline session ends with a restart. None comes between the player and a level.

#include "tests/game/OnlineTest.h"

namespace Lexmoor {
namespace {

class UnaskedRestartTest : public Tests::OnlineTest {};

/// The window is minimised for a second.
TEST_F(UnaskedRestartTest, AGlanceAtTheDesktopInterruptsNoLevel) {
    GivePlayerAtLevel(27);
    SaveGivenPlayer();
    server.SetFaults(R"([{"method": "Login", "times": 1, "error": {"unavailableError": {}}}])");
    Open();
    Play("wait PlayerNode");
    PlayFor(125);
    Play("tap SagaMapPage/play\nwait wheel\nframes 120\nbackground 1\nframes 300");
    EXPECT_TRUE(IsShown("wheel"));
    Play("key Escape\nwait loading\nwait PlayerNode");
    EXPECT_TRUE(IsOnline());
}

} // namespace
} // namespace Lexmoor
