// Duels, from the lobby to the chest.

#include "game/duels/lobby/MultiplayerChest.h"
#include "game/duels/lobby/MultiplayerMilestones.h"
#include "game/model/dates/DateUtils.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/duels/DuelTest.h"

namespace Lexmoor {
namespace {

// Plays duels against a simulated opponent and pictures the lobby, the match and its outcomes.
// Begin comes before the lobby is opened and settles how the match will go: with 1000 and three
// words the player wins, with 1 and no words the player loses. PlayMatch then goes through the
// lobby into the match and swipes the given words.
class Duels : public Gallery<DuelTest> {
protected:
    Duels() {
        // The save has 284 trophies but 240 as the last number shown, so the lobby is 44 behind.
        GivePlayer(R"({"name": "Heather", "avatar": "avatar_hare", "resources": {"gold": 1250, "trophies": 284},
            "multiplayer": {"max_trophies": 284, "last_trophies_shown": 240, "milestones_claimed": [1, 2],
                            "trophies_best_week": 196, "game_count": 9, "victories_achieved_for_chest": 1}})");
    }
    // An empty list just starts the match and leaves the rest to the opponent.
    void PlayMatch(const std::vector<std::string>& words) {
        OpenLobby();
        StartMatch();
        for (const std::string& word : words)
            Swipe(word);
    }
};

TEST_F(Duels, Lobby) {
    Begin(1000);
    OpenLobby();
    Look("lobby");
    PushPopup(MilestonesPopupController::kTemplate);
    LookAndClose("milestones");
    PushPopup("Tutorials/PopupTutorialMultiplayerVariant");
    LookAndClose("explanation");
    PushPopup<MultiplayerRewardPopupController>(
        MultiplayerRewardPopupController::kTemplate,
        [](MultiplayerRewardPopupController& popup) { popup.Init(3, {{"gold", 25}}, {}); });
    Look("chest", 2);
    Play("tap MultiplayerRewardPopup/collect\nframes 200");
    // These changes are made behind the lobby's back, so all screens are popped and the lobby is
    // opened again to show them.
    Duellist().ChestAvailabilityTimestamp = DateUtils::NowServerTimestamp() + 9000;
    Duellist().GiveTrophies(30'000, nullptr);
    UI::Screens().PopAll();
    OpenLobby();
    Look("lobby-at-rest");
}

TEST_F(Duels, Tutorial) {
    Tests::FakeSession session;
    GiveService<Connectivity::ISessionWatcher>(session);
    // The other tutorials are marked as finished and no game has been played, which leaves the one
    // about duels to come up.
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial",
                                                       "vanity_tutorial", "collections_tutorial"]},
                    "multiplayer": {"game_count": 0}})");
    Load();
    Play("wait GUITutorial");
    Look("tutorial", 1);
    Play("tap duels_button\nframes 60");
    EXPECT_TRUE(IsShown("MultiplayerLobby"));
    End(); // while the session is still there
}

TEST_F(Duels, Match) {
    Begin(4);
    // Has to be set before the match starts.
    Service<MultiplayerModel>().CollectiblesEnabled = true;
    PlayMatch({});
    Look("start");
    Swipe("TOP");
    Look("own-word", 0.1);
    // Waits for the other side to score, which happens in its own time.
    PlayUntil([] { return Scores()[1] > 0; });
    Look("shared-word", 0.1);
    Play("key Escape");
    LookAndClose("leave");
}

TEST_F(Duels, Win) {
    Begin(1000);
    PlayMatch({"STOP", "TOP", "POT"});
    PlayUntil([] { return IsShown("EndOfMatch"); });
    Look("trophies", 2.9);
    WaitForEndPopup();
    Look("win");
}

TEST_F(Duels, Defeat) {
    Begin(1);
    PlayMatch({});
    WaitForEndPopup();
    Look("defeat");
}

TEST_F(Duels, Person) {
    Begin(1000);
    PlayMatch({"STOP"});
    // The cast holds because the game mode of a duel's board is a MultiplayerGameManager. The
    // match exists only once it has started, hence after PlayMatch.
    MatchInfo& match = *static_cast<MultiplayerGameManager&>(Board()->Board().GameMode()).Match();
    match.TypeOfOpponent = MatchInfo::OpponentType::REAL;
    match.OpponentData->Id = "77";
    // The angle brackets show how the popup draws a name that looks like markup.
    match.OpponentData->Name = "Maximiliane <b>";
    Swipe("TOP");
    Swipe("POT");
    WaitForEndPopup();
    Look("person");
}

} // namespace
} // namespace Lexmoor
