// A level from its entry to its end, and what is saved of it.

#include "game/board/combos/ComboController.h"
#include "game/board/preview/WordPreview.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"
#include "game/model/levels/SavedLevelModel.h"
#include "tests/game/board/BoardTest.h"
#include "tests/support/Warnings.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

class LevelTest : public BoardTest {
protected:
    // Uses the key a player would, so the board decides whether quitting is still possible.
    void Quit() { Play("key Escape"); }
};

} // namespace

TEST_F(LevelTest, LevelsFollowEachOtherOnOneScreen) {
    Open({Stop(), Level("TEA", {"TEA", "..T", "..E"})});
    Swipe("STOP");
    // Capitals are revealed letters, small ones hidden, and a dot is a place without a tile. STOP
    // fills the top row and with it the first letters of TOP and POT.
    EXPECT_EQ(Shown(), "STOP/.o.o/.p.t");
    Swipe("SPOT");
    Swipe("TOP");
    Swipe("POT");
    EXPECT_EQ(Points(), 1 + 2 + 3 + 1); // the streak, which the bonus word didn't break, and that word
    EXPECT_EQ(Player().Resources().Get(ResourceType::BONUS_WORD), 1);
    EXPECT_EQ(Player().PlayerStatistics.ComboStreaks, 2);
    WaitForEnd();

    Scene().PlayNextLevel();
    // The second call comes while the first is under way and must not skip a level, so the board
    // ends up at kLevel + 1.
    Scene().PlayNextLevel();
    WaitForWheel();
    EXPECT_EQ(Scene().CurrentLevel(), kLevel + 1);
    EXPECT_EQ(Shown(), "tea/..t/..e");
    EXPECT_EQ(Points(), 0);
    Swipe("TEA");
    Swipe("ATE");
    // The first level's result is still in the list, so this waits for the second.
    WaitForEnd(2);

    Scene().PlayNextLevel(); // there is none
    PlayUntil([this] { return !IsOnBoard(); });
}

TEST_F(LevelTest, AllOfItWorksWithEffectsOff) {
    Open({Stop()});
    Player().Settings.VisualEffectsEnabled = false;
    for (const char* word : {"SPOT", "STOP", "TOP"})
        Swipe(word);
    // After STOP and TOP two tiles of POT are hidden. The hint fills one and the super hint the
    // other, which wins the level.
    Play("tap hint_button\nframes 60\ntap super_hint_button");
    WaitForEnd();
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Success});
}

TEST_F(LevelTest, AWrongWordBreaksTheStreakAndARepeatedOneEarnsNothing) {
    Open({Stop()});
    for (const char* word : {"STOP", "STOP", "TSP", "TOP"})
        Swipe(word);
    // STOP earns 1, its repetition nothing. TSP ends the streak, so TOP earns 1 again instead of
    // 2.
    EXPECT_EQ(Points(), 2);
    Swipe("SPOT");
    Swipe("SPOT");
    Play("expect feedback \"" + Localized("word_already_found") + "\"");
    Play("wait feedback\ngone feedback");
}

TEST_F(LevelTest, ACombosSparksDoNotComeBackWithTheBoard) {
    Open({Stop()});
    Swipe("STOP");
    Swipe("TOP");
    const auto sparks = [this] {
        // Inactive emitters count too; otherwise sparks that were merely hidden with the board
        // would pass as gone.
        return Scene().ComboController().Object().GetAllInChildren<ParticleEmitter>(Search::WithInactive).size();
    };
    EXPECT_GT(sparks(), 0u);
    UI::Screens().PushAndShowHideAll(Resources::Require<Template>(StandInScreen::kTemplate), true, true);
    PlayFor(3);
    Play("key Escape\nwait wheel");
    EXPECT_EQ(sparks(), 0u);
}

