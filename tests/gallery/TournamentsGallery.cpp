// Tournaments, and the excursions with their maps.

#include "game/events/levels/EventLaunchManager.h"
#include "game/events/levels/EventsPopupController.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/events/tournament/TournamentEventIntroPopupController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/model/dates/DateUtils.h"
#include "game/services/Clients.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/Fakes.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

namespace Lexmoor {
namespace {

// In seconds, like the server timestamps it is added to.
constexpr std::int64_t kDay = 86'400;
// Used both for the event and in the ranking's answer, so that the answer belongs to the
// tournament that is running.
constexpr const char* kId = "tournament_157";

/// The player is behind Ada and Ben.
class Rankings : public Object, public GRPC::CallInvoker {
public:
    // Takes the place of the network: the answer is given within the call itself. Only "Ranking"
    // gets content, and other methods get an empty message of the type they expect.
    Task<> Start(GRPC::Call call) override {
        lexmoor::rpc::Tournament::RankingResponse response;
        if (call.Method == "Ranking") {
            for (const auto& [name, score] : {std::pair{"Ada", 512}, {"Ben of the Hills", 433}, {"Heather", Points}}) {
                auto& player = *response.add_players();
                player.mutable_social_player()->set_name(name);
                // The size already counts the player just added, so the positions are 1, 2 and 3
                // in the order of the list. They don't follow the scores: with 9,000 points
                // Heather is still third.
                player.set_position(response.players_size());
                player.set_score(score);
            }
            response.set_position(3);
            response.mutable_tournament_data()->set_id(kId);
            call.OnResponse(response);
        } else {
            // New returns a message that the caller owns. The temporary pointer keeps it alive
            // until OnResponse has returned and then frees it.
            call.OnResponse(*std::unique_ptr<google::protobuf::Message>(call.ResponseType->New()));
        }
        // Nothing here is awaited, and this statement is what makes the function a coroutine that
        // can return a Task.
        co_return;
    }

