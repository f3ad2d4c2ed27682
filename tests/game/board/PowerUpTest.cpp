// Power-ups, and the guidance that points at them.

#include "game/board/collectibles/ICollectible.h"
#include "game/board/hints/HintManager.h"
#include "game/board/preview/WordPreview.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "tests/game/Fakes.h"
#include "tests/game/board/BoardTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/utils/Format.h"

#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

// Tests the power-ups on a running board, from how they are paid to which letters they show, and
// the arrow, glow and first letters that guide a stuck player. LateDictionary stands between the
// board and KnowingDictionary: a request is kept in Answer, which runs at once or, with IsLate
// set, when a test calls it. The fixture starts with no gold and no stock, so tests give the
// player what may be spent. Payment is checked by comparing gold, stock and letters shown before
// and after scripted taps.
struct LateDictionary : Tests::KnowingDictionary {
    void LoadDefinition(const std::string& dictionaryId, const std::vector<std::string>& words) override {
        // Copies the arguments, because the caller's may be gone by the time a test calls Answer.
        // A later request replaces one still held.
        Answer = [=, this] { KnowingDictionary::LoadDefinition(dictionaryId, words); };
        if (!IsLate)
            Answer();
    }

    bool IsLate = false;
    std::function<void()> Answer;
};

/// A dictionary that outlives the game.
struct WithDictionary {
    LateDictionary Definitions;
};

// WithDictionary comes first among the bases, so Definitions is built before BoardTest and
// destroyed after it; a member of this class would go too early.
class PowerUpTest : protected WithDictionary, public BoardTest {
protected:
    PowerUpTest() {
        GiveService<IGameDictionary>(Definitions);
        GivePlayer(R"({"resources": {"gold": 0, "hint_power_up": 0, "select_power_up": 0, "super_hint_power_up": 0}})");
    }

    // Replaces the amount rather than adding to it.
    static void Give(const std::string& resource, std::int64_t amount) { Player().Resources().Set(resource, amount); }
    int LettersShown() { return static_cast<int>(std::ranges::count_if(Board().TileList, &Tile::IsLetterRevealed)); }
    static StandInScreen& Dictionary() { return *Ref(UI::Screens().TopScreen()->Get<StandInScreen>()); }
};

struct PowerUp {
    const char* Resource;
    const char* Steps;
    int Price;
    int Letters;
};

} // namespace

TEST_F(PowerUpTest, EachIsPaidFromStockElseWithGoldElseNotUsed) {
    GiveGlobals(R"({"super_hint_max_letter": 2})");
    Open({Level("STREAMED", {"STREAMED", ".E...A.R", ".A...S.E", ".M...T.A", ".....E.M", ".....R.S"})});
    const PowerUp powerUps[] = {{"hint_power_up", "tap hint_button", 50, 1},
                                {"select_power_up", "tap select_button", 100, 1},
                                {"super_hint_power_up", "tap super_hint_button", 150, 2}};
    for (const PowerUp& powerUp : powerUps) {
        SCOPED_TRACE(powerUp.Resource);
        const auto use = [&] {
            const int before = LettersShown();
            Play(powerUp.Steps);
            // Select alone needs a second tap, on a lifted tile; when it is refused no tiles are
            // lifted.
            if (IsShown("lifted_tiles/1"))
                Play("tap lifted_tiles/1");
            PlayFor(1);
            return LettersShown() - before;
        };
        Give(powerUp.Resource, 1);
        // Enough for one purchase and 1 short of two: with a price of 50 it is 99. The first use
        // takes the stock, the second leaves 49, and the third is refused.
        Give("gold", 2 * powerUp.Price - 1);
        EXPECT_EQ(use(), powerUp.Letters);
        EXPECT_EQ(Owned(powerUp.Resource), 0);
        EXPECT_EQ(Owned("gold"), 2 * powerUp.Price - 1);
        EXPECT_EQ(use(), powerUp.Letters);
        EXPECT_EQ(use(), 0);
        EXPECT_EQ(Owned("gold"), powerUp.Price - 1);
    }
    EXPECT_EQ(Player().PlayerStatistics.UseHintPowerUp, 2);
}

TEST_F(PowerUpTest, OneThatCostsNothingShowsNoPrice) {
    GiveGlobals(R"({"hint_cost": {"gold": 0}})", "boosters");
    // Must exist before Open, as the complaint comes while the buttons are set up.
    const Tests::ExpectedLog complaint("Tried to set a PowerUpButton without cost");
    Open({Stop()});
    Play("hidden hint_button/price");
}