TEST_F(LevelTest, ThePreviewAnswersInTheFrameOfThePress) {
    Open({Stop()});
    InputFrame press;
    press.buttons[InputFrame::Left] = true;
    const auto touch = [&](const std::string& letter) {
        press.mouse =
            Screen::Current().ToPixel(Scene().LetterSelector().FindLetterBox(letter)->GetTransform().Position());
        Frame(press);
        return TextOf("preview/word");
    };
    EXPECT_EQ(touch("S"), "S");
    EXPECT_EQ(touch("T"), "ST");
    EXPECT_EQ(touch("O"), "STO");
    // Going back to the letter before the last takes the last one off, so STO becomes ST instead
    // of growing.
    EXPECT_EQ(touch("T"), "ST");
}

TEST_F(LevelTest, AWordThatCrossingLettersCompleteLeavesTheNextSwipeAlone) {
    Open({Level("TEARS", {"TEA", "E.R", "A.T", "R.S", "...", "SEA"})});
    // The E is the one letter of TEA that neither TEAR nor ARTS crosses. With it shown, TEAR
    // brings the T and ARTS the A, and TEA is complete without being swiped.
    Board().Reveals().RevealTileAndCheckWords(TileAt(0, 1), HintAction::Hint);
    Swipe("TEAR");
    SwipeOnly("ARTS");
    PlayFor(0.2);
    // ARTS is still landing when this swipe begins, so TEA is found while the finger is down. The
    // preview must go on showing the S.
    Hold(SwipeAndHold("S"), 1);
    EXPECT_EQ(Board().WordsFound, (std::vector<std::string>{"TEAR", "ARTS", "TEA"}));
    EXPECT_EQ(TextOf("preview/word"), "S");
}

TEST_F(LevelTest, TheTilesWaitForWordsThatAreStillLanding) {
    Open({Level("STREAMED", {"STREAMED", ".E......", ".A......"})});
    Board().WordValidation().Validate("TEA", true);
    // Both words are judged with no frame between them, so their letters are in the air together.
    Board().WordValidation().Validate("STREAMED", true);
    PlayUntil([this] { return Board().WinAnimationPlaying(); });
    // The win is already playing while the D of the longer word has yet to land.
    EXPECT_FALSE(TileAt(0, 7).IsLetterRevealed());
    // The first sign of the tiles' own animation is the A of TEA fading. By then the whole board
    // must be revealed.
    PlayUntil([this] { return TileAt(2, 1).Group().Alpha() < 1; });
    EXPECT_EQ(Shown(), "STREAMED/.E....../.A......");
}

TEST_F(LevelTest, TheWheelKeepsItsOrderUntilItIsShuffled) {
    Open({Stop()});
    const auto order = [this] {
        std::string letters;
        for (const LetterBox* box : Scene().LetterSelector().LetterBoxes())
            letters += box->Letter();
        return letters;
    };
    const std::string first = order();
    Play("tap wheel_shuffle_button");
    const std::string shuffled = order();
    EXPECT_NE(shuffled, first);
    // A second shuffle during the movement is ignored, so the order stays that of the first.
    Scene().LetterSelector().Shuffle(); // they are still moving
    EXPECT_EQ(order(), shuffled);
    PlayFor(0.3);
    Swipe("STOP");
    EXPECT_EQ(Board().WordsFound.size(), 1);

    Leave();
    Enter(kLevel);
    EXPECT_EQ(order(), first);
    // X is not on the wheel and is passed over: of four letters three remain. STOP is still found
    // from the saved level, so TOP makes two.
    Scene().LetterSelector().RemoveLetters({"S", "X"});
    PlayFor(1.2);
    EXPECT_EQ(order().size(), 3);
    Swipe("TOP");
    EXPECT_EQ(Board().WordsFound.size(), 2);
}

TEST_F(LevelTest, TilesFollowAWindowThatIsResized) {
    Open({Stop()});
    Screen::Current().Resize({1440, 1920});
    PlayFor(0.1);
    // The first and last columns lie equally far from the middle, so after the resize their x must
    // still be equal with opposite signs.
    EXPECT_NEAR(TileAt(0, 0).Center().x, -TileAt(0, 3).Center().x, 0.001);
}

