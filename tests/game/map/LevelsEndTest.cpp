// From the map through a level of the campaign, its popups, and on.

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/popups/BoardMorePopupController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/map/MapModel.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/BackButtonManager.h"
#include "tests/game/map/MapTest.h"

#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/base/Preferences.h"
#include "engine/graphics/Texture.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

// Enters a level by the map's button and finds its words at a chosen pace. The tests differ in
// where they break off: before the win is recorded, while the end popup is coming, or once it
// stands.
class LevelsEndTest : public MapTest {
protected:
    void Enter() {
        Play("tap play");
        WaitForWheel();
    }
    // Stops as soon as the last word is counted and, unlike Win(), gives the board no time to go
    // on. This leaves a level that has all its words but is not yet recorded as won.
    void FindAllWords() {
        // HasFailure() ends the loop when a swipe goes wrong; otherwise the count would never fall
        // and the test would hang.
        while (Scene().Board().RemainingWords() > 1 && !HasFailure())
            Swipe(Scene().Board().OpenWords().front()->Word);
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        PlayUntil([] { return Scene().Board().RemainingWords() == 0; });
    }
    /// On the map, after a start.
    void ChooseLanguage(const std::string& language) {
        // The board is left by a fresh start, so a level in progress is still open when the
        // language changes.
        Reopen();
        WaitForMap();
        UI::OpenScreen("SettingsPopup");
        Play("wait puzzle_language\nframes 2\ntap puzzle_language\ntap language_" + language +
             "\ntap CampaignLanguagePopup/confirm\nwait LanguageLoaderPopup\ngone LanguageLoaderPopup");
        WaitForMap();
    }
    // The 70 frames let the word's animation finish before the next swipe.
    void Swipe(const std::string& word) {
        SwipeOnly(word);
        Play("frames 70");
    }
    // Swipe() also waits after the last word, so on return the level's end is under way.
    void Win() {
        while (Scene().Board().RemainingWords() > 0 && !HasFailure())
            Swipe(Scene().Board().OpenWords().front()->Word);
    }
};

TEST_F(LevelsEndTest, TheLastLevelOfAWorldPaysItsBoxAndLeadsToTheMap) {
    GivePlayerAtLevel(6); // a new player has not met the map yet
    Load();
    WaitForWheel();
    const std::int64_t gold = Owned("gold");
    Win();
    Play("tap RewardsAnimationPopupView/open\ntap RewardsAnimationPopupView/collect\nexpect chapter_bar/count \"6/6\"");
    // The board has to go without a tap on a next button, since a world's end leads to the map.
    PlayUntil([] { return !FindScene(); });
    EXPECT_EQ(Owned("gold"), gold + GoldInBox(6));
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 7);
}

TEST_F(LevelsEndTest, EachWorldIsSeenOnceTheFirstHasOpened) {
    SwitchOn("vanity");
    GivePlayerAtLevel(6);
    Load();
    WaitForWheel();
    Win();
    Play("tap open\ntap collect\nwait SwipyMenu");
    WaitForMap();
    // The jump from 7 to 21 passes over worlds the player never saw open. The map must still show
    // the picture of an unlocked world.
    Player().SetHighestLevelNotCompleted(21); // as after a change of the puzzles' language
    Reopen();
    WaitForMap();
    EXPECT_EQ(Map().CurrentBackground()->Name(),
              Service<MapModel>().GetCellDataForLevel(21)->BackgroundImageUnlockedPath);
}

TEST_F(LevelsEndTest, InTheFirstWorldNoWayLeadsToTheMap) {
    GivePlayerAtLevel(3);
    Load();
    WaitForWheel();
    // The first Escape closes the menu, the second asks whether to leave the game, and the third
    // takes the question back. The board must survive all three, and the menu must offer no way
    // home.
    Play("tap top_bar/home\nwait MoreButtonPopup/settings\nhidden MoreButtonPopup/home\nframes 30\nkey Escape\n"
         "gone MoreButtonPopup\nframes 5\nkey Escape\nwait ConfirmationPopup\nframes 30\nkey Escape\n"
         "gone ConfirmationPopup\nframes 60");
    EXPECT_EQ(Scene().CurrentLevel(), 3);
}

