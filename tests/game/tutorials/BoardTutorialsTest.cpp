/*
 * Plays the lessons that are shown on the board, from the first swipe to the daily puzzle.
 * OpenLevel names the lessons still pending, the test then swipes and taps as a player would, and
 * ExpectDone checks that the lesson was recorded once and the board was given back. Two things
 * tell how a lesson stands: BoardWordOverride, the word it asks for and empty if it asks for none,
 * and the Spotlight objects, which hold the parts lifted out of the board while it runs.
 * Interrupted lessons are checked for the opposite: no record, but a free board all the same.
 */
#include "game/board/collectibles/ICollectible.h"
#include "game/board/hints/HintManager.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/tutorials/board/AnimationHelper.h"
#include "game/tutorials/board/ButtonSteps.h"
#include "game/tutorials/board/StepParts.h"
#include "game/tutorials/board/WordSteps.h"
#include "tests/game/Fakes.h"
#include "tests/game/tutorials/TutorialTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/utils/Format.h"

#include "engine/assets/Template.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Of tests/levels.json.
constexpr int kBonusWordLevel = 5, kSelectLevel = 8, kCoinsLevel = 10, kDefinitionLevel = 18, kSquirrelLevel = 22,
              kBombLevel = 27;

// Writes down each call as a word and a space, so one comparison of Heard covers order, repeats
// and calls that should not have come.
class Listener : public Object, public IBoardTutorialListener {
public:
    void OnDispatcherInit(IBoardTutorialDispatcher&) override { Heard += "init "; }
    void OnDispatcherDestroy(IBoardTutorialDispatcher&) override { Heard += "destroy "; }
    void OnBoardTutorialStart() override { Heard += "start "; }
    void OnBoardTutorialEnd() override { Heard += "end "; }

    std::string Heard;
};

class BoardTutorialsTest : public TutorialTest {
protected:
    // Runs while the fakes below still exist, as members are destroyed after the body.
    ~BoardTutorialsTest() override { End(); }

    /// The tutorial is recorded, and the board is as it was.
    void ExpectDone(TriggeredTutorialType type) {
        // The end may take some frames, so it is awaited before anything is checked. The count
        // must be exactly one: a second record would be as wrong as none.
        PlayUntil([] { return !Scene().IsTutorialRunning(); });
        EXPECT_EQ(TimesRecorded(type), 1);
        ExpectBoardIsFree();
    }
    static void ExpectBoardIsFree() {
        EXPECT_EQ(Board().BoardWordOverride, "");
        EXPECT_TRUE(Scene().TopBar().Object().IsActive());
        // Lifted parts are children of a spotlight, so one without children has put them back.
        // Inactive spotlights are searched, too, since a part left in a hidden one would be lost
        // from the board.
        for (const Spotlight* spotlight : Scene().Object().GetAllInChildren<Spotlight>(Search::WithInactive))
            EXPECT_EQ(spotlight->Object().ChildCount(), 0);
        EXPECT_TRUE(Scene().LetterSelector().Object().IsActiveInHierarchy());
    }
    // Lifting moves a part under a spotlight in the scene's tree, so its parents tell whether it
    // is lifted.
    static bool IsLifted(const Component& part) { return part.Object().GetInParents<Spotlight>(); }
    // Throws when the level has none of that type, so a test fails here and not on a bad
    // reference.
    static ICollectible& First(CollectibleType type) { return *Board().Collectibles().GetAllCollectibles(type).at(0); }
    static float HandAlpha() { return FindByPath("hand_tutorial/pointing/hand").at(0)->Get<Image>()->Alpha(); }

    // Not registered by the fixture: a test that needs one of these hands it to GiveService before
    // it opens its level.
    Listener _listener;
    Tests::FakeConnectivity _online;
    Tests::FakeSession _session;
    Tests::FakeSharing _sharing;
    Tests::KnowingDictionary _dictionary;
    Tests::FakeAnalytics _analytics;
};

