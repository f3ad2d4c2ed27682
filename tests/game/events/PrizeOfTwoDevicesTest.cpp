// The prize of a past tournament comes by letter: once, whichever of the player's devices opens it or wins the login.

#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/tournament/TournamentService.h"
#include "game/social/inbox/InboxManager.h"
#include "tests/game/OnlineTest.h"

namespace Lexmoor {
namespace {

class PrizeOfTwoDevicesTest : public Tests::OnlineTest {
protected:
    PrizeOfTwoDevicesTest() {
        SetDate("2027-01-06T12:00");
        GivePlayerAtLevel(50);
        GivePlayer(R"({"resources": {"gold": 200}})");
        GiveConfig(R"({"store_v11": {"offers_config": []}})");
        SaveGivenPlayer();
    }

    static std::shared_ptr<const TournamentEventModel> Running() {
        return Service<EventsModel>().RunningEvent<TournamentEventModel>();
    }
    void LaunchInTournament() {
        Launch();
        PlayUntil([] { return Running() != nullptr; });
    }
    void Save() {
        Service<ServerSync::ICommandQueue>().SetAutoSyncEnabled(true); // an open lesson holds each save back
        Sync();
        PlayFor(3);
    }
    /// The account is on two devices, and its prize has not been fetched.
    void ScoreOnTwoDevices() {
        LaunchInTournament();
        Service<PlayerEventsModel>().GetPlayerEventModel(*Running());
        auto& tournaments = Service<TournamentService>();
        tournaments.UpdateScore(Running()->EventId, 4'000).Forget();
        PlayUntil([&] { return tournaments.Ranking().PlayerPoints() == 4'000; });
        Save();
        ShareWithDevice("second");
    }
    void PlayOnWithoutNetwork() {
        Launch(Network::Offline);
        WinLevels(1);
        Quit();
    }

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
        PlayUntil([] { return !Prizes().empty(); });
        const std::int64_t before = Owned("gold");
        Service<InboxManager>().ClaimReward(Prizes().front()->MessageId);
        Save();
        return Owned("gold") - before;
    }
};

TEST_F(PrizeOfTwoDevicesTest, AClaimedPrizeOutlivesTheOtherDevice) {
    ScoreOnTwoDevices();
    SetDate("2027-01-13T12:00");
    LaunchInTournament();
    PlayUntil([] { return !Prizes().empty(); });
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
    PlayOnWithoutNetwork();
    Launch();
    PlayFor(20);
    EXPECT_TRUE(Prizes().empty());
    EXPECT_GE(Owned("gold"), 200 + prize);
}

TEST_F(PrizeOfTwoDevicesTest, TwoDevicesWriteOneLetter) {
    ScoreOnTwoDevices();
    ChangeDevice("second");
    PlayOnWithoutNetwork(); // before the tournament ends

    ChangeDevice("first");
    SetDate("2027-01-13T12:00");
    LaunchInTournament();
    PlayUntil([] { return !Prizes().empty(); });
    Save();
    ChangeDevice("second");
    LaunchInTournament();
    PlayFor(20);
    EXPECT_EQ(Prizes().size(), 1);

    Claim();
    ChangeDevice("first");
    Launch();
    PlayFor(20);
    EXPECT_TRUE(Prizes().empty());
}

} // namespace
} // namespace Lexmoor
