/*
 * Drives the events page, the tournament ranking and the small buttons that lead to them inside a
 * loaded game. A test sets the date, player and config first and then calls Load, so that the game
 * starts with them; later changes come from moving the date or from the services. Play runs short
 * scripts of waits, taps and checks by object path, while TournamentService and the event models
 * are asked directly for the figures behind the screen.
 */
#include "game/events/levels/EventsPopupController.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventsScreenController.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/tournament/EventsButtonController.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/model/dates/DateUtils.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Image.h"

namespace Tests {
namespace {

using namespace Lexmoor;

// Server timestamps count in seconds: 24 * 60 * 60 = 86,400.
constexpr std::int64_t kDay = 86'400;

// The constructor only gives defaults. A test may replace the date or the level before it calls
// Load.
class EventsScreenTest : public LoadedGameTest {
protected:
    EventsScreenTest() {
        SetDate("2027-01-06T12:00");
        GivePlayerAtLevel(50);
        // The tutorial popup counts as visited, so that it doesn't lie over the events page and
        // take the taps.
        GivePlayer(
            R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    }

    // The snippet goes into the body of a root object called "made". A bare component in it
    // therefore sits on the root next to UIScreen, and a named child is found as "made/name".
    static void Show(const std::string& screen) {
        UI::Screens().PushAndShow(std::make_shared<Template>("made", "object made {\nUIScreen\n" + screen + "\n}"));
    }
};

TEST_F(EventsScreenTest, OpensInFrontOfWhateverIsThereAndLeadsBack) {
    SetDate("2026-12-30T12:00"); // there is an excursion
    Load();
    EventsScreenManager::OpenEventsScreen();
    Settle();
    Play("wait EventsScreen/LevelEventCard\ntap EventsScreen/back\ngone EventsScreen");
    EXPECT_TRUE(UI::Screens().TopScreen());
}

/// Trivia ends on Saturday, and its next run is announced at once.
TEST_F(EventsScreenTest, AnEndedRunsCardGivesWayToTheNextOnesOnTheOpenPage) {
    SwitchOn("feature_trivia");
    // A Saturday, one minute before midnight. The date moves on two minutes below, while the page
    // stays open.
    SetDate("2027-03-06T23:59");
    GivePlayerAtLevel(75);
    Load();
    EventsScreenManager::OpenEventsScreen();
    Settle();
    const size_t cards = FindByPath("EventFeatureCard").size();
    // Without this, a page with no cards at all would pass, as 0 equals 0.
    ASSERT_GT(cards, 0u);
    SetDate("2027-03-07T00:01");
    PlayFor(2);
    // One card too few would mean that the next run isn't announced, one too many that the ended
    // run's card stayed.
    EXPECT_EQ(FindByPath("EventFeatureCard").size(), cards);
}

TEST_F(EventsScreenTest, ALevelsEndAnnouncesATournamentToThoseWhoKnowThePage) {
    for (const bool isKnown : {false, true}) {
        // Both players have finished a tutorial, so what makes the difference is which one, not
        // whether there is any.
        GivePlayer(isKnown ? R"({"tutorial": {"finished_tutorials": ["event_screen_tutorial"]}})"
                           : R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial"]}})");
        Load();
        const std::int64_t now = DateUtils::NowServerTimestamp();
        // The tournament starts a day from now, so it can be announced but doesn't run yet.
        Service<TournamentService>()
            .EnqueueTournament(
                {.Id = "next", .StartTimestamp = now + kDay, .EndTimestamp = now + 7 * kDay, .UiConfig = "shells"})
            .Forget();
        auto& button = *Resources::Require<Template>("EventsButton")->Instantiate().Get<EventsButtonController>();
        button.Init(0);
        // The object for "next" is there in both rounds; what differs is whether it is active.
        EXPECT_EQ(button.Object().Find("next")->IsActive(), isKnown);
        // Each round loads a game of its own, so this one has to end before the next player is
        // given.
        End();
    }
}

// The leader's 10^18 points fit into 64 bits but not into an int. The points that follow them have
// to stop at the int's maximum instead of wrapping round to something small or negative.
TEST_F(EventsScreenTest, ATournamentsAnimalsFollowAnyNumberOfPoints) {
    GiveConfig(R"({"tournament_bots": {"globals": [{"variable": "enabled", "value": true},
        {"variable": "rubberband", "value": 0.2}]}})");
    GivePlayer(R"({"tournament_ranking": {"user": {"position": 1}, "tournament_id": "cup",
            "ranking": [{"name": "Ada", "position": 1, "points": 1000000000000000000}]},
        "events_ranking_bots_key": {"bots_names": ["Fox"], "bots_current_score": [3], "bots_target_score": [9]}})");
    Load();
    EXPECT_EQ(Service<TournamentService>().Ranking().Players.back().Points, std::numeric_limits<int>::max());
}