TEST_F(BoardTutorialsTest, TheHandLeadsThroughEveryWordOfTheFirstLevel) {
    GiveService<ServerEvents::IGameEventTracker>(_analytics);
    OpenLevel(1, {FIRST_HAND_TUTORIAL, BONUS_WORD});
    EXPECT_EQ(Board().BoardWordOverride, "CAT");
    EXPECT_FALSE(Scene().TopBar().Object().IsActive());
    EXPECT_FALSE(IsShown("hint_button") || IsShown("wheel_shuffle_button") || IsShown("help_button"));
    PlayUntil([] { return HandAlpha() == 1; });

    // Neither Escape nor another word of the level gets past the lesson: ACT is in the level, but
    // isn't counted while CAT is asked for.
    Play("key Escape");
    Swipe("ACT");
    EXPECT_TRUE(Board().WordsFound.empty());
    EXPECT_EQ(HandAlpha(), 0) << "it begins again";
    PlayUntil([] { return HandAlpha() == 1; });

    const auto tilesOf = [](const char* word) { return Board().GetWordTiles(*Board().Level().FindWord(word)); };
    // Puts gold on the tiles of ACT that CAT doesn't share. On a shared tile it would already be
    // in play with the first word, and the check of what is lifted with ACT needs it still lying
    // there.
    for (const Ref<Tile>& tile : tilesOf("ACT"))
        if (std::ranges::count(tilesOf("CAT"), tile) == 0)
            tile->SpawnCollectible(std::make_shared<ResourceCollectibleModel>(Json(R"({"type": "gold", "amount": 5})"),
                                                                              tile->BoardPosition()));
    const size_t tracked = _analytics.Funnel.size();
    Swipe("CAT");
    EXPECT_EQ(Board().BoardWordOverride, "") << "its letters land first";
    // The second word is asked for once the letters of the first have landed, so the override is
    // empty for a moment and has to be awaited.
    PlayUntil([] { return Board().BoardWordOverride == "ACT"; });
    EXPECT_NE(TextOf("hand_tutorial/note").find("ACT"), std::string::npos);
    // ACT has three tiles, and exactly those are up: the ones that belong to CAT alone have gone
    // back.
    EXPECT_EQ(std::ranges::count_if(Board().TileList, [](const Ref<Tile>& tile) { return IsLifted(*tile); }), 3);
    EXPECT_TRUE(IsLifted(First(CollectibleType::RESOURCE))) << "what lies on them, too";
    Swipe("ACT");
    ExpectDone(FIRST_HAND_TUTORIAL);
    // Two words were found since the count was taken, and two funnel steps came with them.
    EXPECT_EQ(_analytics.Funnel.size(), tracked + 2);
    EXPECT_FALSE(IsShown("top_bar/home") || IsShown("top_bar/bonus_words"));

    Play("tap next_button\nexpect \"" + Localized("campaign_language_level", 2) + "\"");
    EXPECT_TRUE(IsShown("top_bar/home"));
    EXPECT_FALSE(Scene().IsTutorialRunning());
}

TEST_F(BoardTutorialsTest, ALessonWaitsForThePopupThatWasOpenedBeforeIt) {
    // Loads the level without OpenLevel, so that the popup can be opened before the lesson has
    // begun.
    GivePending({FIRST_HAND_TUTORIAL});
    GivePlayerAtLevel(1);
    Load();
    PlayUntil([] { return FindScene() && IsShown("top_bar/home"); });
    // The 200 frames give the lesson ample time to start by mistake under the popup.
    Play("tap top_bar/home\nwait MoreButtonPopup\nframes 200");
    EXPECT_FALSE(Scene().IsTutorialRunning());
    Play("key Escape\ngone MoreButtonPopup");
    PlayUntil([] { return Scene().IsTutorialRunning(); });
}

TEST_F(BoardTutorialsTest, WhatIsLiftedFollowsTheWindow) {
    // DOG isn't in the level. The lesson must then fall back on a word that is, or it could never
    // be completed.
    GiveGlobals(R"({"tutorial_first_level_word_en": "DOG"})", "tutorials");
    OpenLevel(1, {FIRST_HAND_TUTORIAL});
    EXPECT_TRUE(Board().Level().FindWord(Board().BoardWordOverride)) << "any word will do for one that is missing";

    Screen::Current().Resize({900, 2000});
    Play("frames 3");
    // Lists the letter wheel and then the tiles in the board's order, so the same index means the
    // same part in both lists.
    const auto places = [] {
        std::vector<Vector3> all{Scene().LetterSelector().GetTransform().Position()};
        for (const Ref<Tile>& tile : Board().TileList)
            all.push_back(tile->Center());
        return all;
    };
    const auto lifted = places();
    // Abandon puts the parts back into the board's own layout. If they had not followed the new
    // window size while lifted, they would jump now.
    Scene().Object().GetInChildren<FirstLevelTutorialStep>()->Abandon();
    for (size_t i = 0; i < lifted.size(); ++i)
        EXPECT_LT((lifted[i] - places()[i]).Length(), 0.001f);
}