TEST_F(LevelTest, WhereTilesAreLiftedNothingMovesByItself) {
    Open({Stop()});
    const Transform& layer = Board().GameMode().View().TilesFrontLayer().GetTransform();
    for (const float width : {700, 761, 883, 1080}) {
        Screen::Current().Resize({width, 1920});
        PlayFor(0.2f);
        // The layer gets 0.2 seconds to settle after each resize. One further frame may then not
        // move it at all, so the comparison has no tolerance.
        const Vector2 place = layer.AnchoredPosition();
        PlayFor(1 / 60.f);
        EXPECT_TRUE(layer.AnchoredPosition() == place) << width;
    }
}

// Saving.

TEST_F(LevelTest, TheGameIsClosedAndOpenedAgain) {
    Open({Stop()});
    Swipe("SPOT");
    Swipe("STOP");
    Board().Reveals().RevealTileAndCheckWords(TileAt(2, 3), HintAction::Hint);
    SwipeOnly("TOP"); // its combo's point is still in the air
    CloseAndResume();
    EXPECT_EQ(Shown(), "STOP/.O.o/.P.T");
    EXPECT_EQ(Board().WordsFound, (std::vector<std::string>{"STOP", "TOP"}));
    // SPOT earns 1, STOP 1 and TOP 2 as the second of the streak. The point in flight is counted
    // although it had not landed.
    EXPECT_EQ(Points(), 4);
    EXPECT_GE(Board().TimePlayed, 1);
    // SPOT is no word of the board and so is missing from WordsFound, but it is remembered:
    // swiping it again adds no second bonus word.
    Swipe("SPOT");
    EXPECT_EQ(Player().Resources().Get(ResourceType::BONUS_WORD), 1);
}

TEST_F(LevelTest, AWordThatWasFilledByALetterInFlightCountsOnResuming) {
    Open({Stop()});
    Swipe("STOP");
    Swipe("TOP");
    Board().Reveals().RevealTileAndCheckWords(TileAt(1, 3), HintAction::Hint);
    // Just the T of POT is still hidden, so the hint's letter is what completes the level, and the
    // board is left before it lands.
    Play("tap hint_button");
    Leave();
    Push(kLevel);
    WaitForEnd();
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Success});
    // STOP and TOP earn 1 and 2. POT, finished by a hint, earns 1 and not the streak's 3.
    EXPECT_EQ(Points(), 1 + 2 + 1);
    EXPECT_EQ(Board().ValidatorTracker().GetValidatedWordsWithResult(WordValidationResult::InBoard), 3)
        << "by these the piggy bank is filled";
}

TEST_F(LevelTest, ARepeatedLevelBeginsAtNoPointsAndLeavesTheNewestSaveAlone) {
    Open({Stop()});
    // A level far behind kLevel, so entering it is a repetition beside the unfinished level saved
    // above.
    Mode().Levels[1] = std::make_shared<LevelModel>(Level("TEA", {"TEA", "..T", "..E"}), 0, 1);
    Swipe("STOP");
    Leave();

    Enter(1);
    EXPECT_EQ(Points(), 0);
    Swipe("EAT");
    Play("expect feedback \"" + Localized("tid_bonus_word_cannot_be_collected") + "\"");
    Swipe("TEA");
    EXPECT_EQ(Points(), 0);
    // Losing and replaying are where a level's save could be dropped or replaced. The one of
    // kLevel must come through both.
    Board().FailLevel();
    WaitForEnd();
    Scene().ReplayCurrentLevel();
    WaitForWheel();
    Leave();

    Enter(kLevel);
    EXPECT_EQ(Shown(), "STOP/.o.o/.p.t");
    EXPECT_EQ(Points(), 1);
}

TEST_F(LevelTest, ABonusWordsPointAndTheStarBarAreThereOnResuming) {
    Open({Stop()});
    Swipe("STOP");
    SwipeOnly("SPOT"); // it is still on its way to the top bar
    Leave();
    Enter(kLevel);
    EXPECT_EQ(Points(), 2);
    // One point for STOP and one for the bonus word, out of 6, which is also what the three words
    // give in one unbroken streak: 1 + 2 + 3.
    EXPECT_NEAR(Scene().TopBar().ButterflyPointsContainer().FillBarValue(), 2 / 6.0f, 0.01f);
}

