// What teaches the board and the map.

#include "game/hud/TopBarView.h"
#include "game/tutorials/board/ButtonSteps.h"
#include "game/ui/parts/SmallComponents.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/Fakes.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "engine/assets/Template.h"

namespace Lexmoor {
namespace {

/// Services that outlive the game.
struct Neighbours {
    Tests::FakeSharing Sharing;
    Tests::FakeConnectivity Network;
    Tests::FakeSession Session;
};

// The order of the bases matters: Neighbours is built before the game and destroyed after it, so
// services given to the game stay valid while it shuts down.
class Tutorials : protected Neighbours, public Gallery<TutorialTest> {};

TEST_F(Tutorials, FirstLevel) {
    // The braces hold the tutorials this level is opened with, so a test shows its own and not
    // whatever a new player would meet.
    OpenLevel(1, {FIRST_HAND_TUTORIAL, BONUS_WORD});
    Look("first-word", 1.6);
    Swipe("CAT");
    Look("second-word", 2.5);
}

TEST_F(Tutorials, Hint) {
    OpenLevel(3, {HINT_BOOSTER});
    Look("hint");
}

TEST_F(Tutorials, BonusWord) {
    OpenLevel(5, {BONUS_WORD});
    Swipe("SPOT");
    Look("bonus-word", 1.4);
}

TEST_F(Tutorials, MapAndScore) {
    // An empty list of finished tutorials lets the map's own one start after Load.
    GivePlayer(R"({"tutorial": {"finished_tutorials": []}})");
    GivePlayerAtLevel(7);
    Load();
    Play("wait GUITutorial");
    Look("map", 0.7);
    Play("tap PlayerNode\nwait wheel\nframes 90");
    // Called directly instead of tapping the score, after the wheel is there and 90 frames have
    // passed.
    Scene().TopBar().OnScorePressed();
    Look("score", 0.7);
}

TEST_F(Tutorials, Select) {
    OpenLevel(8, {SELECT_HINT_BOOSTER});
    Look("button");
    Play("tap try_select");
    Look("tile", 0.7);
}

TEST_F(Tutorials, Coins) {
    OpenLevel(10, {COINS_WORD});
    Look("coins");
}

TEST_F(Tutorials, SuperHint) {
    OpenLevel(12, {LIGHTNING_BOOSTER});
    Look("super-hint");
}

TEST_F(Tutorials, Fireflies) {
    // The player needs some fireflies before the level opens, or there would be none to use.
    GivePlayer(R"({"resources": {"firefly_power_up": 5}})");
    OpenLevel(14, {FIREFLY_BOOSTER});
    Look("fireflies");
}

TEST_F(Tutorials, Help) {
    // Given before the level opens, so that the game finds this service when it asks for sharing.
    GiveService<IShareController>(Sharing);
    OpenLevel(15, {SOCIAL_HELP});
    Play("wait got_it");
    Look("help");
}

TEST_F(Tutorials, Definition) {
    GiveService<Connectivity::IConnectivityWatcher>(Network);
    GiveService<Connectivity::ISessionWatcher>(Session);
    OpenLevel(18, {DEFINITION_BOOSTER});
    Look("definition");
}

TEST_F(Tutorials, Squirrel) {
    OpenLevel(22, {SQUIRREL});
    Look("squirrel", 0.7);
    Play("tap got_it");
    Look("its-word", 1);
}

TEST_F(Tutorials, Bomb) {
    OpenLevel(27, {BOMB, BOMB_DISSOLVE_FAILED});
    Look("bomb", 0.7);
    // The explanation is closed before the swipe, as in the squirrel's test, and the picture then
    // shows the word it leads to.
    Play("tap got_it");
    Swipe("WBN");
    Look("its-word", 1);
}

TEST_F(Tutorials, OtherModes) {
    OpenLevel(14, {FIRST_DAILY_PUZZLE});
    // The tutorial's object may be inactive until it is started, so the search has to include
    // inactive ones.
    Scene().Object().GetInChildren<DailyPuzzleTutorial>(Search::WithInactive)->StartTutorial(Board(), {});
    Look("stars");
    Play("tap got_it");
    Look("more-stars");
    // Waits until the first tutorial is gone, so that the step added next is alone in its picture.
    Play("tap got_it\ngone daily_puzzle_tutorial");
    // Builds a single step from its template under the first object found at that path and starts
    // it by itself, without the tutorial it belongs to. At least one such object has to exist, as
    // at(0) takes the first.
    InstantiateElement<TutorialStep>(FindByPath("content/tutorials").at(0),
                                     Resources::Require<Template>("tutorials/steps/remaining_tries"))
        ->StartTutorial(Board(), {});
    Look("tries");
}

} // namespace
} // namespace Lexmoor
