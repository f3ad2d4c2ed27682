/*
 * Plays weekly tournaments against a real test server: scoring, ranking, prizes, the card on the
 * events page and the explanation before a level. A test usually joins a running tournament,
 * scores by words on a board or directly through the service, then quits, moves the date and
 * launches again to see what was kept or paid. The dates matter throughout: the first tournament
 * runs on January 6 and ends with January 10, none runs on the 11th, and the next begins on the
 * 12th. Faults set on the server drop, hold or damage its answers, and they stay in force until
 * they are replaced.
 */
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/store/Offers.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/events/tournament/TournamentEventCardController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/social/inbox/InboxManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/ServerClient.h"
#include "tests/support/Warnings.h"

#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

namespace Tests {
namespace {

using namespace Lexmoor;

// The tournament that runs on the fixture's first date. Scores sent for it on a date of another
// week would not belong to the running one.
constexpr const char* kId = "tournament_157";
// Must equal the gold given to the player in the constructor, since the prize checks add to it.
constexpr std::int64_t kGold = 200;

/// Outlives the game.
struct WhatIsTracked {
    // As the first base of the fixture it is built before OnlineTest and destroyed after it, so
    // the game never holds a tracker that is gone.
    FakeAnalytics analytics;
};

/// A week with a tournament, and the next one.
class TournamentTest : protected WhatIsTracked, public OnlineTest {
protected:
    TournamentTest() {
        SetDate("2027-01-06T12:00");
        GivePlayerAtLevel(50);
        GivePlayer(R"({"resources": {"gold": 200}, "social_screen": {"show_tutorial": false}})");
        GiveConfig(R"({"store_v11": {"offers_config": []}})");
        SaveGivenPlayer();
    }

    // Asked for anew on each call, because tests quit and launch the game in between.
    static TournamentService& Tournaments() { return Service<TournamentService>(); }
    // Null while no tournament runs, as on the Monday between two of them.
    static std::shared_ptr<const TournamentEventModel> Running() {
        return Service<EventsModel>().RunningEvent<TournamentEventModel>();
    }
    // Needs a running tournament: the model is dereferenced without a check.
    static auto Record() { return Service<PlayerEventsModel>().GetPlayerEventModel(*Running()); }
    // Works only on a date within a tournament. For the day between two of them the tests call
    // Launch alone, as this wait would not be met.
    void Join() {
        Launch();
        PlayUntil([] { return Running() != nullptr; });
    }
    // Gives the board only when it can take a swipe: the scene is open, has its level and its
    // letter selector is enabled. It turns null again when that ends, so callers ask each time
    // instead of keeping the pointer.
    static BaseBoardController* Board() {
        auto* scene = UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
        return scene && scene->HasLevel() && scene->LetterSelector().Enabled() ? &scene->Board() : nullptr;
    }
    // Marks the tournament as discovered and its explanation as shown, so that nothing opens over
    // the board. The map must have loaded before the next level can be started from it. Call it
    // after Join, as the record needs a running tournament.
    void OpenLevel() {
        Record()->Discovered = Record()->EnterLevelTutorialShown = true;
        PlayUntil([] { return PortraitMenuControl::Find() && PortraitMenuControl::Find()->GetSagaMap().Loaded(); });
        SagaMapPage::PlayNextLevel();
        PlayUntil([] { return Board() != nullptr; });
    }
    // Leaves as many words open as the argument says. With 1 the level stays unfinished, and a
    // second call without an argument wins it. It also stops once there is no board to swipe on.
    void FindAllWords(int but = 0) {
        while (Board() && Board()->RemainingWords() > but) {
            SwipeOnly(Board()->OpenWords().front()->Word);
            Play("frames 40");
        }
    }
    // Read from the server's own table as text, so numbers are compared after std::to_string.
    std::string ScoreOnServer() const { return server.Value("SELECT score FROM tournament_scores"); }
    /// As after a won level.
    void Score(int points) {
        // Called for its effect on the player's events, the result is not needed.
        Record();
        // Nobody waits for the answer here; the next line waits until the ranking shows the points
        // instead.
        Tournaments().UpdateScore(kId, points).Forget();
        PlayUntil([points] { return Tournaments().Ranking().PlayerPoints() == points; });
    }
    // Another account on the same server, synchronised so that the ranking knows its name. The
    // name is pasted into JSON and must not contain quotes.
    Device NewPlayer(const std::string& name) {
        const Device player = others.NewPlayer(7);
        others.Sync(player, R"({"name": ")" + name + "\"}");
        return player;
    }
    // Speaks to the server directly as that player, without the game under test taking part.
    void ScoreAs(const Device& player, int points) {
        lexmoor::rpc::Tournament::UpdateScoreRequest request;
        *request.mutable_context() = player.Context();
        request.set_tournament_id(kId);
        request.set_score(points);
        EXPECT_EQ(others.Call(player, "TournamentService/UpdateScore", request).Outcome, "ok");
    }
    /// The prizes in the player's inbox, once the server has what the game sent.
    static std::vector<ResourcePool> Prizes() {
        // Tests that expect no prize also call this and drop the result, just to push out what the
        // game has queued before they wait and look again.
        Service<Brindle::ServerSync::ICommandQueue>().Flush();
        Service<Brindle::ServerSync::ICommandQueue>().Send();
        std::vector<ResourcePool> prizes;
        for (const auto& message : Service<InboxManager>().Messages())
            if (const auto* reward = As<const RewardInboxMessage>(message.get());
                reward && reward->TitleTid == "inbox_past_tournament_title")
                prizes.push_back(reward->Rewards);
        return prizes;
    }