    // Read anew for every ranking call, so a test can change it before the ranking is loaded.
    int Points = 128;
};

class Tournaments : public Gallery<TutorialTest> {
protected:
    Tournaments() {
        // The other dates in these tests are chosen around this one. The events screen's tutorial
        // counts as visited and the list of offers is empty, so neither gets in front of the
        // pictures.
        SetDate("2027-01-07T12:00");
        GivePlayer(
            R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
        GiveConfig(R"({"store_v11": {"offers_config": []}})");
        // The members are complete by the time the constructor's body runs, so they can be handed
        // over here, before a test opens the map.
        GiveService<TournamentServiceClient>(_client);
        GiveService<Connectivity::ISessionWatcher>(_session);
    }

    /// A tournament that runs for two more days, and that the player has heard of.
    static void StartTournament(const std::string& look = "default") {
        const std::int64_t now = DateUtils::NowServerTimestamp();
        auto& events = Service<EventsModel>();
        // From four days ago until two days ahead: with the fixture's date that is 3 January to 9
        // January at noon. Moving the date to 10 January therefore puts it one day past the end.
        events.AddEvent(kId, now - 4 * kDay, now + 2 * kDay, look, "default");
        // The event just added has to be running, since the result of RunningEvent is
        // dereferenced. Call this only after the map is open and the services exist.
        Service<PlayerEventsModel>().GetPlayerEventModel(*events.RunningEvent<TournamentEventModel>())->Discovered =
            true;
    }
    void WinLevel() {
        // The words are asked for again on each round, because every swipe changes which are open.
        // The 40 frames let the swipe take effect first; without them the same word could be
        // swiped twice.
        while (Board().RemainingWords() > 0) {
            Swipe(Board().OpenWords().front()->Word);
            Play("frames 40");
        }
    }

    // Has to stay above _client, which is built from it: members are initialized in the order they
    // are declared.
    Rankings _rankings;
    TournamentServiceClient _client{_rankings};
    Tests::FakeSession _session;
};

TEST_F(Tournaments, OnThePage) {
    OpenMapAt(50);
    StartTournament();
    Play("tap events_tab\nwait TournamentEventCard");
    Look("running", 1);
    Play("tap TournamentEventCard/open\nwait EventsRankingPopup");
    Look("ranking", 1);
    Play("tap info\nwait PopupTutorialTournamentVariant");
    Look("tutorial", 1);
    Play("tap got_it\ngone PopupTutorialTournamentVariant");
    // One day after the end, which brings up the prize while the player is still on the page.
    SetDate("2027-01-10T12:00");
    Play("wait RewardsAnimationPopupView");
    Look("prize", 3);
}

TEST_F(Tournaments, Locked) {
    // The player is at level 50, ten levels short of this minimum, so the card is there but
    // locked.
    GiveGlobals(R"({"event_player_minimum_level": 60})");
    OpenMapAt(50);
    const std::int64_t now = DateUtils::NowServerTimestamp();
    Service<EventsModel>().AddEvent(kId, now, now + kDay, "shells", "default");
    Play("tap events_tab\nwait TournamentEventCard");
    Look("locked", 1);
}

TEST_F(Tournaments, WithoutAPrize) {
    // Set before the ranking popup asks for the ranking, which then lists Heather with a score of
    // zero.
    _rankings.Points = 0;
    OpenMapAt(50);
    StartTournament("shells");
    PushAlone(EventsRankingController::kTemplate);
    Look("no points", 1);
    SetDate("2027-01-10T12:00");
    Play("wait continue");
    Look("no prize", 1);
    Play("tap continue\nwait ConfirmationPopup");
    Look("next time", 1);
}

TEST_F(Tournaments, Won) {
    _rankings.Points = 9'000;
    OpenMapAt(50);
    StartTournament("feathers");
    // The ranking is loaded while the tournament still runs, and only then does the date move past
    // its end. Nobody waits for the task, so Forget lets it go.
    Service<TournamentService>().LoadRanking().Forget();
    SetDate("2027-01-10T12:00");
    Play("tap events_tab\nwait TournamentEventCard");
    Look("the prize waits", 1);
}

TEST_F(Tournaments, Announced) {
    OpenMapAt(50);
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // It starts in one day, so the card announces it and there is nothing to play yet.
    Service<TournamentService>().EnqueueTournament(
        {.Id = "next", .StartTimestamp = now + kDay, .EndTimestamp = now + 7 * kDay, .UiConfig = "feathers"});
    Play("tap events_tab\nwait TournamentEventCard");
    Look("soon", 1);
}

TEST_F(Tournaments, AmongOtherEvents) {
    for (const char* feature : {"feature_trivia", "feature_catch_the_key"})
        SwitchOn(feature);
    OpenMapAt(90);
    StartTournament("shells");
    // The screens are cleared first, so that the events screen stands alone and not over the map's
    // pages.
    UI::Screens().PopAll();
    EventsScreenManager::OpenEventsScreen();
    Look("on a screen of their own", 1);
}

TEST_F(Tournaments, Intro) {
    OpenMapAt(50);
    StartTournament("feathers");
    PushPopup(TournamentEventIntroPopupController::kTemplate);
    Look("begun", 2.2);
}

TEST_F(Tournaments, InALevel) {
    GivePending({});
    OpenMapAt(50);
    StartTournament();
    Map().Play();
    WaitForWheel();
    // The tutorial covers the board, so it has to be gone before a word can be swiped.
    Play("wait PopupTutorialTournamentVariant\nframes 30\ntap got_it\ngone PopupTutorialTournamentVariant");
    Swipe(Board().OpenWords().front()->Word);
    Look("a point", 0.6);
    // The tournament ends in the middle of the level, which brings up the popup about it.
    SetDate("2027-01-10T12:00");
    Play("wait ConfirmationPopup");
    Look("over", 1);
    // Back to a day on which the tournament runs, before the popup is confirmed, so that the level
    // is won during the tournament and its points can fly.
    SetDate("2027-01-07T12:00");
    Play("tap confirm\ngone ConfirmationPopup");
    WinLevel();
    Play("wait EventsButton");
    Look("points fly", 0.7);
}

class Excursions : public Tournaments {
protected:
    // Runs after the constructor of Tournaments and so replaces its date; the rest of that setup
    // stays.
    Excursions() { SetDate("2026-12-30T12:00"); }
};

TEST_F(Excursions, FromTheCardToTheMap) {
    OpenMapAt(50);
    // Two trophies won earlier, added before the tab is opened so that the page finds them.
    Service<PlayerEventsModel>().AddTrophy("trophies/moor");
    Service<PlayerEventsModel>().AddTrophy("trophies/lake");
    Play("tap events_tab\nwait LevelEventCard");
    Look("card", 1);
    Play("tap LevelEventCard/open\nwait EventsPopup");
    Look("popup", 1);
    Play("tap EventsPopup/play\nwait EventMap");
    Look("map", 3);
    Play("tap play");
    WaitForWheel();
    Look("level", 1);
}

TEST_F(Excursions, None) {
    // With no events there is no card to tap, so the popup is pushed directly.
    GiveConfig(R"({"events": {"events": []}})");
    OpenMapAt(50);
    PushPopup(EventsPopupController::kTemplate);
    Look("none", 1);
}

TEST_F(Excursions, Trophy) {
    GivePending({});
    OpenMapAt(50);
    const auto event = Service<EventsModel>().RunningEvent<LevelEventModel>();
    // Set before the launch, so that the event's map opens with the player at its last level and
    // one win earns the trophy.
    Service<PlayerEventsModel>().GetPlayerEventModel(*event)->Level = 13;
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200\ntap EventMap/play");
    WaitForWheel();
    WinLevel();
    Play("wait next_button");
    Look("last level", 1);
    Play("tap next_button\nwait EventRewardTrophyPopup");
    Look("trophy", 2);
    Play("tap ok\ngone EventRewardTrophyPopup");
    Look("won map", 1);
    // Six days after the fixture's date, when the excursion is over. The map is still open at that
    // moment and has to say so.
    SetDate("2027-01-05T12:00");
    Play("wait ConfirmationPopup");
    Look("over", 1);
}

} // namespace
} // namespace Lexmoor