TEST_F(PowerUpTest, TwoQuickTapsBuyOneSuperHint) {
    Open({Level("STREAMED", {"STREAMED", ".E...A.R", ".A...S.E", ".M...T.A", ".....E.M", ".....R.S"})});
    Give("gold", 1000);
    const Vector2 button = CentreOf(*FindByPath("super_hint_button").at(0));
    const std::string tap = Format("tap {0} {1}\n", std::lround(button.x), std::lround(button.y));
    // Both taps go to a fixed spot. One purchase leaves 1000 - 150 = 850, and a tap 3 seconds
    // later may buy again, down to 700.
    Play(tap + tap);
    PlayFor(3);
    EXPECT_EQ(Owned("gold"), 850);
    Play(tap);
    EXPECT_EQ(Owned("gold"), 700);
}

TEST_F(PowerUpTest, ButtonsShowOnceTheyAreUnlockedWithStockOrPrice) {
    // Level 5 is past the 3 needed for hints but short of the 6 for select, whose button therefore
    // first shows on the next level. Stock, when there is some, takes the place of the price.
    GivePlayerAtLevel(5);
    GiveGlobals(R"({"min_level_for_hint": 3, "min_level_for_select_hint": 6})", "tutorials");
    Open({Level("TEA", {"TEA"}), Stop()}, 5);
    Play("hidden select_button\nexpect hint_button/price 50");
    Give("hint_power_up", 2);
    Play("expect hint_button/stock 2\nhidden hint_button/price");
    Swipe("TEA");
    WaitForEnd();
    Scene().PlayNextLevel();
    Play("wait select_button");
}

TEST_F(PowerUpTest, FirstLettersAreHintedBeforeSecondOnes) {
    GiveGlobals(R"({"super_hint_max_letter": 3})");
    Open({Stop()});
    Give("super_hint_power_up", 1);
    Play("tap super_hint_button\nframes 70");
    // S, T and P begin STOP, TOP and POT, so three hints go there. The O in the first row begins
    // no word and stays hidden.
    EXPECT_EQ(Shown(), "SToP/.o.o/.p.t");
}

TEST_F(PowerUpTest, AHintCompletesItsWordUnlessAnotherLetterGotThereFirst) {
    Open({Stop()});
    Board().Reveals().RevealTileAndCheckWords(TileAt(2, 1), HintAction::Hint);
    // STOP shows this T before the hint arrives, so the hint completes nothing. TOP still lacks
    // its O, and the next hint, which brings it, does complete the word.
    Board().Reveals().HintTile(TileAt(0, 1), Scene().Object(), 1, HintAction::HintAndReveal);
    Swipe("STOP");
    PlayFor(1.5);
    EXPECT_EQ(Shown(), "STOP/.o.o/.P.t");

    Board().Reveals().HintTile(TileAt(1, 1), Scene().Object(), 0, HintAction::HintAndReveal);
    PlayFor(1);
    EXPECT_EQ(Board().WordsFound, (std::vector<std::string>{"STOP", "TOP"}));
}

TEST_F(PowerUpTest, APaidLetterIsShownEvenWhenItsWordIsRefused) {
    GiveGlobals(R"({"super_hint_max_letter": 2147483647})"); // all of them
    Open({Level("TEA", {"TEA"})});
    // Makes the board refuse TEA when its last letter shows, which must not take back the letters
    // paid for.
    Board().BoardWordOverride = "EAT";
    Give("super_hint_power_up", 1);
    Play("tap super_hint_button\nframes 70");
    EXPECT_EQ(Shown(), "TEA");
}

TEST_F(PowerUpTest, PickingIsGivenUpForNothingAndEndsWithTheLevel) {
    Open({Stop()});
    Give("select_power_up", 1);
    Play("tap select_button\nexpect feedback \"" + Localized("select_a_tile") + "\"");
    EXPECT_FALSE(Scene().LetterSelector().Enabled());
    // Tapping the button again and Escape both give up, and Escape must not leave the board.
    // Picking is started again at the end of each pass, so the next way, and at last the failure,
    // finds it active.
    for (const char* way : {"tap select_button", "key Escape"}) {
        Play(std::string(way) + "\nhidden blocker\nwait left/select_button");
        EXPECT_TRUE(Scene().LetterSelector().Enabled() && !Scene().IsLeaving()) << way;
        Play("tap select_button\nwait blocker");
    }

    Board().FailLevel();
    Play("hidden blocker\nhidden feedback\nwait left/select_button");
    // The level is lost, so the wheel stays off although the picking is over.
    EXPECT_FALSE(Scene().LetterSelector().Enabled());
    EXPECT_EQ(Owned("select_power_up"), 1);
}

