// The prize of a past tournament comes once, and for the better score, whichever of the player's devices is opened
// first or wins the login.

#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/social/inbox/InboxManager.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/OnlineTest.h"

namespace Lexmoor {
namespace {

// Plays one account on several devices against a test server. ChangeDevice decides whose local
// document the next Launch starts from, and Save brings it to the server. A device that has won
// levels without network has the document that is further on, which is how the tests choose who
// wins the login.
class PrizeOfTwoDevicesTest : public Tests::OnlineTest {
protected:
    PrizeOfTwoDevicesTest() {
        SetDate("2027-01-06T12:00");
        GivePlayerAtLevel(50);
        GivePlayer(R"({"resources": {"gold": 200, "event_points": 9000}})"); // the points are the last tournament's
        GiveConfig(R"({"store_v11": {"offers_config": []}})");
        // Comes last, so that the server starts with the player given above. The 200 gold are the
        // base for later sums.
        SaveGivenPlayer();
    }

    // Empty while no tournament is known or running, so it has to be checked before it is used.
    static std::shared_ptr<const TournamentEventModel> Running() {
        return Service<EventsModel>().RunningEvent<TournamentEventModel>();
    }
    void LaunchInTournament() {
        Launch();
        // The tournament may become known some time after the launch. On a day without one, tests
        // call Launch instead.
        PlayUntil([] { return Running() != nullptr; });
    }
    void Save() {
        Service<ServerSync::ICommandQueue>().SetAutoSyncEnabled(true); // an open lesson holds each save back
        Sync();
        PlayFor(3);
    }
    // Launches, enters the running tournament, reports the score and saves. The ranking has to
    // show exactly these points before it goes on, so that the save contains them.
    void Score(std::int64_t points) {
        LaunchInTournament();
        // The result isn't needed. The call is there so that the player has a record of this
        // tournament before a score arrives.
        Service<PlayerEventsModel>().GetPlayerEventModel(*Running());
        auto& tournaments = Service<TournamentService>();
        tournaments.UpdateScore(Running()->EventId, points).Forget();
        PlayUntil([&] { return tournaments.Ranking().PlayerPoints() == points; });
        Save();
    }
    /// The account is on two devices, and its prize has not been fetched.
    void ScoreOnTwoDevices() {
        // The score comes before the sharing, so the second device starts out with it as well.
        Score(4'000);
        ShareWithDevice("second");
    }
    /// The second device's document has more levels from now on.
    void PlayOnSecondWithoutNetwork() {
        ChangeDevice("second");
        PlayOnWithoutNetwork();
        ChangeDevice("first");
    }
    /// The server has the score, but not the second device's document.
    void ScoreOnSecondUnsaved() {
        ChangeDevice("second");
        // Packets fail, which keeps the document from being saved, while the score still gets
        // through. The faults are lifted only after Quit, or the document could be sent after all.
        server.SetFaults(R"([{"method": "Packet", "error": {"unavailableError": {}}}])");
        Score(4'000);
        Quit();
        server.SetFaults("[]");
        ChangeDevice("first");
    }
    void PlayOnWithoutNetwork() {
        // The level is won offline and the game is closed before any sync, so the server doesn't
        // know of it until the next launch.
        Launch(Network::Offline);
        WinLevels(1);
        Quit();
    }

    // The inbox may hold other letters, so the type and the title are both checked. The order is
    // that of the inbox.
    static std::vector<std::shared_ptr<const RewardInboxMessage>> Prizes() {
        std::vector<std::shared_ptr<const RewardInboxMessage>> prizes;
        for (const auto& message : Service<InboxManager>().Messages())
            if (auto letter = std::dynamic_pointer_cast<const RewardInboxMessage>(message);
                letter && letter->TitleTid == "inbox_past_tournament_title")
                prizes.push_back(letter);
        return prizes;
    }
    /// What the letter brought.
    std::int64_t Claim() {
        // Takes the first letter only, so two prizes need two calls. It gives the difference in
        // gold: from 200 to 500 is 300. If no letter comes, it is 0.
        PlayUntil([] { return !Prizes().empty(); });
        if (Prizes().empty())
            return 0;
        const std::int64_t before = Owned("gold");
        Service<InboxManager>().ClaimReward(Prizes().front()->MessageId);
        Save();
        return Owned("gold") - before;
    }
    /// What the ranking screen gives.
    std::int64_t OpenRanking() {
        // The screen pays by being opened, without a tap, so the gold before and after is all
        // there is to compare. Without a prize it is 0.
        const std::int64_t before = Owned("gold");
        PushAlone(EventsRankingController::kTemplate);
        Settle();
        PlayFor(1);
        UI::Screens().PopAll();
        Save();
        return Owned("gold") - before;
    }
};

TEST_F(PrizeOfTwoDevicesTest, AClaimedPrizeOutlivesTheOtherDevice) {
    ScoreOnTwoDevices();
    SetDate("2027-01-13T12:00");
    LaunchInTournament();
    PlayUntil([] { return !Prizes().empty(); });
    // Both devices save while the letter is still unclaimed, so each has a document in which the
    // prize is open.
    Save();
    ChangeDevice("second");
    Launch(); // sees the letter, too
    PlayUntil([] { return !Prizes().empty(); });
    Save();

    ChangeDevice("first");
    Launch();
    const std::int64_t prize = Claim();
    ASSERT_GT(prize, 0);
    ChangeDevice("second");
    // Now the second device is further on, and its document still has the letter. It wins the
    // login, and must not bring the prize back.
    PlayOnWithoutNetwork();
    Launch();
    PlayFor(20);
    EXPECT_TRUE(Prizes().empty());
    // At least this much, as the level that was won may have brought gold of its own.
    EXPECT_GE(Owned("gold"), 200 + prize);
}

TEST_F(PrizeOfTwoDevicesTest, ADeviceThatNeverJoinedGoesOnWithTheScore) {
    // The Monday before the tournament starts. Both devices begin without a record of it.
    SetDate("2027-01-04T12:00");
    Launch();
    ShareWithDevice("second");
    PlayOnSecondWithoutNetwork();
    SetDate("2027-01-07T12:00");
    Score(4'000);
    ChangeDevice("second");
    Launch();
    // The second device's document wins but knows nothing of the tournament. It has to take over
    // the score, and not keep the 9,000 points of the one before.
    EXPECT_EQ(Owned("event_points"), 4'000);
    Save();

    SetDate("2027-01-13T12:00");
    Score(1); // in the next tournament, which the first device doesn't know yet
    ChangeDevice("first");
    Launch();
    // The ranking is that of the new tournament, with 1 point, while the letter still pays for the
    // 4,000 of the last one.
    EXPECT_EQ(Service<TournamentService>().Ranking().PlayerPoints(), 1);
    EXPECT_EQ(Claim(), 300);
}

TEST_F(PrizeOfTwoDevicesTest, TheBetterScoreCounts) {
    Score(1);
    ShareWithDevice("second");
    // The second device is further on but has the lower score, 1 against 4,000. Taking the whole
    // document of the winner would lose the prize.
    PlayOnSecondWithoutNetwork();
    Score(4'000);

    SetDate("2027-01-13T12:00");
    ChangeDevice("second");
    Launch();
    EXPECT_EQ(Claim(), 300);
}

TEST_F(PrizeOfTwoDevicesTest, TwoTournamentsHaveTwoPrizes) {
    ScoreOnTwoDevices();
    PlayOnSecondWithoutNetwork();
    SetDate("2027-01-13T12:00");
    // The first device scores in the second tournament, which the other one hasn't seen. Its own
    // document knows the first only.
    Score(4'000);
    Quit();
    server.Value("DELETE FROM inbox"); // the second device is to write both letters

    SetDate("2027-01-20T12:00");
    ChangeDevice("second");
    Launch();
    PlayUntil([] { return Prizes().size() == 2; });
    // Claim takes one letter at a time, and each has to pay the full 300.
    EXPECT_EQ(Claim(), 300);
    EXPECT_EQ(Claim(), 300);
}

TEST_F(PrizeOfTwoDevicesTest, TheRankingScreenPaysForAllDevices) {
    ScoreOnTwoDevices();
    ShareWithDevice("third");
    // The second device is now further on than the server's document, and the third is not. So the
    // loop below has one of each kind.
    PlayOnSecondWithoutNetwork();
    SetDate("2027-01-11T12:00"); // the Monday after
    Launch();
    EXPECT_EQ(OpenRanking(), 300);

    for (const char* device : {"second", "third"}) { // wins the login, and loses it
        SCOPED_TRACE(device);
        ChangeDevice(device);
        Launch();
        // 200 at the start and 300 from the first device's ranking. 800 would mean a second
        // payment, 200 a lost one.
        EXPECT_EQ(Owned("gold"), 500);
        EXPECT_EQ(OpenRanking(), 0);
    }
    // With the next tournament running, a letter for the last one would be due. The ranking screen
    // has paid already, so none may come.
    SetDate("2027-01-13T12:00");
    LaunchInTournament();
    PlayFor(20);
    EXPECT_TRUE(Prizes().empty());
}

TEST_F(PrizeOfTwoDevicesTest, ADeviceWithoutAPrizeTakesNoneFromTheOther) {
    Score(1);
    ShareWithDevice("second");
    ScoreOnSecondUnsaved();
    SetDate("2027-01-11T12:00"); // the Monday after
    Launch();
    // 1 point wins nothing. Opening the screen must not mark the prize as paid for the whole
    // account, as the second device's score has yet to be counted.
    EXPECT_EQ(OpenRanking(), 0);
    // Puts the first device's document ahead of the second one's, so it is the one without a prize
    // that wins.
    WinLevels(1);
    Save();

    ChangeDevice("second");
    Launch();
    EXPECT_EQ(Claim(), 300);
}

TEST_F(PrizeOfTwoDevicesTest, APrizeOutlivesTheNextTournamentOfTheOtherDevice) {
    Launch();
    ShareWithDevice("second");
    ScoreOnSecondUnsaved();
    SetDate("2027-01-13T12:00");
    // The first device enters the next tournament, so the saved ranking no longer has the old
    // score, and the level puts its document ahead.
    Score(1);
    WinLevels(1);
    Save();

    ChangeDevice("second");
    Launch();
    EXPECT_EQ(Service<TournamentService>().Ranking().PlayerPoints(), 1);
    EXPECT_EQ(Claim(), 300);
}

TEST_F(PrizeOfTwoDevicesTest, PointsThatTheServerHasNotHeardOfCount) {
    Score(1);
    ShareWithDevice("second");
    Launch();
    // Stands for points collected in a level, which GiveLevelPoints then hands to the tournament.
    // Packets fail from before that call until after Quit, so they stay on this device.
    LXResourcesUtils::SetResource(Player(), ResourceType::CURRENT_LEVEL_EVENT_POINTS, 4'000);
    server.SetFaults(R"([{"method": "Packet", "error": {"unavailableError": {}}}])");
    Service<TournamentService>().GiveLevelPoints(nullptr);
    Quit();
    server.SetFaults("[]");

    ChangeDevice("second");
    Launch();
    // The second device saves a document that is further on and has 1 point. The first one has to
    // keep its own points when it meets that document.
    WinLevels(1);
    Save();
    ChangeDevice("first");
    Launch();
    PlayUntil([] { return Service<TournamentService>().Ranking().PlayerPoints() >= 4'000; });
}

TEST_F(PrizeOfTwoDevicesTest, TheRankingScreenPaysNothingThatALetterBrought) {
    ScoreOnTwoDevices();
    SetDate("2027-01-13T12:00");
    LaunchInTournament();
    PlayUntil([] { return !Prizes().empty(); });
    Save();
    // Still during the week in which the letter was written. The second device's document goes
    // ahead without knowing of that letter.
    PlayOnSecondWithoutNetwork();
    SetDate("2027-01-18T12:00"); // no tournament runs
    ChangeDevice("second");
    Launch();
    PlayUntil([] { return !Prizes().empty(); });
    EventsScreenManager::OpenEventsScreen();
    // The card offers the prize on this device as well, so the letter and the ranking screen are
    // two ways to the same 300.
    Play("wait TournamentEventCard/open");
    EXPECT_EQ(Claim(), 300);
    Play("frames 5");
    EXPECT_FALSE(IsShown("TournamentEventCard/open")) << "the card knows it, too";
    // The letter was claimed first, so the ranking has nothing left to give.
    EXPECT_EQ(OpenRanking(), 0);
}

TEST_F(PrizeOfTwoDevicesTest, PointsFromBeforeTheFirstRankingCount) {
    SetDate("2027-01-04T12:00");
    Launch();
    ShareWithDevice("second");
    SetDate("2027-01-06T12:00");
    LaunchInTournament();
    // The server goes away after the tournament is known but before there is a ranking with
    // points. The score can therefore exist in the first device's document only.
    server.Kill();
    Service<PlayerEventsModel>().GetPlayerEventModel(*Running());
    LXResourcesUtils::SetResource(Player(), ResourceType::CURRENT_LEVEL_EVENT_POINTS, 4'000);
    WinLevels(1);
    Quit();
    server.Start();

    ChangeDevice("second");
    LaunchInTournament();
    // Two levels against the first device's one, so the second one's document, which lacks the
    // points, is further on.
    WinLevels(2);
    Save();
    ChangeDevice("first");
    Launch();
    PlayUntil([] { return Service<TournamentService>().Ranking().PlayerPoints() >= 4'000; });
}

TEST_F(PrizeOfTwoDevicesTest, TwoDevicesWriteOneLetter) {
    ScoreOnTwoDevices();
    PlayOnSecondWithoutNetwork(); // before the tournament ends
    SetDate("2027-01-13T12:00");
    LaunchInTournament();
    PlayUntil([] { return !Prizes().empty(); });
    Save();
    ChangeDevice("second");
    LaunchInTournament();
    PlayFor(20);
    // The letter of the first device is on the server already. The second one has to find it and
    // not write another.
    EXPECT_EQ(Prizes().size(), 1);

    Claim();
    ChangeDevice("first");
    Launch();
    PlayFor(20);
    EXPECT_TRUE(Prizes().empty());
}

} // namespace
} // namespace Lexmoor