TEST_F(LevelsEndTest, TheNextLevelIsNear) {
    // The first pass leaves the animations alone and allows 4.8 seconds; the second taps before
    // each frame, which has to bring the button within 3.8.
    for (const auto& [betweenFrames, mostSeconds] : {std::pair{"", 4.8}, {"tap 540 1400\n", 3.8}}) {
        OpenMapAt(8);
        Enter();
        while (Scene().Board().RemainingWords() > 1)
            Swipe(Scene().Board().OpenWords().front()->Word);
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        // The clock starts at the last swipe, so the word's own flight counts as part of the wait.
        const double lastWord = Clock::Current().Time();
        while (!IsShown("EndLevelStarPopup/next_button"))
            Play(std::string(betweenFrames) + "frames 1");
        EXPECT_LE(Clock::Current().Time() - lastWord, mostSeconds);
    }
}

TEST_F(LevelsEndTest, ARestartOverTheEndPopupKeepsWhatTheLevelPays) {
    GivePlayerAtLevel(6);
    Load();
    WaitForWheel();
    const std::int64_t gold = Owned("gold"), stars = Player().Resources().Get(ResourceType::STAR_POINTS);
    Win();
    // Waits for the progress to be recorded but not for the popup to be closed, so the restart
    // falls between the win and the collecting of the box.
    PlayUntil([] { return Player().HighestLevelNotCompleted() == 7; });
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 7);
    // The sum is exact: a box that was lost or paid twice would both show.
    EXPECT_EQ(Owned("gold"), gold + GoldInBox(6));
    EXPECT_GT(Player().Resources().Get(ResourceType::STAR_POINTS), stars);
}

TEST_F(LevelsEndTest, AnotherPuzzleLanguageChosenOverTheEndPopupKeepsWhatTheLevelPays) {
    OpenMapAt(20);
    Enter();
    const std::int64_t gold = Owned("gold");
    Win();
    // The popup stands but nobody has collected from it, so the change of language has to pay the
    // box itself.
    Play("wait EndLevelStarPopup\nframes 30");
    UI::OpenScreen("SettingsPopup");
    Play("wait puzzle_language\nframes 2\ntap puzzle_language\ntap language_es\ntap "
         "CampaignLanguagePopup/confirm\ngone EndLevelStarPopup");
    // The current language is Spanish by now, so the progress is read from the record for English.
    EXPECT_EQ(Player().LanguagesProgressionData.Of("en").Level, 21);
    EXPECT_EQ(Owned("gold"), gold + GoldInBox(20));
}

TEST_F(LevelsEndTest, AnotherPuzzleLanguageDropsALevelInProgressButNotOneThatHasAllItsWords) {
    OpenMapAt(21);
    Enter();
    FindAllWords();
    // Makes sure the win isn't recorded yet; otherwise the 22 below would prove nothing.
    ASSERT_EQ(Player().HighestLevelNotCompleted(), 21);
    ChooseLanguage("es");
    EXPECT_EQ(Player().LanguagesProgressionData.Of("en").Level, 22);

    // The other half of the rule: one word found is not enough, so Spanish stays at level 1.
    Enter();
    Swipe(Scene().Board().OpenWords().front()->Word);
    ChooseLanguage("en");
    EXPECT_EQ(Player().LanguagesProgressionData.Of("es").Level, 1);
}

TEST_F(LevelsEndTest, AScreenOverABoardThatIsLeavingCanBeClosed) {
    OpenMapAt(21);
    Enter();
    // The screen is opened in the same frame in which the board begins to leave. It must still
    // answer Escape, and the board must still go away.
    Scene().QuitLevel(true, false);
    UI::OpenScreen("SettingsPopup");
    Play("frames 120\nkey Escape\ngone SettingsPopup");
    PlayUntil([] { return !FindScene(); });
}