TEST_F(BoardTutorialsTest, ASwipeThatIsDroppedBringsTheLessonBack) {
    OpenLevel(1, {FIRST_HAND_TUTORIAL});
    const auto note = [] { return FindByPath("hand_tutorial/message").at(0)->Get<CanvasGroup>()->Alpha(); };
    PlayUntil([&] { return note() == 1; });
    // Frames are fed by hand because the finger must stay down: it rests on the letter C and the
    // swipe is never finished.
    InputFrame finger;
    finger.buttons[InputFrame::Left] = true;
    finger.mouse = CentreOf(*FindByPath("wheel/C").at(0));
    for (int frame = 0; frame < 30; ++frame)
        Frame(finger);
    EXPECT_EQ(note(), 0);
    // No button and no pointer any more, so the swipe is dropped instead of being let go over a
    // letter. The note, faded out during the swipe, has to return.
    InputFrame lost;
    lost.hasMouse = false;
    Frame(lost);
    PlayFor(0.5);
    EXPECT_EQ(note(), 1);
}

TEST_F(BoardTutorialsTest, ATilesArrowFollowsTheWindow) {
    OpenLevel(kSquirrelLevel, {SQUIRREL});
    Play("wait tile_arrow");
    Screen::Current().Resize({900, 2000});
    Play("frames 60");
    const SceneObject& arrow = *FindByPath("tile_arrow").at(0);
    // The arrow hangs under its tile, so its distance from the parent shows whether it moved
    // along. Only the horizontal part is measured.
    const float away = std::abs(arrow.GetTransform().Position().x - arrow.Parent()->GetTransform().Position().x);
    EXPECT_LT(away, 0.001f);
}

TEST_F(BoardTutorialsTest, ArrowsAlsoSwingInTheWorldAndDockInTheMiddle) {
    OpenLevel(2, {});
    SceneObject& holder = SceneObject::Create("holder", &Scene().Object());
    // The parent is turned by 90 degrees to tell the axes apart: a swing along the arrow's own y
    // would show up in the world's x. The check wants it in the world's y.
    holder.GetTransform().SetLocalAngle(90);
    Image& arrow = SceneObject::Create("arrow", &holder).Add<Image>();
    const Vector3 rest = arrow.GetTransform().Position();
    AnimationHelper::AnimationArrow(arrow, {0, 1}, 1, false);
    PlayFor(0.5);
    EXPECT_NEAR(arrow.GetTransform().Position().y, rest.y + 1, 0.05);
    // Stopping in mid-swing has to bring the arrow back to where it started, not leave it at the
    // offset.
    AnimationHelper::StopArrowAnimation(arrow);
    EXPECT_LT((arrow.GetTransform().Position() - rest).Length(), 0.001f);
    // The rectangle starts at (-10, 0) and is 20 wide and 40 high, so its middle is -10 + 10 = 0
    // across and 0 + 20 = 20 up.
    EXPECT_EQ(AnimationHelper::ComputePosition({-10, 0, 20, 40}, AnimationHelper::ArrowDock::MIDDLE), (Vector2{0, 20}));
}