    ServerClient others{server};
};

// Ada's 5,000 points beat 4,000, so the player is second and gets 150 gold and one power-up.
TEST_F(TournamentTest, AnUnclaimedPrizeComesOnceByMessage) {
    Join();
    ScoreAs(NewPlayer("Ada"), 5'000);
    Score(4'000);
    const EventsRankingData& ranking = Tournaments().Ranking();
    EXPECT_GT(ranking.Players.size(), 2u) << "two players and the animals";
    EXPECT_EQ(ranking.Players[0].Player.Name, "Ada");
    EXPECT_EQ(ranking.PlayerPosition, 2);

    // The first two dates lie in the following tournament, the third in the one after that. The
    // server is restarted each time too, so neither a new start on either side nor another
    // tournament's end may bring the message again.
    for (const char* date : {"2027-01-13T12:00", "2027-01-14T12:00", "2027-01-20T12:00"}) {
        Quit();
        server.Stop();
        server.Start();
        SetDate(date);
        Join();
        PlayUntil([] { return !Prizes().empty(); });
        // Leaves time for a second message to arrive, which the count would then reveal.
        PlayFor(1);
        ASSERT_EQ(Prizes().size(), 1u) << date;
        EXPECT_EQ(Prizes()[0], (ResourcePool{{"gold", 150}, {"select_power_up", 1}}));
    }
}

TEST_F(TournamentTest, TheRankingScreenPaysThePrizeOnce) {
    Join();
    Score(4'000);
    // Taken before the prize, because the player may own some already.
    const std::int64_t boosters = Owned("super_hint_power_up");
    Quit();
    SetDate("2027-01-11T12:00"); // the Monday after
    Launch();
    // The first visit pays 300 gold and a super hint, making 500 gold. The second must leave both
    // as they are.
    for (int visit = 0; visit < 2; ++visit) {
        PushAlone(EventsRankingController::kTemplate);
        Settle();
        PlayFor(1);
        EXPECT_EQ(Owned("gold"), kGold + 300);
        EXPECT_EQ(Owned("super_hint_power_up"), boosters + 1);
        EXPECT_FALSE(IsShown("EventsRankingPopup/time_left"));
        UI::Screens().PopAll();
    }
    Quit();
    SetDate("2027-01-13T12:00");
    Join();
    // Sends what is queued. After the second below, a prize message would have come if the server
    // still thought the prize unclaimed.
    Prizes();
    PlayFor(1);
    EXPECT_TRUE(Prizes().empty());
    EXPECT_EQ(Owned("gold"), kGold + 300);
}

TEST_F(TournamentTest, AnalyticsHearOfThePlaceAmongThePlayers) {
    // Must come before the launch in Join, so that the game starts with this tracker.
    GiveService<ServerEvents::IEventTracker>(analytics);
    Join();
    ScoreAs(NewPlayer("Ada"), 5'000);
    Score(450);
    Quit();
    SetDate("2027-01-11T12:00");
    Launch();
    // The ranking on screen counts the animals, while the tracked place counts people only: with
    // 450 points just Ada is ahead, so it is 2.
    EXPECT_GT(Tournaments().Ranking().PlayerPosition, 2) << "animals are ahead";
    PushAlone(EventsRankingController::kTemplate);
    PlayUntil([this] { return analytics.Last("events.price_collected")["events"]["player_position"] == 2; });
}

TEST_F(TournamentTest, ThePlayersOwnRowIsThePlayer) {
    GivePlayer(R"({"name": "Heather", "avatar": "avatar_owl"})");
    SaveGivenPlayer();
    Join();
    Score(450);
    const auto ranking = Tournaments().RankingOf(*Record());
    EXPECT_EQ(ranking.PlayerRow()->Player.Name, "Heather");
    EXPECT_EQ(ranking.PlayerRow()->Player.AvatarId, "avatar_owl");
}

TEST_F(TournamentTest, ACardWhoseRankingCantBeLoadedSaysSoOnce) {
    Join();
    Record()->Discovered = true;
    PlayUntil([] { return PortraitMenuControl::Find() && PortraitMenuControl::Find()->GetSagaMap().Loaded(); });
    // Lets the map come to rest first, so that the fault set below meets the card's request.
    Settle();
    const ExpectedLog log("NiceErrorPopup");
    server.SetFaults(R"([{"method": "Ranking", "drop": true}])");
    PortraitMenuControl::Find()->GoTo(ItemIdentifier::Events);
    Play("wait NiceErrorPopup\ntap NiceErrorPopup/confirm\ngone NiceErrorPopup");
    // The fault still holds, so this request fails as well, but the message was shown already and
    // must not come back.
    FindByPath("TournamentEventCard").at(0)->Get<TournamentEventCardController>()->Refresh();
    PlayFor(2);
    EXPECT_FALSE(IsShown("NiceErrorPopup"));
}

// Opening the ranking without a connection must not close the tournament: the record stays
// unrewarded, and the 40 points are still there when the player is online again.
TEST_F(TournamentTest, OfflineARunningTournamentIsLeftAlone) {
    Join();
    Score(40);
    Quit();
    Launch(Network::Offline);
    PushAlone(EventsRankingController::kTemplate);
    Settle();
    Quit();
    Join();
    EXPECT_FALSE(Record()->Rewarded);
    EXPECT_EQ(Tournaments().Ranking().PlayerPoints(), 40);
    EXPECT_EQ(Owned("gold"), kGold);
}

TEST_F(TournamentTest, AnotherAccountHasNoPartInIt) {
    Join();
    Score(4'000);
    // A second account on another device, started a week later when the first one's prize is due.
    // Neither its ranking nor its prize may show up here.
    ChangeDevice("second");
    GivePlayerAtLevel(60);
    SaveGivenPlayer();
    SetDate("2027-01-13T12:00");
    Join();
    EXPECT_FALSE(Tournaments().Ranking().IsValid());
    Prizes();
    PlayFor(1);
    EXPECT_TRUE(Prizes().empty());
}

TEST_F(TournamentTest, EachWordOfALevelIsAPoint) {
    Join();
    OpenLevel();
    // Counted before playing, since the board is gone afterwards. A level of 12 words would give
    // 12 points.
    const int words = Board()->RemainingWords();
    FindAllWords();
    PlayUntil([&] { return Owned("event_points") == words; });
    PlayUntil([&] { return ScoreOnServer() == std::to_string(words); });
    // The points were moved from the level to the tournament's total, not copied.
    EXPECT_EQ(Owned("current_level_event_points"), 0);
}

/// Its points are sent once the victory was celebrated.
TEST_F(TournamentTest, ALevelThatIsWonInItsLastSecondCounts) {
    Join();
    OpenLevel();
    const int words = Board()->RemainingWords();
    // Leaves one word, so the level can be finished at a moment the test chooses.
    FindAllWords(1);
    SetDate("2027-01-10T23:59");
    // At most two seconds remain: the last word is found in time, but the points arrive when no
    // tournament runs any more. They must still reach the server and the ranking.
    PlayUntil([] { return Running()->EndTimestamp - DateUtils::NowServerTimestamp() <= 2; });
    FindAllWords();
    PlayUntil([&] { return Owned("event_points") == words; });
    EXPECT_FALSE(Running());
    PlayUntil([&] { return ScoreOnServer() == std::to_string(words); });
    PlayUntil([&] { return Tournaments().Ranking().PlayerPoints() == words; });
}

TEST_F(TournamentTest, ARankingThatDoesNotComeInterruptsNothingElse) {
    Join();
    Record()->Discovered = true;
    PlayUntil([] { return PortraitMenuControl::Find() && PortraitMenuControl::Find()->GetSagaMap().Loaded(); });
    Settle();
    const ExpectedLog log("Invalid tournament ranking data");
    // The answer is held until the faults are cleared below, and it then lacks its data. By that
    // time another screen lies on top, so the failure is logged but no popup may interrupt.
    server.SetFaults(R"([{"method": "Ranking", "held": true, "without": "tournament_data"}])");
    PortraitMenuControl::Find()->GoTo(ItemIdentifier::Events);
    Play("wait TournamentEventCard\nframes 30");
    PushAlone("MultiplayerLobby"); // as another event's card does with its own screen
    Play("wait MultiplayerLobby\nframes 60");
    server.SetFaults("[]");
    PlayUntil([&] { return log.Count() > 0; });
    PlayFor(1);
    EXPECT_FALSE(IsShown("NiceErrorPopup"));
}

/// Something else that opens with each level.
struct AnotherPopup : Object, IPopupSpotProvider {
    // Returns whether this spot has something to show. With onlyCheck set it answers without
    // opening anything; otherwise the caller gets the new popup's screen through onCreated.
    bool TryShowPopup(ScreenCallback onCreated, OfferPopupSpotType type, bool onlyCheck) override {
        if (type != OfferPopupSpotType::OnStartLevel)
            return false;
        if (!onlyCheck)
            ConfirmationPopupController::SpawnPopup(
                [onCreated](ConfirmationPopupController& popup) { onCreated(*popup.Get<UI::UIScreen>()); });
        return true;
    }
};

TEST_F(TournamentTest, ItsExplanationOpensOverNothingElse) {
    // Bound before the launch and in addition to the game's own providers, so both want to open
    // when the level starts.
    BindToo([](auto& container) { container.template Bind<IPopupSpotProvider>().template ToSingle<AnotherPopup>(); });
    Join();
    PlayUntil([] { return PortraitMenuControl::Find() && PortraitMenuControl::Find()->GetSagaMap().Loaded(); });
    SagaMapPage::PlayNextLevel();
    Play("wait ConfirmationPopup\nframes 60");
    EXPECT_FALSE(IsShown("PopupTutorialTournamentVariant"));
    // The flag must stay unset when the explanation gave way, or the player would never see it.
    EXPECT_FALSE(Record()->EnterLevelTutorialShown) << "the next level explains it";
}

TEST_F(TournamentTest, OneThatBeginsOnABoardCountsFromTheNextLevelOn) {
    SetDate("2027-01-11T12:00");
    GivePlayerAtLevel(51); // there is a box behind level 50
    SaveGivenPlayer();
    Launch();
    PlayUntil([] { return PortraitMenuControl::Find() && PortraitMenuControl::Find()->GetSagaMap().Loaded(); });
    SagaMapPage::PlayNextLevel();
    PlayUntil([] { return Board() != nullptr; });
    // The board has to be open before the tournament begins; otherwise its words would count.
    ASSERT_FALSE(Running());
    SetDate("2027-01-12T12:00");
    PlayUntil([] { return Running() != nullptr; });
    // Keeps the explanation from covering the next board, where the swipe follows.
    Record()->EnterLevelTutorialShown = true;
    FindAllWords();
    Play("wait next_button\ntap next_button");
    EXPECT_EQ(Owned("event_points"), 0);
    PlayUntil([] { return Board() != nullptr; });
    // Stops the test here if the wait ran out, as the next line dereferences the board.
    ASSERT_TRUE(Board());
    SwipeOnly(Board()->OpenWords().front()->Word);
    PlayUntil([] { return Owned("current_level_event_points") == 1; });
}

TEST_F(TournamentTest, AClockThatIsAheadForAWhileLosesNone) {
    SetDate("2027-01-11T12:00");
    Launch();
    PlayUntil([] { return Tournaments().HasActivePreview(); });
    // Without this field the server does not confirm the registration, so the new tournament must
    // not start on the device's word alone.
    server.SetFaults(R"([{"method": "IsPlayerRegistered", "without": "is_registered"}])"); // whose clock is right
    SetDate("2027-01-12T12:00");
    PlayFor(3);
    EXPECT_FALSE(Running());
    // With the clock back on the 11th the announced tournament must still be there: the early
    // attempt has not used it up.
    SetDate("2027-01-11T12:01");
    EXPECT_TRUE(Tournaments().HasActivePreview());
    SetDate("2027-01-12T12:00"); // and stays so
    server.SetFaults("[]");
    // Gives the game time to ask again after the refused attempt, without a new launch.
    PlayFor(60);
    EXPECT_TRUE(Running());
}

TEST_F(TournamentTest, AnAnswerThatComesAfterItsEndPaysNothing) {
    Join();
    Score(20);
    Quit();
    SetDate("2027-01-10T23:59");
    Join();
    // Zero when nothing runs, so the wait below ends even if the last seconds were missed.
    const auto left = [] { return Running() ? Running()->EndTimestamp - DateUtils::NowServerTimestamp() : 0; };
    PlayUntil([&] { return left() < 3; });
    // Holds a single request, the one the ranking screen makes just before the end. It is released
    // further down, and its answer must not be taken for the final result that pays.
    server.SetFaults(R"([{"method": "Ranking", "times": 1, "held": true}])");
    PushAlone(EventsRankingController::kTemplate);
    Play("wait EventsRankingPopup/continue");
    server.SetFaults("[]");
    AwaitedAnswer::WaitForAll(60);
    PlayFor(1);
    EXPECT_EQ(Owned("gold"), kGold);
    EXPECT_TRUE(IsShown("EventsRankingPopup/continue"));
}

TEST_F(TournamentTest, ABonusWordIsSavedWithItsPoint) {
    // The board has the one word STOP. POST uses the same letters but has no place on it, so it is
    // a bonus word.
    ServeLevel(50, R"({"letters": ["S", "T", "O", "P"], "board": [["S", "T", "O", "P"]]})");
    Join();
    OpenLevel();
    SwipeOnly("POST");
    Quit(); // its point waits for the word to fly away
    Launch();
    // An assertion, because the following line dereferences the saved level.
    ASSERT_TRUE(Player().SavedLevel);
    EXPECT_EQ(Player().SavedLevel->BonusWordsFound, std::vector<std::string>{"POST"});
    EXPECT_EQ(Owned("current_level_event_points"), 1);
}

TEST_F(TournamentTest, PointsThatTheServerMissedReachItWithTheNextStart) {
    Join();
    Record();
    // Stands for seven words found on the current level. Completing old level 3 leaves them alone;
    // winning the current one turns them into tournament points.
    LXResourcesUtils::SetResource(Player(), ResourceType::CURRENT_LEVEL_EVENT_POINTS, 7);
    Player().LevelCompleted(3, 3);
    EXPECT_EQ(Owned("event_points"), 0) << "an old level, played once more, takes none of the new one's";
    WinLevels(1); // as by choosing another puzzle language: its end is never played
    EXPECT_EQ(Owned("event_points"), 7);
    Quit();
    EXPECT_NE(ScoreOnServer(), "7");
    Join();
    PlayUntil([this] { return ScoreOnServer() == "7" && Tournaments().Ranking().PlayerPoints() == 7; });
    Quit();
    // The game's own total is 7 while the server has no row left, so the next start has to send it
    // again.
    server.Value("DELETE FROM tournament_scores"); // it has begun anew
    Join();
    PlayUntil([this] { return ScoreOnServer() == "7"; });
}

TEST_F(TournamentTest, ANewOnesCardShinesUntilThePlayerLeavesThePage) {
    // The page's own tutorial counts as seen, so it does not open over the cards.
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    SaveGivenPlayer();
    SetDate("2027-01-11T12:00"); // the day before
    Launch();
    // Looks the card up each time after two frames, because the page may have made new ones
    // meanwhile.
    const auto shines = [this] {
        Play("frames 2");
        return FindByPath("TournamentEventCard").at(0)->Get<TournamentEventCardController>()->HasAlert();
    };
    EventsScreenManager::OpenEventsScreen();
    Settle();
    EXPECT_FALSE(shines());
    SetDate("2027-01-12T12:00");
    PlayUntil([] { return Running() != nullptr; });
    EXPECT_TRUE(shines());
    Tournaments().OnTournamentsChanged(); // as when another event begins: the page makes its cards again
    EXPECT_TRUE(shines());

    // Leaving the page is what ends the shine; making the cards again, as above, is not.
    UI::Screens().PopAll();
    EventsScreenManager::OpenEventsScreen();
    Settle();
    EXPECT_FALSE(shines());
}

TEST_F(TournamentTest, ItsCardGoesOnWhenThePrizeHasBeenTaken) {
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    SaveGivenPlayer();
    Join();
    Score(4'000);
    Quit();
    SetDate("2027-01-11T12:00");
    // No tournament runs on this Monday, so Join would wait in vain.
    Launch();
    EventsScreenManager::OpenEventsScreen();
    Settle();
    // Claims the prize from the card itself, then closes the ranking that was opened for it.
    Tap("tournament_prize_button");
    Play("tap RewardsAnimationPopupView/open\ntap RewardsAnimationPopupView/collect\n"
         "gone RewardsAnimationPopupView\ntap EventsRankingPopup/close\ngone EventsRankingPopup\nframes 30");
    EXPECT_FALSE(Showing("tournament_prize_button"));
    EXPECT_TRUE(IsShown("TournamentEventCard")) << "it announces the next one";
}

} // namespace
} // namespace Tests