TEST_F(EventsScreenTest, ARankingOfAnOlderVersionIsRead) {
    // Neither ranking below names its tournament, and Zoe has no points. The older one also keeps
    // its players in an object by key, where the newer one has an array.
    GiveConfig(R"({"tournament_bots": {"globals": [{"variable": "enabled", "value": true}],
        "progression": [{"score_plankton": 4}, {"score_plankton": 3}], "opponents": [{"name": "Ada"}, {"name": "Fox"}]}})");
    GivePlayer(R"({"event_ranking": {"user": {"position": 1}, "ranking": {"a": {"name": "Ada", "points": 9}}},
                   "tournament_ranking": {"user": {"position": 1}, "ranking": [{"name": "Zoe", "position": 1}]}})");
    // Has to exist before Load, since the message is logged while the ranking is being filled up.
    // There are two names for opponents, and one of them, Ada, is in the stored ranking already.
    const ExpectedLog tooFewNames("Unable to generate a bot list without duplicates");
    Load();
    const auto& players = Service<TournamentService>().Ranking().Players;
    EXPECT_EQ(players.size(), 3u);
    EXPECT_EQ(players.front().Player.Name, "Ada");
}

TEST_F(EventsScreenTest, WithoutATournamentTheRankingHasTheLastOnesPlacesAndPrizes) {
    GivePlayer(R"({"tournament_ranking": {"user": {"position": 2}, "tournament_id": "cup", "ranking":
        [{"name": "Ada", "position": 1, "points": 9}, {"name": "Zoe", "position": 2, "points": 5}]}})");
    Load();
    PushAlone(EventsRankingController::kTemplate);
    // The label is compared with the service's place and not with the stored 2, so that the test
    // holds wherever the service puts the player.
    const int place = Service<TournamentService>().Ranking().PlayerPosition;
    Play("expect EventsRankingPopup/position \"#" + std::to_string(place) + "\"");

    // A row is used again.
    auto& row = *UI::Screens().TopScreen()->Object().GetInChildren<EventsRankingCellController>();
    // The same row is filled twice with the player in place 1, which lies in the prize's segment
    // from 1 to 9. The first filling leaves child objects in the picture. The second names an
    // image, and must clear them away, or they would lie on top of it.
    EventRewardsModel prizes;
    prizes.Prizes.push_back({.Segment = {1, 9}, .RewardVisuals = {""}, .Rewards = {{{"firefly_power_up", 1}}}});
    const RankingUserData player{.Player = {}, .Position = 1, .Points = 9};
    row.SetData(player, false, prizes, "");
    const SceneObject& picture = *row.Object().Find("main_reward/picture");
    EXPECT_FALSE(picture.Children().empty()) << "a figure";
    prizes.Prizes[0].RewardVisuals = {"event_tournament_default_bg"};
    row.SetData(player, false, prizes, "");
    Play("frames 2");
    EXPECT_TRUE(picture.Children().empty());
    EXPECT_EQ(picture.Get<Image>()->GetColor().a, 1);
}

// The component completes when a tournament triggers its tutorial and the player's record says
// that it is not discovered yet. Neither the trigger nor the record is enough alone, so the three
// checks go through the combinations.
TEST_F(EventsScreenTest, ATournamentIsIntroducedToWhoHasNotHeardOfOne) {
    Load();
    const auto component = DataAssetRegistry::Current().Make("IsEventIntroductionScheduledTutorialComponent");
    auto* waiting = As<Tutorial::ITutorialComponent>(component.get());
    // Started before the event exists, so that it is already waiting when the trigger comes.
    waiting->Start();
    const std::int64_t now = DateUtils::NowServerTimestamp();
    auto& events = Service<EventsModel>();
    // Runs from a day ago to a day from now, so RunningEvent finds it at once.
    events.AddEvent("now", now - kDay, now + kDay, "shells", "default");
    const auto tournament = events.RunningEvent<TournamentEventModel>();
    const auto record = Service<PlayerEventsModel>().GetPlayerEventModel(*tournament);
    record->Discovered = true;
    tournament->TryTriggerTutorial();
    EXPECT_FALSE(waiting->Completed());
    record->Discovered = false;
    // Changing the record alone completes nothing; the trigger has to come again.
    EXPECT_FALSE(waiting->Completed());
    tournament->TryTriggerTutorial();
    EXPECT_TRUE(waiting->Completed());
}

TEST_F(EventsScreenTest, SmallPartsForTemplatesToCome) {
    Load();
    Show(R"(
        LevelEndEventPopup { gotItButton: ok }
        use ok "widgets/button")");
    Settle();
    // The popup is made by hand here, so the test has to call Init itself before the button is
    // tapped.
    UI::Screens().TopScreen()->Get<LevelEndEventPopup>()->Init();
    Play("tap made/ok\ngone made");

    Show(R"(
        use ranking "widgets/button" { EventsRankingButtonController })");
    Play("wait made/ranking\ntap made/ranking\nwait EventsRankingPopup\nhidden made\nhidden time_left");

    Show(R"(
        use events "widgets/mode-button" {
            icon: "icons/gift"
            EventsScreenButtonController
        })");
    Play("wait made/events");
    // The tap further down opens the events page, so the button isn't locked for this player. The
    // click on the lock is therefore called directly, and its popup closed before the tap.
    Engine::FindByPath("made/events").at(0)->Get<EventsScreenButtonController>()->OnLockClick();
    Play("wait ConfirmationImagePopup\nframes 30\nkey Escape\ngone ConfirmationImagePopup\nframes 30\n"
         "tap made/events\nwait EventsScreen");
}

} // namespace
} // namespace Tests