TEST_F(BoardTutorialsTest, AnInterruptedTutorialComesAgainAndADoneOneDoesNot) {
    GiveService<IBoardTutorialListener>(_listener);
    OpenLevel(3, {HINT_BOOSTER});
    // Leaves the game while the lesson is running. It has not been recorded, so it must be there
    // again after the reload.
    Play("background 1");
    LoadIntoLevel();
    ASSERT_TRUE(Scene().IsTutorialRunning());

    // Forgets what was heard up to here, so the comparison below sees just the end of this lesson
    // and of its scene.
    _listener.Heard.clear();
    // Taken while the lesson holds a lock of its own on the hints, which is why one fewer is
    // expected afterwards.
    const size_t locks = Board().Hints().LockCount();
    // A press on another button doesn't end the lesson.
    Play("tap wheel_shuffle_button\nframes 5");
    EXPECT_TRUE(Scene().IsTutorialRunning());
    Play("tap got_it\nframes 2");
    ExpectDone(HINT_BOOSTER);
    EXPECT_EQ(Board().Hints().LockCount(), locks - 1);
    Scene().Close();
    PlayUntil([this] { return _listener.Heard == "end destroy "; });

    Play("background 1");
    LoadIntoLevel();
    EXPECT_FALSE(Scene().IsTutorialRunning());
    // Looks for inactive steps, too: a finished lesson shouldn't even be created.
    EXPECT_FALSE(Scene().Object().GetInChildren<TutorialStep>(Search::WithInactive));
}

// One case: the lesson, the level that teaches it, and the button that ends it.
struct Booster {
    TriggeredTutorialType Type;
    int Level;
    const char* Button;
    /// What a press uses up.
    const char* Stock;
};

class BoosterTutorialTest : public BoardTutorialsTest, public testing::WithParamInterface<Booster> {};

TEST_P(BoosterTutorialTest, ItsButtonDoesItsWorkAndEndsIt) {
    const auto [type, level, button, stock] = GetParam();
    GiveService<Connectivity::IConnectivityWatcher>(_online);
    GiveService<Connectivity::ISessionWatcher>(_session);
    GiveService<IShareController>(_sharing);
    GiveService<IGameDictionary>(_dictionary);
    // Five lessons are pending each time. The level decides which of them runs, and ExpectDone
    // fails if it was another one.
    OpenLevel(level, {HINT_BOOSTER, LIGHTNING_BOOSTER, SOCIAL_HELP, DEFINITION_BOOSTER, SELECT_HINT_BOOSTER});
    ASSERT_TRUE(Scene().IsTutorialRunning());
    const std::int64_t owned = Owned(stock);

    Play(std::string("tap ") + button + "\nframes 30");
    ExpectDone(type);
    // A button that has a stock must have lowered it. One that has none shows its work by putting
    // another screen above the board.
    if (*stock)
        EXPECT_LT(Owned(stock), owned);
    else
        EXPECT_NE(UI::Screens().TopScreen(), &Scene().UiScreen());
}

// The cases are named after their buttons, so these must differ and consist of letters, digits and
// underscores, as GoogleTest demands of names.
INSTANTIATE_TEST_SUITE_P(
    , BoosterTutorialTest,
    testing::Values(Booster{TriggeredTutorialType::HINT_BOOSTER, 3, "hint_button", "hint_power_up"},
                    Booster{TriggeredTutorialType::LIGHTNING_BOOSTER, 12, "super_hint_button", "super_hint_power_up"},
                    Booster{TriggeredTutorialType::SOCIAL_HELP, 15, "help_button", ""},
                    Booster{TriggeredTutorialType::DEFINITION_BOOSTER, kDefinitionLevel, "definition_button", "gold"}),
    [](const auto& info) { return std::string(info.param.Button); });

TEST_F(BoardTutorialsTest, AskingAFriendIsNeitherTaughtNorOfferedWithoutSharing) {
    Tests::FakeSharing sharing;
    // Level 15 does teach this in the booster cases above, so sharing is what makes the difference
    // here.
    sharing.CanShare = false;
    GiveService<IShareController>(sharing);
    OpenLevel(15, {SOCIAL_HELP});
    EXPECT_FALSE(Scene().IsTutorialRunning() || IsShown("help_button"));
}

TEST_F(BoardTutorialsTest, DefinitionsAreNotTaughtOfflineAndNothingAfterItsLevel) {
    // The booster cases teach definitions at this level after registering the connection's fakes.
    // None is registered here. The other three lessons are pending, but this isn't their level, so
    // they mustn't step in.
    OpenLevel(kDefinitionLevel, {DEFINITION_BOOSTER, HINT_BOOSTER, FIRST_HAND_TUTORIAL, FIRST_DAILY_PUZZLE});
    EXPECT_FALSE(Scene().IsTutorialRunning());
}