TEST_F(LevelTest, AFullBoxOfBonusWordsMayOpenByItself) {
    // The box holds two and the player starts with one, so the single bonus word SPOT fills it.
    GiveGlobals(R"({"bonus_words_popup_show_on_filled": true, "bonus_words_progression": [2]})");
    GivePlayer(R"({"resources": {"bonus_words": 1}})");
    Open({Stop()});
    Swipe("SPOT");
    Play("wait BonusWordsPopup\nkey Escape"); // it has just come, and nobody has seen it
    EXPECT_TRUE(IsShown("BonusWordsPopup"));
    Play("frames 60\nkey Escape\ngone BonusWordsPopup");
}

TEST_F(LevelTest, TheStarsStandWhereTheBarFillsInEachLanguage) {
    Open({Stop()});
    const auto& stars = Scene().TopBar().ButterflyPointsContainer().Stars();
    const auto areInOrder = [&] {
        return stars.at(0)->GetTransform().Position().x < stars.at(2)->GetTransform().Position().x;
    };
    EXPECT_TRUE(areInOrder());
    Speak("ar");
    // Arabic runs from right to left, so the bar fills the other way and the first star has to
    // change sides with the last.
    EXPECT_FALSE(areInOrder());
}

TEST_F(LevelTest, AWordStillUnderTheFingerIsDroppedWhenTheGameIsPutAway) {
    Open({Stop()});
    SwipeAndHold("TOP");
    EXPECT_TRUE(Scene().LetterSelector().IsListening());
    Play("background 1\nframes 60");
    // TOP was fully written under the finger, yet going to the background drops it instead of
    // judging it.
    EXPECT_EQ(Shown(), "stop/.o.o/.p.t");

    SwipeAndHold("TOP");
    InputFrame lost;
    lost.hasMouse = false;
    Frame(lost);
    EXPECT_FALSE(Scene().LetterSelector().IsListening());
    Play("frames 60");
    EXPECT_EQ(Shown(), "stop/.o.o/.p.t") << "it was let go behind another window";
}

TEST_F(LevelTest, AWordThatTheWinInterruptsIsNoMistake) {
    Open({Stop()});
    for (const char* word : {"STOP", "TOP"})
        Swipe(word);
    SwipeOnly("POT");
    std::vector<std::string> judged;
    // Joined after POT was swiped, so whatever is noted here could come from the held SP alone.
    Board().WordValidation().OnWordValidated.Add(
        [&](WordValidationResult, bool, const std::string& word) { judged.push_back(word); });
    const InputFrame finger = SwipeAndHold("SP");
    // The finger stays down until the win begins. It is let go after that, and SP must not be
    // judged as a wrong word.
    while (!Board().WinAnimationPlaying())
        Frame(finger);
    PlayFor(0.5);
    EXPECT_EQ(judged, std::vector<std::string>{});
}