TEST_F(PowerUpTest, TheButtonToPickKeepsItsPlaceInAWindowOfAnotherShape) {
    Open({Stop()});
    Give("select_power_up", 1);
    // Measured from a neighbour, because a window of another shape moves both buttons.
    const auto aboveTheNext = [] {
        return CentreOf(*FindByPath("select_button").at(0)) - CentreOf(*FindByPath("definition_button").at(0));
    };
    const Vector2 before = aboveTheNext();
    Play("tap select_button\nwait blocker");
    Screen::Current().Resize({1080, 2200});
    Play("frames 2\ntap select_button\nhidden blocker");
    EXPECT_NEAR(aboveTheNext().y, before.y, 1);
    EXPECT_NEAR(aboveTheNext().x, before.x, 1);
}

TEST_F(PowerUpTest, TheButtonToPickKeepsItsSizeHoweverLongItIsPressed) {
    Open({Stop()});
    Give("select_power_up", 2);
    // Pressing for ten frames gives the button time to change its size before the release starts
    // the picking. A size kept from then would show at the end.
    for (int picks = 0; picks < 2; ++picks) {
        InputFrame finger;
        finger.mouse = CentreOf(*FindByPath("select_button").at(0));
        finger.buttons[InputFrame::Left] = true;
        for (int frame = 0; frame < 10; ++frame)
            Frame(finger);
        finger.buttons[InputFrame::Left] = false;
        Frame(finger);
        Play("tap lifted_tiles/1\nframes 60");
    }
    EXPECT_EQ(LettersShown(), 2);
    EXPECT_EQ(FindByPath("select_button").at(0)->GetTransform().LocalScale().x, 1);
}

/// Has its tiles on a panel, which isn't the board's own layer, and takes its time over a word.
class PanelMode : public ClassicGameModeManager {
public:
    explicit PanelMode(BaseBoardController& board) : ClassicGameModeManager(board), _view(board) {}
    GameModeView& View() override { return _view; }

private:
    struct PanelView : GameModeView {
        explicit PanelView(BaseBoardController& board) : GameModeView(board) {
            SceneObject& panel = SceneObject::Create("panel", board.Config.ModeLayer);
            panel.GetTransform().Stretch();
            panel.GetTransform().SetAnchorMax({1, 0.8f});
            Tiles = &SceneObject::Create("answer", &panel);
            Tiles->GetTransform().Stretch();
        }
        SceneObject& TilesBackLayer() const override { return *Tiles; }
        float InitiatePauseBeforeTileTravelAnimation(const WordData*) override { return 1; }

        Ref<SceneObject> Tiles;
    } _view;
};

TEST_F(PowerUpTest, TilesToPickFromStayWhereTheyAreWhateverTheyLieOn) {
    Mode().MakeRules = [](BaseBoardController& board) { return std::make_shared<PanelMode>(board); };
    Open({Stop(R"([{"resource": {"type": "gold", "amount": 1, "pos": [0, 1]}}])")});
    Give("select_power_up", 1);
    const Vector3 before = TileAt(0, 1).Center();
    Play("tap select_button\nwait lifted_tiles/tile_0_1");
    EXPECT_LT((TileAt(0, 1).Center() - before).Length(), 0.001f);

    Screen::Current().Resize({1080, 2200});
    Play("frames 2");
    const Vector3 lifted = TileAt(0, 1).Center();
    // The collectible has to follow its lifted tile to the new place; depth is left out of the
    // comparison, as the two may differ in it.
    EXPECT_LT((TileAt(0, 1).Collectible()->GetTransform().Position() - lifted).XY().Length(), 0.001f);
    Play("tap select_button\nwait answer/tile_0_1");
    EXPECT_LT((TileAt(0, 1).Center() - lifted).Length(), 0.001f);

    SwipeOnly("STOP");
    PlayFor(0.9);
    EXPECT_EQ(Shown(), "stop/.o.o/.p.t") << "the mode pauses first";
    WaitForRest();
    EXPECT_EQ(Shown(), "STOP/.o.o/.p.t");
}

TEST_F(PowerUpTest, AHintMayBringPointsButNotInARepeatedLevel) {
    GiveGlobals(R"({"hint_score": 2})");
    Open({Level("TEA", {"TEA"})});
    Give("hint_power_up", 9);
    Play("tap hint_button\nframes 180");
    EXPECT_EQ(Points(), 2);
    Play("tap hint_button\nframes 60\ntap hint_button");
    WaitForEnd();
    // Three hints of 2 points and 1 for the word make 7.
    EXPECT_EQ(Points(), 3 * 2 + 1) << "also for the letter that wins";

    Scene().ReplayCurrentLevel();
    WaitForWheel();
    Play("tap hint_button\nframes 180");
    EXPECT_EQ(Points(), 0);
}

