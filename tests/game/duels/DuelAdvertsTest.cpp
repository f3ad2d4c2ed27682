/*
 * Plays whole duels against Ben on the game's screens and checks when an advert is asked for and
 * when the reward popup shows. A fake adverts manager, bound into the game's container, notes
 * whether a video was requested. Each test begins the game, has Ben leave so that the player wins,
 * and then goes on from the end popup by collect or by rematch. The note is not reset within a
 * test, so checks for no advert must precede the duel that brings one.
 */
#include "game/contracts/adverts/Adverts.h"
#include "game/social/friends/FriendsManager.h"
#include "tests/game/duels/PeopleTest.h"

namespace Tests {
namespace {

class Interstitials : public Engine::Object, public IInterstitialAdsManager {
public:
    bool IsAskedFor = false;

    AdPermission CanVideoBePlayed(AdsSource, InterstitialAdSpot, bool) override { return {}; }
    void LoadVideo(AdsSource) override {}
    // The assignment is also the result: the game hears that a video plays, yet the callback is
    // not called.
    bool PlayVideo(AdsSource, InterstitialAdSpot, ScreenCallback) override { return IsAskedFor = true; }
    void OnLevelEnded(AdsSource) override {}
    AdTypeState InterstitialAdState() const override { return AdTypeState::Idle; }
};

/// Adverts come when the lobby has shown what the last match has brought.
class DuelAdvertsTest : public BenTest {
protected:
    DuelAdvertsTest() {
        BindToo([this](auto& container) {
            container.template Bind<IShop>({}, 100).ToInstance(&ClosedShop::Instance());
            container.template Bind<IInterstitialAdsManager>({}, 100).ToInstance(&adverts);
        });
    }
    // The container holds a pointer to adverts, a member that dies before the base fixture does,
    // so the game has to quit here.
    ~DuelAdvertsTest() override { Quit(); }

    // Stops with the end popup open and untouched, so that the caller can choose between collect
    // and rematch. The id must be that of the match now being played.
    void WinAgainstBen(const std::string& match) {
        WaitForBoard();
        ben.Leave(match);
        Play("wait ConfirmationPopup/confirm\ntap ConfirmationPopup/confirm\nwait EndOfMatch/collect");
    }

    Interstitials adverts;
};

TEST_F(DuelAdvertsTest, NoneCoversAChallenge) {
    Begin();
    WinAgainstBen(Meet());
    // The challenge arrives while the end popup is still open, before the player is back in the
    // lobby.
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("wait friendly_match\ntap EndOfMatch/collect\ngone EndOfMatch");
    PlayUntil([] { return Service<BackButtonManager>().CanCloseScreen(); });
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
    PlayFor(3); // the advert would come by now
    EXPECT_FALSE(adverts.IsAskedFor);
}

TEST_F(DuelAdvertsTest, NeitherTheyNorTheChestComeOverARematch) {
    Begin();
    auto& player = Duellist();
    std::string match = Meet();
    const struct {
        bool hasMilestone, isChestFull;
    } lobbies[] = {{true, true}, {true, false}, {false, true}};
    for (const auto& [hasMilestone, isChestFull] : lobbies) {
        SCOPED_TRACE(std::to_string(hasMilestone) + std::to_string(isChestFull));
        // Gives just what MaxTrophies lacks: with 40 reached and a milestone at 100, that is 60.
        if (hasMilestone)
            player.GiveTrophies(player.GetNextMilestone()->Trophies - player.MaxTrophies, nullptr);
        // One victory short, so the win that follows fills the chest.
        player.VictoriesAchievedForChest = isChestFull ? player.VictoriesObjectiveForChest - 1 : 0;
        WinAgainstBen(match);
        ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
        Play("wait friendly_match\ntap EndOfMatch/rematch");
        // Ben has already challenged, so tapping rematch accepts his request instead of sending
        // him a new one.
        EXPECT_TRUE(PlayUntilBenHears().has_friendly_match_accepted_notification());
        match = Started();
        WaitForBoard();
        PlayFor(3);
        EXPECT_FALSE(adverts.IsAskedFor);
        EXPECT_FALSE(IsShown("MultiplayerRewardPopup"));
    }
    // The last rematch is won and collected, and only now may the held back reward show.
    WinAgainstBen(match);
    Play("tap EndOfMatch/collect\nwait MultiplayerRewardPopup/collect");
}

TEST_F(DuelAdvertsTest, OneComesAfterTheChestsGift) {
    Begin();
    Duellist().VictoriesAchievedForChest = Duellist().VictoriesObjectiveForChest - 1;
    WinAgainstBen(Meet());
    Play("tap EndOfMatch/collect\nwait MultiplayerRewardPopup/collect");
    PlayFor(3); // the bar fills
    Play("tap MultiplayerRewardPopup/collect\nframes 20");
    EXPECT_FALSE(adverts.IsAskedFor);
    // The condition itself presses Escape on every try, as the number of screens to leave is not
    // fixed.
    PlayUntil([this] {
        Play("key Escape\nframes 30");
        return adverts.IsAskedFor;
    });
}

TEST_F(DuelAdvertsTest, TheChestComesWhenARematchComesToNothing) {
    Begin();
    Duellist().VictoriesAchievedForChest = Duellist().VictoriesObjectiveForChest - 1;
    WinAgainstBen(Meet());
    Play("tap EndOfMatch/rematch");
    // Ben has sent no challenge here, so the tap on rematch sends him one, and its id is needed to
    // decline it.
    const std::string rematch = PlayUntilBenHears().friendly_match_received_notification().request_id();
    PlayFor(3);
    EXPECT_FALSE(IsShown("MultiplayerRewardPopup"));
    EXPECT_EQ(ben.Reply<Friendly::DeclineMatchRequest>("DeclineFriendlyMatch", rematch), "ok");
    Play("wait FriendlyMatchErrorPopup/confirm\nframes 30\ntap FriendlyMatchErrorPopup/confirm\n"
         "wait MultiplayerRewardPopup/collect");
}

TEST_F(DuelAdvertsTest, OneFollowsADuelFromTheLobbyButNotFromTheListOfFriends) {
    Begin();
    Service<FriendsManager>().AddCustomFriendId("7");
    Play("tap MultiplayerLobby/friends\nwait play\ntap play\nwait FriendlyMatchPopup/confirm");
    const std::string challenge = PlayUntilBenHears().friendly_match_received_notification().request_id();
    EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", challenge), "ok");
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_match_accepted_notification());
    WinAgainstBen(Started());
    // Collect leads back to the list of friends here, so Escape is needed to reach the lobby.
    Play("tap EndOfMatch/collect\nwait MultiplayerFriends/play\nframes 30\nkey Escape\ngone MultiplayerFriends");
    WaitForLobby();
    EXPECT_FALSE(adverts.IsAskedFor);

    WinAgainstBen(Meet());
    LeaveEndPopup();
    EXPECT_TRUE(adverts.IsAskedFor);
}

} // namespace
} // namespace Tests