TEST_F(BoardTutorialsTest, AnyTileEndsThePicking) {
    OpenLevel(kSelectLevel, {SELECT_HINT_BOOSTER});
    Play("tap try_select\nwait tile_arrow\nframes 30");
    // The arrow hangs below the tile that it recommends, so the tile is found among its parents.
    const Tile& suggested = *FindByPath("tile_arrow").at(0)->GetInParents<Tile>();
    EXPECT_EQ(&suggested, TileBoardHelper::GetIntersectionTiles(Board()).at(0));

    // Tapped by pixel and not by name, so the press lands on whatever lies on top at that place.
    const Vector2 button = Screen::Current().ToPixel(FindByPath("select_button").at(0)->GetTransform().Position());
    Play(Format("tap {0} {1}", static_cast<int>(button.x), static_cast<int>(button.y)));
    // The letters stay disabled as long as a tile is being picked, so this shows that the press
    // has not ended it.
    EXPECT_FALSE(Scene().LetterSelector().Enabled()) << "the picking can't be given up";

    // Picks a tile other than the recommended one: the advice must not be a duty.
    Tile& other = *Board().TileList.back();
    Play("tap " + other.Name());
    ExpectDone(SELECT_HINT_BOOSTER);
    PlayUntil([&] { return other.IsLetterRevealed(); });
    EXPECT_EQ(Owned("select_power_up"), 0);
    // The recommended tile was lifted and has to be back among its fellows, under the same parent
    // as the picked one.
    EXPECT_EQ(suggested.Object().Parent(), other.Object().Parent());
    EXPECT_TRUE(Scene().LetterSelector().Enabled());
    EXPECT_FALSE(IsShown("tile_arrow"));
}

TEST_F(BoardTutorialsTest, ATutorialThatEndsAtOnceIsHeardInOrderAndMakesWayForTheNext) {
    // With none of the power-up in stock the first lesson can't be carried out. It ends as soon as
    // it starts and logs this.
    const Tests::ExpectedLog log("the user doesnt have the power up resource");
    GiveService<IBoardTutorialListener>(_listener);
    GivePlayer(R"({"resources": {"select_power_up": 0, "firefly_power_up": 2}})");
    OpenLevel(kSelectLevel, {SELECT_HINT_BOOSTER, FIREFLY_BOOSTER});
    // The first lesson has started and ended, the second has started and is still running. The
    // first counts as recorded although nothing was taught.
    EXPECT_EQ(_listener.Heard, "init start end start ");
    EXPECT_EQ(TimesRecorded(SELECT_HINT_BOOSTER), 1);
}

TEST_F(BoardTutorialsTest, FirefliesWaitForTheirTutorial) {
    GivePlayer(R"({"resources": {"firefly_power_up": 2}})");
    OpenLevel(14, {FIREFLY_BOOSTER});
    // Two fireflies are owned, so the swarm shows 2. In the 60 frames that follow, none may set
    // off or be spent.
    Play("expect swarm 2\nframes 60");
    EXPECT_EQ(Owned("firefly_power_up"), 2);
    Play("tap swarm");
    ExpectDone(FIREFLY_BOOSTER);
    // The stock goes down some time after the tap, so this waits instead of checking at once.
    PlayUntil([] { return Owned("firefly_power_up") < 2; });
}

TEST_F(BoardTutorialsTest, TheFirstBonusWordBringsItsButton) {
    OpenLevel(kBonusWordLevel, {BONUS_WORD});
    // TOP starts no lesson and shows no button. SPOT is the bonus word that does, and the counter
    // then reads 1 of 5.
    Swipe("TOP");
    EXPECT_FALSE(Scene().IsTutorialRunning() || IsShown("bonus_words"));
    Swipe("SPOT");
    Play("expect \"" + Localized("bonus_words_amount_collected", 1, 5) +
         "\"\nframes 30\ntap bonus_words\nwait BonusWordsPopup");
    ExpectDone(BONUS_WORD);
    Play("tap 20 20\nframes 90");
    EXPECT_TRUE(IsShown("top_bar/bonus_words"));
    // The button must be back at exactly its normal size, with no scaling left over from the
    // lesson.
    EXPECT_EQ(Scene().TopBar().BonusWordsButton().GetTransform().LocalScale().x, 1);
}