TEST_F(LevelTest, TheFingerThatPressedTheWheelWritesTheWord) {
    Open({Stop()});
    InputFrame input;
    const auto touch = [&](int finger, const std::string& letters) {
        for (const std::string& letter : SplitCharacters(letters)) {
            // A finger that is already down keeps its entry and moves; an unknown id becomes a new
            // touch. Each letter gets its own frame, so the wheel sees the finger pass over it.
            const auto known = std::ranges::find(input.touches, finger, &Touch::id);
            Touch& its =
                known != input.touches.end() ? *known : input.touches.emplace_back(Touch{.id = finger, .position = {}});
            its.position = letter == "." ? Vector2{5, 5} : PlaceOf(letter);
            Frame(input);
        }
    };
    const auto lift = [&](int finger) {
        // The wheel needs one frame with the ended touch to notice the lift. The entry is removed
        // after that, or the finger would stay in the input.
        std::ranges::find(input.touches, finger, &Touch::id)->phase = Touch::Phase::Ended;
        Frame(input);
        std::erase_if(input.touches, [=](const Touch& its) { return its.id == finger; });
    };
    std::vector<std::string> judged;
    Board().WordValidation().OnWordValidated.Add(
        [&](WordValidationResult, bool, const std::string& word) { judged.push_back(word); });
    touch(0, "."); // a thumb rests beside the wheel
    touch(4, "S"); // and one on it
    touch(1, "TOP");
    lift(1);
    lift(4);
    EXPECT_EQ(judged, std::vector<std::string>{"TOP"});

    touch(2, "POT"); // and two play in turns
    touch(3, "S");
    // Finger 3 already rests on S while finger 2 finishes. Lifting finger 2 judges POT without the
    // S, which then begins the next word: S and TOP make STOP.
    lift(2);
    touch(3, "TOP");
    // The thumb beside the wheel has no part in the word, so lifting it must not end what finger 3
    // is writing.
    lift(0);
    lift(3);
    EXPECT_EQ(judged, (std::vector<std::string>{"TOP", "POT", "STOP"}));
}

TEST_F(LevelTest, WhoTouchesTheWheelBesideItsLettersHasWrittenNothing) {
    Open({Stop()});
    std::vector<std::string> judged;
    Board().WordValidation().OnWordValidated.Add(
        [&](WordValidationResult, bool, const std::string& word) { judged.push_back(word); });
    InputFrame finger;
    finger.buttons[InputFrame::Left] = true;
    const Vector2 middle = (PlaceOf("S") + PlaceOf("T") + PlaceOf("O") + PlaceOf("P")) / 4;
    const auto& letters = Scene().LetterSelector().LetterBoxes();
    // The two offsets from the middle added together point into the gap between two neighbouring
    // letters. If these stand at right angles on the ring, the sum is about 1.41 radii long, and
    // 1.15 times that is 1.63, outside the ring of letters.
    finger.mouse = middle + (PlaceOf(letters[0]->Letter()) + PlaceOf(letters[1]->Letter()) - middle * 2) * 1.15f;
    Hold(finger, 0.1);
    EXPECT_TRUE(Scene().LetterSelector().IsListening());
    Hold({}, 0.1);
    EXPECT_FALSE(Scene().LetterSelector().IsListening());
    EXPECT_EQ(judged, std::vector<std::string>{});
}

TEST_F(LevelTest, TheFirstLevelAlwaysBeginsAfresh) {
    // The player has to stand at level 1 before the board opens, so that this is the current level
    // and not a repeated one.
    GivePlayerAtLevel(1);
    Open({Stop()}, 1);
    Swipe("STOP");
    Leave();
    Enter(1);
    EXPECT_EQ(Shown(), "stop/.o.o/.p.t");
    EXPECT_EQ(Points(), 0);
}

// Ending.

TEST_F(LevelTest, ALevelIsLostOnceAndBeginsAfresh) {
    Open({Stop()});
    for (const bool isEndless : {false, true}) {
        Leave();
        Enter(kLevel, isEndless);
        // The results of the round before would satisfy WaitForEnd() at once and spoil the
        // comparison below.
        Mode().Results.clear();
        SwipeOnly("STOP"); // it lands after the loss
        Board().FailLevel();
        // The first loss decides. The second loss, the win, the key and the word that lands late
        // must all leave the single Failure as it is.
        Board().FailLevel();
        Board().LevelWin();
        Quit();
        WaitForEnd();
        PlayFor(2);
        EXPECT_EQ(Mode().Results, std::vector{BoardResult::Failure});

        Leave();
        Enter(kLevel, isEndless);
        // A lost level leaves nothing to resume, neither letters nor points, with or without
        // isEndless.
        EXPECT_EQ(Shown(), "stop/.o.o/.p.t");
        EXPECT_EQ(Points(), 0);
    }
}