TEST_F(PowerUpTest, ABombThatExplodesEndsThePicking) {
    Open({Stop(R"([{"bomb": {"tries": 2, "pos": [2, 3]}}])")});
    Give("gold", 100);
    // Shows the O and P of TOP, so that it lacks just the T, which STOP brings. The two words use
    // up the bomb's 2 tries.
    for (const int row : {1, 2})
        Board().Reveals().RevealTileAndCheckWords(TileAt(row, 1), HintAction::Hint);
    SwipeOnly("STOP"); // completes TOP when it has landed, the bomb's last try
    // There is no stock, so select would cost gold. The picking must end without taking it, as the
    // gold goes to the offer in the popup, which leaves none.
    Play("tap select_button\nwait ReplayLevelPayOrVideoPopup/pay\nframes 30\ntap ReplayLevelPayOrVideoPopup/pay\n"
         "gone ReplayLevelPayOrVideoPopup\nframes 60\nhidden blocker");
    EXPECT_FALSE(IsShown("lifted_tiles/1"));
    EXPECT_EQ(Owned("gold"), 0);
}

TEST_F(PowerUpTest, DefinitionsAreSoldLongestFirstAndOnlyWhileThereIsOne) {
    Open({Level("TEAS", {"SEAT", "...E", "...A"})});
    Give("gold", 100);
    Definitions.IsOnline = false;
    Play("tap definition_button\nexpect \"" + Localized("board.definitions_offline") + "\"");
    EXPECT_EQ(Owned("gold"), 100);

    Definitions.IsOnline = true;
    // The longer word comes first. Two definitions leave 100 - 2 * 30 = 40, and the direct call
    // further down must change nothing once both are sold.
    for (const char* word : {"SEAT", "TEA"}) {
        Play("tap definition_button\nframes 5");
        EXPECT_EQ(Dictionary().HiddenWords, std::vector<std::string>{word});
        Play("key Escape\nframes 5");
    }
    Play("hidden definition_button");
    Scene().DefinitionPowerUp();
    EXPECT_EQ(Owned("gold"), 40);

    Swipe("TEA");
    CloseAndResume();
    // SEAT stays bought after the restart, while TEA, now found, has left the list and opens from
    // its tile.
    EXPECT_EQ(Board().Definitions().DefinitionBoosterWords(), std::vector<std::string>{"SEAT"});
    Play("tap tile_1_3\nframes 5");
    EXPECT_EQ(Dictionary().Words, std::vector<std::string>{"TEA"});
    EXPECT_EQ(Dictionary().Target->Name(), "home") << "behind which the dictionary is found again";
}

TEST_F(PowerUpTest, NobodyPaysForAnEmptyPage) {
    // SEAT would come first but has no definition, so one tap goes on to TEA; with both used up
    // the next tap is free.
    Definitions.Unknown = {"SEAT"};
    Open({Level("TEAS", {"SEAT", "...E", "...A"})});
    Give("gold", 100);
    Play("tap definition_button\nframes 5");
    EXPECT_EQ(Dictionary().HiddenWords, std::vector<std::string>{"TEA"});
    Play("key Escape\nframes 5");
    const std::int64_t gold = Owned("gold");
    Play("tap definition_button\nexpect \"" + Localized("board.definitions_none") + "\"");
    EXPECT_EQ(Owned("gold"), gold);
}

TEST_F(PowerUpTest, AnAnswerOfTheDictionaryLeavesAFlyingHintAlone) {
    Definitions.Unknown = {"SEAT", "TEA"};
    Definitions.IsLate = true;
    Open({Level("TEAS", {"SEAT", "...E", "...A"})});
    Give("gold", 1000);
    const std::string tap = TapStep(CentreOf(*FindByPath("hint_button").at(0)));
    // The hint is bought while the dictionary's answer is still due. The answer must not free the
    // buttons, or the second tap would buy another: 1000 - 50 = 950.
    Play("tap definition_button\n" + tap);
    Definitions.Answer();
    Play(tap + "frames 180");
    EXPECT_EQ(Owned("gold"), 950);
    Play("tap definition_button\n" + tap);
    EXPECT_EQ(Owned("gold"), 900);
}