TEST_F(BoardTutorialsTest, ABonusWordAfterTheLastWordLeavesNoLessonBehindTheLevelsEnd) {
    OpenLevel(kBonusWordLevel, {BONUS_WORD});
    Swipe("SPOT");
    ASSERT_TRUE(Scene().IsTutorialRunning());
    // Ends the level directly, with the lesson still open. It has to be cleared away without being
    // recorded, as nobody got to finish it.
    Board().LevelWin();
    EXPECT_FALSE(Scene().IsTutorialRunning());
    EXPECT_EQ(TimesRecorded(BONUS_WORD), 0);
    ExpectBoardIsFree();
}

TEST_F(BoardTutorialsTest, ABonusWordThatFillsTheBarIsNotExplained) {
    // The bar takes five. With four already in it, SPOT makes it full, and the lesson stays away.
    GivePlayer(R"({"resources": {"bonus_words": 4}})");
    OpenLevel(kBonusWordLevel, {BONUS_WORD});
    Swipe("SPOT");
    EXPECT_EQ(Player().Resources().Get(ResourceType::BONUS_WORD), 5);
    EXPECT_FALSE(Scene().IsTutorialRunning());
}

TEST_F(BoardTutorialsTest, ATutorialHoldsBackOthersInItsLevelButNoPopupOfTheMap) {
    // Lowers the level from which the game asks for a rating, so that this popup is due on the
    // map.
    GiveGlobals(R"({"rate_min_level": 1})");
    OpenLevel(kCoinsLevel, {COINS_WORD, BONUS_WORD});
    Play("tap got_it");
    ExpectDone(COINS_WORD);
    // A bonus word is found and its lesson is pending, but this level has already had one lesson.
    Swipe("ARTS");
    EXPECT_EQ(Player().Resources().Get(ResourceType::BONUS_WORD), 1);
    EXPECT_FALSE(Scene().IsTutorialRunning());

    // Back on the map the popup comes as usual, so the restriction ends with the level.
    Scene().Close();
    Play("expect \"" + Localized("rate_title") + "\"\ntap cancel");
    Settle();
}

TEST_F(BoardTutorialsTest, CoinsAreLiftedAndPutBack) {
    OpenLevel(kCoinsLevel, {COINS_WORD});
    // The reference is kept across the lesson, so it is the same coin that is lifted and later
    // found under its spawner again.
    ICollectible& coin = First(CollectibleType::RESOURCE);
    EXPECT_TRUE(IsLifted(coin));
    Play("tap got_it");
    ExpectDone(COINS_WORD);
    EXPECT_TRUE(coin.Object().Parent()->Get<CollectibleSpawner>());
}

TEST_F(BoardTutorialsTest, TheSquirrelIsExplainedAndThenCaught) {
    OpenLevel(kSquirrelLevel, {SQUIRREL}); // its step is the bomb's, too, whose tutorial is done
    Play("tap got_it\nframes 2");
    ASSERT_NE(Board().BoardWordOverride, "");
    // Swipes whichever of the two words isn't asked for. It must not be counted, not even after 90
    // frames.
    Swipe(Board().BoardWordOverride == "THE" ? "ATE" : "THE");
    Play("frames 90");
    EXPECT_TRUE(Board().WordsFound.empty());

    // Read again after the wrong word, because the squirrel may have moved and the word asked for
    // has to be the one on its present tile.
    const std::string word = Board().BoardWordOverride;
    EXPECT_EQ(word, Board().GetWordFromTile(*First(CollectibleType::SQUIRREL).GetTile())) << "wherever it is by now";
    EXPECT_NE(TextOf("special_tile_tutorial/note").find(word), std::string::npos);
    Swipe(word);
    ExpectDone(SQUIRREL);
    PlayUntil([] { return Board().Collectibles().GetAllCollectibles(CollectibleType::SQUIRREL).empty(); });
}

