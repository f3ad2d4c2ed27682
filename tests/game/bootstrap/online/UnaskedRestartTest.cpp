// An offline session ends with a restart. None comes between the player and a level.

#include "game/events/model/EventsModel.h"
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

/// The window stays open from one Wednesday to the next. Only a login announces that week's tournament.
TEST_F(UnaskedRestartTest, ANewDayAfterALongRestBeginsWithALogin) {
    const auto tournament = [] {
        const auto event = Service<EventsModel>().RunningEvent<TournamentEventModel>(false);
        return event ? event->EventId : "";
    };
    SetDate("2027-03-03T10:00");
    GivePlayerAtLevel(8);
    SaveGivenPlayer();
    Launch();
    PlayUntil([&] { return !tournament().empty(); });
    const std::string first = tournament();
    SetDate("2027-03-10T10:00");
    PlayUntil([&] { return !tournament().empty() && tournament() != first; });
}

/// A laptop was closed over night with the game on the map. In the morning somebody opens the lid.
class MorningTest : public UnaskedRestartTest {
protected:
    void SetUp() override {
        SetDate("2027-03-03T22:00");
        GivePlayerAtLevel(8);
        SaveGivenPlayer();
        Launch();
        PlayFor(5);
    }
    void WakeUp() { SetDate("2027-03-04T08:00"); }
};

TEST_F(MorningTest, WhoeverHasGoneOnWithAnotherDeviceKeepsTheSessionThere) {
    server.Value("UPDATE sessions SET id = 4711");
    WakeUp();
    PlayUntilShowing("game_errors.session_lost_message");
    PlayFor(70);
    EXPECT_EQ(server.Value("SELECT id FROM sessions"), "4711");
}

TEST_F(MorningTest, TheRestartWaitsForTheNetwork) {
    server.Kill();
    WakeUp();
    PlayFor(8);
    server.Start();
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_TRUE(IsOnline());
}

TEST_F(UnaskedRestartTest, ANightInTheBackgroundIsOneRestart) {
    SetDate("2027-03-03T22:00");
    GivePlayerAtLevel(8);
    SaveGivenPlayer();
    Launch();
    Play("background 40000");
    PlayUntil([this] { return Loads() == 2; });
    PlayFor(90);
    EXPECT_EQ(Loads(), 2);
}

TEST_F(UnaskedRestartTest, ALongRestEndsAnOfflineSessionAtTheNextTouch) {
    GivePlayerAtLevel(8);
    SaveGivenPlayer();
    server.SetFaults(R"([{"method": "Login", "times": 1, "error": {"unavailableError": {}}}])");
    SetDate("2027-03-03T10:00");
    Open();
    Play("wait PlayerNode");
    EXPECT_FALSE(IsOnline());
    SetDate("2027-03-04T10:00");
    PlayFor(5);
    EXPECT_FALSE(IsOnline());
    Play("tap SagaMapPage/play\nwait loading\nwait PlayerNode");
    EXPECT_TRUE(IsOnline());
}

/// The game was started without its server.
class LateServerTest : public UnaskedRestartTest {
protected:
    void SetUp() override {
        GivePlayerAtLevel(8);
        SaveGivenPlayer();
        Launch(); // a first session must be online
        Quit();
    }
    void OpenWithoutServer() {
        server.Kill();
        Open();
        Play("wait PlayerNode");
    }
};

TEST_F(LateServerTest, AServerThatComesLateIsUsedAfterTwoMinutes) {
    OpenWithoutServer();
    PlayFor(20);
    server.Start();
    PlayFor(60);
    EXPECT_FALSE(IsOnline());
    PlayUntil(&IsOnline);
}

TEST_F(LateServerTest, SoIsOneThatMissedOnlyTheLogin) {
    server.SetFaults(R"([{"method": "Login", "times": 1, "drop": true}])"); // the first ping finds it there
    Open();
    Play("wait PlayerNode");
    EXPECT_FALSE(IsOnline());
    PlayUntil(&IsOnline);
}

TEST_F(LateServerTest, WhoeverHasGoneOnWithAnotherDeviceKeepsTheSessionThere) {
    SetDate("2027-03-03T10:00");
    OpenWithoutServer();
    SetDate("2027-03-03T10:10"); // nobody is there
    server.Start();
    server.Value("UPDATE sessions SET id = 4711");
    PlayFor(20);
    EXPECT_EQ(server.Value("SELECT id FROM sessions"), "4711");
    Play("tap SagaMapPage/play\nwait loading\nwait PlayerNode");
    EXPECT_TRUE(IsOnline());
}

} // namespace
} // namespace Lexmoor
