/*
 * Follows the popup with the terms through a first launch, an announced change and new terms met
 * on the map. Each test prepares the player or the globals, loads the game and steers it by Play
 * scripts, then reads the accepted version from the player. Two screens on the stack stand for a
 * single board.
 */
#include "game/model/dates/DateUtils.h"
#include "game/ui/BackButtonManager.h"
#include "tests/game/map/MapTest.h"

#include "framework/runtime/lifecycle/IRestarter.h"

namespace Lexmoor {

TEST_F(MapTest, ANewPlayerAcceptsTheTermsOnceAndPlaysAtOnce) {
    GivePlayer(R"({"gdpr_version": 0})");
    Load();
    // Escape must leave the popup open, or the later tap would find no accept_terms.
    Play("wait UserAgreementPopup\nhidden UserAgreementPopup/close\nkey Escape\nframes 5\ntap accept_terms\nwait "
         "wheel\n"
         "gone UserAgreementPopup\nhidden SwipyMenu\nbackground 1");
    EXPECT_EQ(Player().GDPRVersion, 1);
    EXPECT_FALSE(Player().Name().empty());

    Load();
    Play("wait wheel");
    EXPECT_EQ(UI::Screens().StackSize(), 2u);
}

TEST_F(MapTest, TheFirstLevelWaitsForTheLastQuestionAndBeginsOnce) {
    LocalConsent::Reset();
    GivePlayer(R"({"gdpr_version": 0})");
    Load();
    Play("tap accept_terms\nwait decline_button\nframes 200");
    EXPECT_EQ(UI::Screens().StackSize(), 1u) << "no level below the question";
    // A long absence while the question is still open must not load the game a second time.
    Play("background 3600\nframes 200");
    EXPECT_EQ(Loads(), 1) << "and no restart";
    Play("tap decline_button\nwait wheel\nframes 60");
    EXPECT_EQ(UI::Screens().StackSize(), 2u) << "one board";
}

TEST_F(MapTest, TermsThatOnlyAnnounceAChangeCanBeClosedAndTheLevelFollows) {
    GiveGlobals(R"({"gdpr_has_next_gdpr_version": true, "gdpr_changing_at": )" +
                std::to_string(DateUtils::NowServerTimestamp() + 1000) + "}");
    // Closing leaves the version at 1, so the popup comes again at the next load, for the second
    // answer and for the acceptance below.
    for (const char* answer : {"tap panel/close", "key Escape"}) {
        Load();
        Play(std::string("wait UserAgreementPopup\nframes 5\n") + answer + "\nwait wheel\nframes 5");
        EXPECT_EQ(Player().GDPRVersion, 1);
        EXPECT_EQ(UI::Screens().StackSize(), 2u);
    }
    Load();
    Play("tap accept_terms\nwait wheel\nframes 10");
    EXPECT_EQ(Player().GDPRVersion, 2);
    EXPECT_EQ(UI::Screens().StackSize(), 2u) << "one board";
}

TEST_F(MapTest, NewTermsWaitOnTheMapAndComeBackAfterARestart) {
    GiveGlobals(R"({"gdpr_version": 2})");
    GivePlayerAtLevel(30);
    Load();
    Play("wait PlayerNode\nwait accept_terms");
    EXPECT_FALSE(Service<BackButtonManager>().CanCloseScreen()) << "nothing leads past them";
    Service<AppEvents::IRestarter>().RestartGame();
    // Without this wait the script could find the PlayerNode of the map that is about to go.
    PlayUntil([this] { return Loads() == 2; });
    Play("wait PlayerNode\ntap accept_terms\nwait wheel");
    EXPECT_EQ(Player().GDPRVersion, 2);
}

} // namespace Lexmoor