TEST_F(LevelsEndTest, AWorldsBoxSpeaksTheLanguageChosenSinceTheStart) {
    GiveGlobals(R"({"star_widget": false})");
    OpenMapAt(20);
    // The language changes after the map has loaded, so the box must look up its text when it
    // opens instead of keeping an earlier one.
    Speak("de");
    Enter();
    Win();
    Play("tap RewardsAnimationPopupView/open\nexpect Laternenkap");
}

TEST_F(LevelsEndTest, ABombLevelIsLostReplayedAndLeftByItsMenu) {
    GiveFirstLevels();
    OpenMapAt(27);
    Enter();
    // Looks the bomb up anew at each call, because the replay may build the board again and an old
    // pointer would then dangle.
    const auto tries = [] {
        return Scene().Board().Collectibles().GetAllCollectibles(CollectibleType::BOMB).at(0)->RemainingTries();
    };
    const int atFirst = tries();
    // With one try left, the next wrong word sets the bomb off.
    Scene().Board().Collectibles().GetAllCollectibles(CollectibleType::BOMB).at(0)->SetRemainingTries(1);
    std::string nonsense = Scene().Board().OpenWords().front()->Word;
    // The letters in descending order still lie on the wheel but are meant to spell no word of the
    // level.
    std::ranges::sort(nonsense, std::greater());
    Swipe(nonsense);
    Play("tap ReplayLevelPayOrVideoPopup/cancel\ntap LosePopup/replay");
    WaitForWheel();
    // The replay starts from the level's own number of tries, not from the 1 set above.
    EXPECT_EQ(tries(), atFirst);

    Play("tap top_bar/home\nframes 30\ntap MoreButtonPopup/home");
    WaitForMap();
    EXPECT_FALSE(FindScene());
}

TEST_F(LevelsEndTest, HomeDoesNothingOnceTheEndPopupIsOnItsWay) {
    OpenMapAt(21);
    Enter();
    Play("tap top_bar/home\nframes 30");
    Scene().Board().LevelWin();
    // Catches the moment when the end popup has been asked for but the stack is still changing.
    // The button's handler is called directly, because a tap would first have to wait for the
    // screen.
    PlayUntil([] { return UI::Screens().UpdatingStack(); });
    FindByPath("MoreButtonPopup").at(0)->Get<BoardMorePopupController>()->OnHomeButtonClick();
    Play("tap next_button");
    WaitForWheel();
    // Had the way home been taken, there would be no board with level 22.
    EXPECT_EQ(Scene().CurrentLevel(), 22);
}

TEST_F(LevelsEndTest, TheWayHomeCountsALevelAsTheNextOneDoes) {
    Preferences::SetText("rate_history", R"({"rate_last_time": 1})");
    OpenMapAt(21);
    Enter();
    Scene().Board().LevelWin();
    auto& counts = Service<OfferPopupSpotPlayerData>();
    // Set by hand to show that leaving for the map clears it, as going on to the next level does.
    counts.PopupOnLastLevel = true;
    Play("tap home_button");
    WaitForMap();
    EXPECT_EQ(counts.SessionLevel, 1);
    EXPECT_FALSE(counts.PopupOnLastLevel);
    EXPECT_THAT(Preferences::GetText("rate_history").value_or(""), testing::HasSubstr(R"("rate_levels_last_rate":1)"));

    // The same again by the way back instead of the button; the session's count must rise from 1
    // to 2.
    Enter();
    Scene().Board().LevelWin();
    Play("wait next_button\nframes 60");
    EXPECT_TRUE(Service<BackButtonManager>().ReturnTo(PortraitMenuControl::Find())); // as a banner does
    WaitForMap();
    EXPECT_EQ(counts.SessionLevel, 2);
}