TEST_F(BoardTutorialsTest, TheButtonOfASpecialTileIsDeafWhileItFades) {
    // Goes step by step instead of using OpenLevel, so that the test catches the lesson while it
    // is still fading in.
    GivePending({SQUIRREL});
    GivePlayerAtLevel(kSquirrelLevel);
    Load();
    WaitForMap();
    Map().Play();
    PlayUntil([] { return IsShown("special_tile_tutorial"); });
    // Closing during the fade must do nothing: no word is asked for yet. The tap further down,
    // once the fade is over, does move the lesson on.
    Scene().Object().GetInChildren<SpecialTileTutorial>()->Close();
    EXPECT_EQ(Board().BoardWordOverride, "");
    Play("tap got_it\nframes 2");
    EXPECT_NE(Board().BoardWordOverride, "");
}

TEST_F(BoardTutorialsTest, AFailedWordBesideTheBombIsAnsweredWithOneThatDefusesIt) {
    // Both lessons belong to this level: the first comes at its start, the second after a failed
    // word.
    OpenLevel(kBombLevel, {BOMB, BOMB_DISSOLVE_FAILED});
    Play("tap got_it");
    ExpectDone(BOMB);

    // Taken before the first wrong word, so the comparison covers both WBN and NOW: neither may
    // cost the bomb a try.
    const int tries = First(CollectibleType::BOMB).RemainingTries();
    Swipe("WBN");
    const std::string word = Board().BoardWordOverride;
    ASSERT_NE(word, "");
    Swipe("NOW");
    EXPECT_EQ(First(CollectibleType::BOMB).RemainingTries(), tries);
    Swipe(word);
    ExpectDone(BOMB_DISSOLVE_FAILED);
    // The word that was asked for runs through the bomb's tile, so finding it removes the bomb.
    PlayUntil([] { return Board().Collectibles().GetAllCollectibles(CollectibleType::BOMB).empty(); });
    Play("wait top_bar/home\nkey Escape\ngone board");
}

TEST_F(BoardTutorialsTest, AWordThatAHintCompletesDuringALessonCountsAfterIt) {
    OpenLevel(kBombLevel, {BOMB_DISSOLVE_FAILED});
    const Ref<Tile> bomb = First(CollectibleType::BOMB).GetTile();
    const auto open = Board().OpenWords();
    // Finds an open word that doesn't pass the bomb. The first star follows the iterator, the
    // second the pointer in it, so the level needs at least one such word.
    const WordData& other = **std::ranges::find_if(
        open, [&](const WordData* word) { return std::ranges::count(Board().GetWordTiles(*word), bomb) == 0; });
    Swipe("WBN");
    ASSERT_TRUE(Scene().IsTutorialRunning());
    // Reveals the word letter by letter. It is complete on the board now, but must not be counted
    // while the lesson is running.
    for (const Ref<Tile>& tile : Board().GetWordTiles(other)) // from hints that were on their way
        Board().Reveals().TryRevealTile(*tile);
    EXPECT_EQ(std::ranges::count(Board().WordsFound, other.Word), 0);
    Swipe(Board().BoardWordOverride);
    ExpectDone(BOMB_DISSOLVE_FAILED);
    // The word is counted shortly after the lesson ends, not in the same moment.
    PlayFor(0.1);
    EXPECT_EQ(std::ranges::count(Board().WordsFound, other.Word), 1);
}

TEST_F(BoardTutorialsTest, WhoDefusesTheBombUnaidedIsRecordedOnce) {
    OpenLevel(kBombLevel, {BOMB_DISSOLVE_FAILED});
    const std::string word = Board().GetWordFromTile(*First(CollectibleType::BOMB).GetTile());
    // The right word comes first and two wrong ones follow without a frame between them. With the
    // bomb solved, these must neither open the lesson nor record it a second time.
    for (const std::string& tried : {word, std::string("WBN"), std::string("NBW")})
        Board().WordValidation().Validate(tried, true);
    EXPECT_FALSE(Scene().IsTutorialRunning());
    EXPECT_EQ(TimesRecorded(BOMB_DISSOLVE_FAILED), 1);
}