TEST_F(LevelTest, AWonLevelIsNeitherLostNorQuit) {
    Open({Level("TEA", {"TEA"})});
    Swipe("TEA");
    Board().FailLevel();
    // The level is already won, so the key neither leaves the board nor adds a result.
    Quit();
    WaitForEnd();
    PlayFor(2);
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Success});
    EXPECT_TRUE(IsOnBoard());
}

TEST_F(LevelTest, QuittingLeavesOnceAndOpensNoPopup) {
    Open({Level("TEA", {"TEA"})});
    const size_t screens = UI::Screens().StackSize();
    SwipeOnly("TEA");
    // TEA would win the level once it lands, but quitting comes first. Of three ways out taken in
    // a row the first counts and the others must do nothing.
    Quit();
    Scene().QuitLevel(true, true);
    Scene().GoToNodeMap();
    PlayUntil([this] { return !IsOnBoard(); });
    PlayFor(3);
    EXPECT_TRUE(Mode().Results.empty());
    // Exactly one screen has gone, the board. A popup left behind or a second step back would
    // change the number.
    EXPECT_EQ(UI::Screens().StackSize(), screens - 1);
}

TEST_F(LevelTest, ClosingStopsTheClockAndPaysWhatIsInFlightOnce) {
    Open({Stop()});
    Swipe("STOP");
    SwipeOnly("TOP");
    // STOP's point and one of TOP's two have been paid; the other is still flying.
    EXPECT_EQ(Points(), 2);
    Leave();
    const std::int64_t seconds = Player().SavedLevel->TimePlayed;
    PlayFor(3);
    // The flying point is paid on leaving. Waiting three seconds shows that it does not land a
    // second time and that the clock has stopped.
    EXPECT_EQ(Points(), 3);
    EXPECT_EQ(Player().SavedLevel->TravelPoints, 3);
    EXPECT_EQ(Player().SavedLevel->TimePlayed, seconds);
}

TEST_F(LevelTest, ALevelIsWonAlsoWhileTheBoardIsHidden) {
    Open({Level("TEA", {"TEA"})});
    SwipeOnly("TEA");
    UI::Screens().PushAndShowHideAll(Resources::Require<Template>(StandInScreen::kTemplate), true, true);
    WaitForEnd();
    // The covering screen has to go by itself, leaving the board active and on top for the end to
    // be seen.
    PlayUntil([this] { return UI::Screens().TopScreen() == &Scene().UiScreen() && Scene().Object().IsActive(); });
}

TEST_F(LevelTest, TheLastWordOvertakesASecondChanceInEachLevel) {
    Open({Level("TEA", {"TEA"}), Level("TEA", {"TEA"})});
    for (const size_t level : {1, 2}) {
        Board().ShowReplayBombPopup({}, {});
        Play("wait ReplayLevelPayOrVideoPopup\nframes 30");
        // The popup covers the wheel, so the word is judged directly instead of being swiped.
        Board().WordValidation().Validate("TEA", true);
        WaitForEnd(level);
        EXPECT_FALSE(IsShown("ReplayLevelPayOrVideoPopup"));
        // There is no third level to go on to.
        if (level == 2)
            break;
        Scene().PlayNextLevel();
        WaitForWheel();
    }
}

TEST_F(LevelTest, ALevelThatNoModePlaysLeadsBackToTheMap) {
    Mode().MakeRules = [](BaseBoardController& board) {
        const bool isPlayed = board.Level().Level == kLevel;
        // No rules for any level but kLevel: the board cannot play the one after it.
        return isPlayed ? std::make_shared<ClassicGameModeManager>(board) : nullptr;
    };
    Open({Level("TEA", {"TEA"}), Stop()});
    Swipe("TEA");
    WaitForEnd();
    {
        // The expectation ends with this block, so the way through the next level and the direct
        // opening below must each log their own complaint.
        const Tests::ExpectedLog complaint("No game mode plays a level of the type NORMAL");
        Scene().PlayNextLevel();
        PlayUntil([this] { return !IsOnBoard(); });
    }
    const Tests::ExpectedLog complaint("No game mode plays a level of the type NORMAL");
    Ref<BoardSceneController> scene;
    UI::OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [&](BoardSceneController& opened) {
        opened.Init(kLevel + 1, nullptr, std::make_shared<TestHandlers>(SharedMode()), false);
        scene = &opened;
    });
    PlayUntil([&] { return scene.Get() != nullptr; });
    // The reference empties when the scene is destroyed. Waiting for it to be set first keeps the
    // starting null from passing as that.
    PlayUntil([&] { return scene.Get() == nullptr; });
}