TEST_F(LevelsEndTest, AScreenThatSlipsInOverTheEndPopupCanBeLeft) {
    OpenMapAt(21);
    Enter();
    Play("tap top_bar/home\nframes 30");
    Scene().Board().LevelWin();
    // The same moment as for the home button, but here the other screen does open. Closing it must
    // uncover the end popup with a working next button.
    PlayUntil([] { return UI::Screens().UpdatingStack(); });
    FindByPath("MoreButtonPopup").at(0)->Get<BoardMorePopupController>()->OnSettingsButtonClick();
    Play("wait SettingsPopup\nframes 60\nkey Escape\ngone SettingsPopup\ntap next_button");
    WaitForWheel();
    EXPECT_EQ(Scene().CurrentLevel(), 22);
}

TEST_F(LevelsEndTest, TheMenusPagesCanLieBelowTheEndOfALevel) {
    GiveGlobals(R"({"end_level_bottom_bar": true})");
    OpenMapAt(31);
    Enter();
    Win();
    // The pages' tabs take the place of the home button, so leaving by one of them must remove the
    // board and select that page.
    Play("wait next_button\nhidden home_button\ntap pages/friends_tab");
    PlayUntil([] { return !FindScene(); });
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::Social);
}

TEST_F(LevelsEndTest, TheNextLevelMayBeOpenedAsABoardLeaves) {
    OpenMapAt(30);
    Map().Play();
    WaitForWheel();
    // The reference turns empty when the board is destroyed, which is what the wait below relies
    // on.
    const Ref first = &Scene();
    bool isOpened = false;
    // Opens the next level from within the removal of the old screen, while the stack is still at
    // work on it.
    first->UiScreen().Remove.Add([&](UI::UIScreen&) { SagaMapPage::PlayNextLevel({}, [&] { isOpened = true; }); });
    first->QuitLevel(true, true);
    // Without this wait the wheel found next might still be the old board's.
    PlayUntil([&] { return !first; });
    WaitForWheel();
    EXPECT_TRUE(isOpened);
}

TEST_F(LevelsEndTest, AnEndlessLevelHasStarsButNoChapter) {
    OpenMapAt(2001);
    Enter();
    const std::int64_t stars = Player().Resources().Get(ResourceType::STAR_POINTS);
    Win();
    // With no endless level completed before, the title goes on from the campaign and says 2001.
    Play("expect \"" + Localized("level_complete_subtitle", 2001) +
         "\"\nwait star_bar\nwait next_button\nhidden chapter_bar\ntap next_button");
    WaitForWheel();
    EXPECT_GT(Player().Resources().Get(ResourceType::STAR_POINTS), stars);
    EXPECT_EQ(Player().CompletedRandomLevels(), 1);
}

TEST_F(LevelsEndTest, AnotherPuzzleLanguageGivesTheBoxOfTheEndlessLevelThatHasAllItsWords) {
    GiveGlobals(R"({"star_widget": false})");
    // Nine are completed, so this level is the tenth, the end of an endless chapter, and has a
    // box.
    GivePlayer(R"({"language_progression": {"en": {"completed_random_levels": 9}}})");
    OpenMapAt(2001);
    Enter();
    const std::int64_t gold = Owned("gold");
    FindAllWords();
    ChooseLanguage("es");
    EXPECT_GE(Owned("gold"), gold + 40); // the level may have coins of its own
}

TEST_F(LevelsEndTest, NewLevelsAfterEndlessOnesAreOfferedByTheirOwnNumber) {
    GivePlayer(R"({"language_progression": {"en": {"completed_random_levels": 5}}})");
    // The 5 endless levels must not be added to the number on the button: it says 21.
    OpenMapAt(21);
    Play("expect SagaMapPage/play \"" + Localized("campaign_language_level", 21) + "\"");
}

} // namespace
} // namespace Lexmoor