TEST_F(BoardTutorialsTest, ALevelThatEndsUnderATutorialLeavesNothingToTheNext) {
    OpenLevel(kBombLevel, {BOMB_DISSOLVE_FAILED});
    Swipe("WBN");
    ASSERT_TRUE(Scene().IsTutorialRunning());
    // Moves on to the next level with the lesson open. The new board has to start without its
    // word, its spotlights or a record of it.
    Scene().PlayNextLevel();
    EXPECT_FALSE(Scene().IsTutorialRunning());
    EXPECT_EQ(TimesRecorded(BOMB_DISSOLVE_FAILED), 0);
    ExpectBoardIsFree();
}

TEST_F(BoardTutorialsTest, TheDailyPuzzleTakesTwoPresses) {
    OpenLevel(14, {FIRST_DAILY_PUZZLE});
    // Turns an ordinary level into a daily puzzle by hand. The type, the butterfly's template and
    // the butterfly itself have to be in place before the intro is reported as completed, because
    // that call is what starts the lesson.
    Board().CurrentGameType = GameType::DAILY_PUZZLE;
    Board().Config.CollectibleSpawner->AddTemplate(Resources::Require<Template>("DailyPuzzles/butterfly"));
    Tile& tile = *Board().TileList.front();
    tile.SpawnCollectible(std::make_shared<BaseCollectibleModel>(CollectibleType::BUTTERFLY, -1, tile.BoardPosition()));
    Scene().BoardTutorialManager()->OnLevelIntroCompleted(Board().Level());
    Play("wait note/first");
    Screen::Current().Resize({900, 2000});
    Play("frames 3");
    const SceneObject& lesson = World::Current().FindComponents<DailyPuzzleTutorial>().at(0)->Object();
    // The star marks the butterfly's tile and must still lie on its centre after the window has
    // changed.
    EXPECT_LT((lesson.Find("message/star")->GetTransform().Position() - tile.Center()).Length(), 0.001f);
    // The first press swaps the first note for the second, and the next one ends the lesson.
    Play("tap got_it\nwait note/second\nhidden note/first\ntap got_it");
    ExpectDone(FIRST_DAILY_PUZZLE);
}

TEST_F(BoardTutorialsTest, TheExplanationOfTriesFadesAway) {
    OpenLevel(2, {});
    // Built straight from its template and started by hand, so the callback is the test's own and
    // can be counted.
    auto& step = *Resources::Require<Template>("tutorials/steps/remaining_tries")
                      ->Instantiate(&Scene().Object())
                      .Get<TutorialStep>();
    int completions = 0;
    step.StartTutorial(Board(), [&] { ++completions; });
    // The second tap falls into the fading out. It must not report the completion again.
    Play("frames 30\ntap got_it\ntap got_it\ngone remaining_tries\nframes 30");
    EXPECT_EQ(completions, 1);
}

TEST_F(BoardTutorialsTest, TheGuideTakesEachLetterOnceAndBearsHavingNoDashes) {
    OpenLevel(1, {FIRST_HAND_TUTORIAL});
    WordGuide& guide = *Scene().Object().GetInChildren<WordGuide>();
    // The second C is a repeat and X isn't on the wheel, so one letter is left of three.
    EXPECT_EQ(guide.Draw(Scene().LetterSelector(), "CCX").size(), 1);
    // One letter makes no line and so no dashes. The arrowhead then has nothing to sit on, and no
    // image may be made.
    guide.AddArrowhead();
    EXPECT_FALSE(guide.Object().GetInChildren<Image>());
}

TEST(WordGuideTest, DashesKeepAStepFromBothLetters) {
    using Places = std::vector<Vector2>;
    // Dashes stand 64 apart, starting 64 from the first letter. The one at 192 would be just 64
    // from the second letter and is left out.
    EXPECT_EQ(WordGuide::DashesBetween({}, {0, 256}, 64), (Places{{0, 64}, {0, 128}}));
    // At a distance of 128 the only candidate, 64, is too close to the end, so nothing is drawn.
    EXPECT_EQ(WordGuide::DashesBetween({}, {128, 0}, 64), Places());
    // Two letters in the same place have no direction between them. The answer is an empty list.
    EXPECT_EQ(WordGuide::DashesBetween({}, {}, 64), Places());
}

} // namespace
} // namespace Lexmoor