TEST_F(PowerUpTest, TimedHintsAndHintsForFailuresNeedNoButton) {
    GiveGlobals(R"({"timed_hint_interval": {"normal": 3}})");
    Mode().MakeRules = [](BaseBoardController& board) {
        auto rules = std::make_shared<ClassicGameModeManager>(board);
        rules->HintsOnFail = 2;
        return rules;
    };
    Open({Stop()});
    EXPECT_EQ(LettersShown(), 0);
    // Less than the 3 seconds of the interval, part of which passes before Open returns.
    PlayFor(2.5);
    EXPECT_EQ(LettersShown(), 1);
    // A wrong word brings the 2 of HintsOnFail: 1 + 2 = 3 letters.
    Swipe("TSP");
    EXPECT_EQ(LettersShown(), 3);
}

TEST_F(PowerUpTest, AnIdlePlayerIsShownTheArrowAndThenFirstLetters) {
    GiveGlobals(R"({"hint_activation_timer": 2, "hint_repeat_activation_timer": 5, "hint_duration": 1})");
    Open({Stop()});
    Give("select_power_up", 1);
    Play("wait hint_arrow\nwait select_button/glow\ngone hint_arrow\nhidden select_button/glow");
    Play("expect preview/word ST__");
    EXPECT_EQ(FindByPath("select_button/icon")[0]->GetTransform().LocalAngle(), 0);
}

TEST_F(PowerUpTest, TheArrowStaysAtItsButtonInAWindowOfAnotherShape) {
    GiveGlobals(R"({"hint_activation_timer": 1, "hint_duration": -1, "hint_first_letters_active": false})");
    Open({Stop()});
    Give("select_power_up", 1);
    Play("wait hint_arrow");
    Screen::Current().Resize({1080, 2400});
    // The arrow moves to and fro, so a single frame says little; its nearest point over 180 frames
    // is taken.
    float nearest = 100;
    for (int frame = 0; frame < 180; ++frame) {
        Play("frames 1");
        const Vector3 way = FindByPath("hint_arrow").at(0)->GetTransform().Position() -
                            FindByPath("select_button").at(0)->GetTransform().Position();
        nearest = std::min(nearest, way.XY().Length());
    }
    EXPECT_LT(nearest, 0.02f);
}

TEST_F(PowerUpTest, TouchingTheWheelEndsTheFirstLettersAndLeavesNoTrace) {
    Open({Stop()});
    const LetterBox& box = *Scene().LetterSelector().FindLetterBox("S");
    Scene().Hints().HintFirstLetters();
    // Interrupts the hint while S is grown. POT has no S, so whatever its box still shows
    // afterwards would come from the hint.
    PlayUntil([&] { return box.GetTransform().LocalScale().x > 1.2f; });
    SwipeOnly("POT");
    EXPECT_EQ(box.GetTransform().LocalScale().x, 1);
    EXPECT_EQ(box.Label().GetColor(), box.Colors().NormalText);
    EXPECT_EQ(TextOf("preview/word"), "POT");
    EXPECT_EQ(FindByPath("preview/word")[0]->Get<Text>()->GetColor(), box.Colors().SelectedText);
    EXPECT_FALSE(IsShown("preview/bulb"));
}

TEST_F(PowerUpTest, WrongWordsBringGuidanceAndProgressOrAPopupTakesItAway) {
    GiveGlobals(R"({"fail_count_before_hint": 2, "hint_first_letters_active": false, "hint_activation_timer": 3})");
    Open({Stop()});
    Swipe("TSP");
    EXPECT_FALSE(IsShown("hint_arrow"));
    // The second failure reaches the threshold of 2, even with the same wrong word; a right one
    // clears the guidance.
    Swipe("TSP");
    EXPECT_TRUE(IsShown("hint_button/glow"));
    Swipe("TOP");
    EXPECT_FALSE(IsShown("hint_arrow"));

    Play("wait hint_arrow");
    UI::OpenScreen(StandInScreen::kTemplate);
    PlayFor(0.1);
    EXPECT_FALSE(IsShown("hint_arrow"));
    // The screen on top holds one lock, which closing it must give back.
    EXPECT_EQ(Scene().Hints().LockCount(), 1);
    Play("key Escape\nframes 5");
    EXPECT_EQ(Scene().Hints().LockCount(), 0);
}

TEST_F(PowerUpTest, AThresholdOfNoFailuresDoesNotGoRoundForEver) {
    // With 0 the threshold is met from the start, so ending the guidance could set it off again at
    // once, without end. The state has to settle.
    GiveGlobals(R"({"fail_count_before_hint": 0})");
    Open({Stop()});
    Swipe("TOP");
    EXPECT_EQ(Scene().Hints().CurrentState(), HintManager::State::ACTIVE);
}

} // namespace Lexmoor