TEST_F(LevelTest, StarsAreShownOnlyWhereTheLevelsEndPaysThem) {
    Mode().KeepsLevels = false;
    Open({Stop()});
    EXPECT_FALSE(Scene().TopBar().ButterflyPointsContainer().Object().IsActive());
    EXPECT_TRUE(Scene().TopBar().BonusWordsButton().Object().IsActive());
}

TEST_F(LevelTest, AnAnimationThatNeverEndsDoesNotHoldUpTheEnd) {
    GiveGlobals(R"({"board_animations_timeout_time": 2})");
    Open({Level("TEA", {"TEA"})});
    Tests::ExpectedLog timeout("Timeout reached waiting for board animation sequence wait-anims-level-completed");
    // Scales a tile to 1 over 1000 seconds. Without the limit of 2 set above, the end would wait
    // for it.
    TileAt(0, 0).LaunchSequence(Tween::ScaleTo(TileAt(0, 0), 1, 1000));
    SwipeOnly("TEA");
    WaitForEnd();
}

TEST_F(LevelTest, ATilesQueueGoesOnWhenASequenceDiesWithItsOwner) {
    Open({Stop()});
    SceneObject& owner = SceneObject::Create("owner");
    bool hasPlayed = false;
    TileAt(0, 0).LaunchSequence(Tween::ScaleTo(TileAt(0, 0), 1, 0.2f));
    // This sequence belongs to the tile's queue but animates another object, which is destroyed
    // below while the first is still to play. Its end never comes, and the third must start all
    // the same.
    TileAt(0, 0).LaunchSequence(Tween::ScaleTo(owner, 2, 1000));
    TileAt(0, 0).LaunchSequence(Tween::ScaleTo(TileAt(0, 0), 1, 0.2f), [&] { hasPlayed = true; });
    owner.Destroy();
    WaitForRest();
    EXPECT_TRUE(hasPlayed);
}

TEST_F(LevelTest, PopupsOfFeaturesComeOneAtATime) {
    Open({Stop()});
    int pushes = 0;
    const auto push = [&](ScreenCallback onCreated) {
        ++pushes;
        UI::OpenScreen(StandInScreen::kTemplate, std::move(onCreated));
        return true;
    };
    // Returning false means there is nothing to show, so the turn stays free for the next offer.
    Scene().TryAddExternalPopup([](ScreenCallback) { return false; });
    Scene().TryAddExternalPopup(push);
    Scene().TryAddExternalPopup(push);
    PlayUntil([this] { return Scene().HasExternalPopupsShowing(); });
    // Offers made while a popup has the turn are dropped, not kept for later: after it closes, the
    // count rises just by the new offer.
    Scene().TryAddExternalPopup(push);
    EXPECT_EQ(pushes, 1);

    const auto close = [this] {
        // Opening takes some frames, so closing at once could hit the board instead of the popup.
        PlayUntil([this] { return Scene().HasExternalPopupsShowing(); });
        UI::Screens().HideTop(true, true);
        PlayUntil([this] { return !Scene().HasExternalPopupsShowing(); });
    };
    close();
    Scene().TryAddExternalPopup(push);
    EXPECT_EQ(pushes, 2);

    close();
    Swipe("STOP");
    Swipe("TOP");
    SwipeOnly("POT");
    Scene().TryAddExternalPopup(push);
    EXPECT_EQ(pushes, 2) << "the level's end would take it away unread";
    WaitForEnd();
    // Once the end has come, the board accepts popups again.
    Scene().TryAddExternalPopup(push);
    EXPECT_EQ(pushes, 3);
}

} // namespace Lexmoor
