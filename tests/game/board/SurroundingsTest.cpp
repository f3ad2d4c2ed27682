// What the board tells and asks of the rest of the game: analytics, adverts, cosmetics, landscapes.

#include "game/board/hints/HintManager.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/wheel/LineDrawer.h"
#include "game/model/utils/LXUtils.h"
#include "tests/game/Fakes.h"
#include "tests/game/board/BoardTest.h"
#include "tests/support/Warnings.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

// Appends the result and the number of words found on the board to one string. Two words and a win
// give "Success2"; a result reported twice would give "Success2Success2" and be noticed.
class ResultListener : public Object, public IBoardResultListener {
public:
    void OnBoardResult(BaseBoardController&, BoardResult result, const IWordValidationLevelData& words) override {
        Heard += EnumName(result) + std::to_string(words.GetValidatedWordsWithResult(WordValidationResult::InBoard));
    }

    std::string Heard;
};

/// Services that outlive the game.
struct Neighbours {
    Tests::FakeAnalytics Analytics;
    Tests::FakeRewardedAds Videos;
    Tests::KnowingDictionary Dictionary;
    ResultListener Listener;
};

// Neighbours comes first among the bases, so the fakes are built before BoardTest and destroyed
// after it.
class SurroundingsTest : protected Neighbours, public BoardTest {
protected:
    // Analytics are registered in the constructor, before a test can open a level, so the events
    // of the level's start are caught too.
    SurroundingsTest() { GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics); }

    // Takes the recorded changes out of the fake, leaving its list empty. Each call therefore
    // gives just what happened since the call before, and a call whose result is dropped serves to
    // clear the list.
    std::vector<std::int64_t> EconomyAmounts() {
        std::vector<std::int64_t> amounts;
        for (const auto& change : std::exchange(Analytics.Economy, {}))
            amounts.push_back(change.Amount);
        return amounts;
    }
};

} // namespace

TEST_F(SurroundingsTest, EachPictureForFriendsGetsAnotherFile) {
    Open({Stop()});
    // The path is read before the picture is shared, since sharing is what must move it on to
    // another name.
    const std::string before = LXUtils::GetScreenShotPath(true);
    Scene().OnShareScreenShoot();
    Play("wait others_button");
    EXPECT_NE(LXUtils::GetScreenShotPath(true), before);
    Play("frames 30\ntap others_button\ngone ShareScreenShotHintPopup");
}

/// A feature's button for a place that this board doesn't have.
class KeyButton : public Object, public IBoardWidgetSource {
public:
    BoardPlace Place() const override { return BoardPlace::KEY; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController&) const override {
        return Resources::Require<Template>("board/parts/side_button");
    }
};

// The template of the real board is changed as text: one place is taken out and the two tile
// layers change places. The board must log the disorder and still become playable.
TEST_F(SurroundingsTest, ABoardMayLackAPlaceAndSaysWhenItsLayersAreInDisorder) {
    // The button is static because a local one would be destroyed at the end of the test body,
    // while the game that holds the service is torn down after it.
    static KeyButton button;
    GiveService<IBoardWidgetSource>(button);
    StartGame();
    std::string board = ReadWholeFile("assets/board/BoardScreen.template").value();
    // Fails loudly when the old text isn't in the template. Without that check a changed asset
    // would leave the board as it was, and the test would no longer try what it claims to. The
    // assertion leaves the lambda only, not the test.
    const auto replace = [&](const std::string& old, const std::string& other) {
        ASSERT_NE(board.find(old), std::string::npos) << old;
        board.replace(board.find(old), old.size(), other);
    };
    replace("{ place: KEY, holder: content/hand/controls/right/key }", "");
    replace("tilesBackLayer: content/tiles", "tilesBackLayer: content/lifted_tiles");
    replace("tilesFrontLayer: content/lifted_tiles", "tilesFrontLayer: content/tiles");
    Resources::Override("tests/board", std::make_shared<Template>("tests/board", board));
    // These expectations must exist before the screen opens, as the messages come while it is
    // being made.
    const Tests::ExpectedLog back("BlockerLayer should be IN FRONT OF TilesBackLayer"),
        front("BlockerLayer should be BEHIND TilesFrontLayer"), topBar("TopBar should be IN FRONT OF TilesBackLayer");
    Ref<BoardSceneController> made;
    // The screen is opened by hand here, from the overridden template, so the level has to be put
    // into the mode by hand as well.
    Mode().Levels[kLevel] = std::make_shared<LevelModel>(Stop(), 0, kLevel);
    UI::OpenScreen<BoardSceneController>("tests/board", [&, this](BoardSceneController& scene) {
        scene.Init(kLevel, nullptr, std::make_shared<TestHandlers>(SharedMode()), false);
        made = &scene;
    });
    // An enabled wheel means that the whole opening has run through, in spite of the messages and
    // the missing place.
    PlayUntil([&] { return made && made->HasLevel() && made->LetterSelector().Enabled(); });
}

TEST_F(SurroundingsTest, ABonusWordInABoardWordsPlaceIsReportedAndKept) {
    GiveGlobals(R"({"allow_bonus_words_in_board": true})");
    // EAT may stand where RAT was meant because both end in T, the letter that crosses TEA
    // downwards. In the text of the board, small letters are those still hidden.
    Open({Level("RATE", {"RAT", "..E", "..A"})});
    Swipe("EAT");
    EXPECT_EQ(Shown(), "EAT/..e/..a");
    const auto found = Analytics.Last("game.replacement_word_found")["game"];
    EXPECT_EQ(found["word"], "EAT");
    EXPECT_EQ(found["replaced_word"], "RAT");
    // The replacement has to come back from the saved state, and the level must still be winnable
    // by its last word, TEA.
    CloseAndResume();
    EXPECT_EQ(Shown(), "EAT/..e/..a");
    Swipe("TEA");
    WaitForEnd();
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Success});
}

// The level is left halfway, so its report at the end must join what happened in two visits. The
// level_start flag tells them apart: true on the first entry, false on the return.
TEST_F(SurroundingsTest, ALevelIsReportedFromItsStartToItsEnd) {
    GiveService<IBoardResultListener>(Listener);
    Open({Level("TEA", {"TEA", "..T", "..E"})});
    EXPECT_EQ(Analytics.Last("game.level_start")["game"]["level_start"], true);
    Swipe("TEA");
    Swipe("TAE");
    Leave();
    Enter(kLevel);
    EXPECT_EQ(Analytics.Last("game.level_start")["game"]["level_start"], false);
    // TEA is already found, so the preview has to choose ATE, the one word left.
    Scene().Hints().HintFirstLetters();
    EXPECT_EQ(Analytics.Last("word_preview.hint_start")["hint_data"].dump(),
              R"({"word":"ATE","letters_revealed":2,"anim_loops":3,"current_level":50})");
    Swipe("ATE");
    WaitForEnd();

    EXPECT_EQ(Listener.Heard, "Success2");
    EXPECT_EQ(Analytics.Last("game.word_found")["game"]["word"], "ATE");
    const auto end = Analytics.Last("game.level_end")["game"];
    EXPECT_EQ(end["level_type"], "map");
    EXPECT_EQ(end["level_points"], 2);
    EXPECT_EQ(end["number_Invalid_combinations"], 1); // from before it was left
    // The three are TEA and TAE before leaving and ATE after the return. TAE is the invalid one.
    EXPECT_EQ(end["number_total_combinations"], 3);
}

TEST_F(SurroundingsTest, ABoughtHintIsReportedAsBoughtAndUsed) {
    GivePlayer(R"({"resources": {"gold": 50, "hint_power_up": 1}})");
    Open({Stop()});
    // Drops the changes recorded while the level opened, so the lists below hold the hints alone.
    EconomyAmounts();
    Play("tap hint_button\nframes 60");
    EXPECT_EQ(EconomyAmounts(), (std::vector<std::int64_t>{-1}));
    Play("tap hint_button");
    // The owned hint is gone, so this tap pays 50 gold, receives one hint and uses it, in that
    // order. The first tap recorded just the use.
    EXPECT_EQ(EconomyAmounts(), (std::vector<std::int64_t>{-50, 1, -1}));
}

TEST_F(SurroundingsTest, ADefinitionForAVideoComesOnlyWithItsReward) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(Videos);
    GiveService<IGameDictionary>(Dictionary);
    GiveGlobals(R"({"definition_gold_cost_active": false})", "boosters");
    Open({Stop()});
    Play("hidden definition_button");
    Videos.Become(PlacementState::Ready);
    Play("wait definition_button/video\nexpect definition_button/stock \"\"\ntap definition_button");
    // An approval that follows an error must not count, so no word gets its definition yet. The
    // second tap starts afresh, and there the approval alone brings the reward.
    Videos.OnError();
    Videos.Approve();
    EXPECT_TRUE(Board().Definitions().DefinitionBoosterWords().empty());

    Play("tap definition_button");
    Videos.Approve();
    EXPECT_EQ(Board().Definitions().DefinitionBoosterWords(), std::vector<std::string>{"STOP"});
    EXPECT_EQ(Owned("gold"), 200);
}

// Each cosmetic colour is a different one, so a mix-up of line, wheel letters, hinted and filled
// tiles would show. The next level has a bomb, and there the line must not keep the yellow of the
// cosmetic.
TEST_F(SurroundingsTest, CosmeticsColourTilesAndWheelButNotABombsWheel) {
    GiveConfig(R"({"vanity": {"groups": null,
        "tiles": [{"id": "tile_default", "unlock_type": "unlock_by_default", "letter_color_filled": "#FF0000", "letter_color_hinted": "#00FF00"}],
        "wheels": [{"id": "wheel_default", "unlock_type": "unlock_by_default",
                    "letter_color": "#0000FF", "preview_color": "#FFFF00", "preview_letter_color": "#000000"}]}})");
    Open({Level("TEA", {"TEA"}), Stop(R"([{"bomb": {"pos": [0, 0], "tries": 5}}])")});
    const auto lineColor = [this] { return Scene().Object().GetInChildren<LineDrawer>()->GetColor(); };
    EXPECT_EQ(lineColor(), (Color{1, 1, 0, 1}));
    EXPECT_EQ(Scene().LetterSelector().FindLetterBox("T")->Label().GetColor(), (Color{0, 0, 1, 1}));
    // The hint comes before the swipe on purpose: the same tile is green while hinted and must
    // turn red once its word is found.
    Board().Reveals().GiveHintTile();
    EXPECT_EQ(TileAt(0, 0).Label().GetColor(), (Color{0, 1, 0, 1}));
    Swipe("TEA");
    EXPECT_EQ(TileAt(0, 0).Label().GetColor(), (Color{1, 0, 0, 1}));

    WaitForEnd();
    Scene().PlayNextLevel();
    WaitForWheel();
    EXPECT_NE(lineColor(), (Color{1, 1, 0, 1}));
}

TEST_F(SurroundingsTest, ALandscapeIsLoadedOnceAndFadesInOverTheLastOne) {
    Open({Stop()});
    BoardBackgroundLoader& loader = Scene().BackgroundLoader();
    // The old background is replaced by the current one when the fade is over, so the two being
    // equal marks its end. The current one is checked as well, because two empty ones would be
    // equal too.
    const auto hasFadedIn = [&] {
        return loader.CurrentBackground() && loader.OldBackground() == loader.CurrentBackground();
    };
    PlayUntil(hasFadedIn);
    int changes = 0;
    loader.BackgroundReady.Add([&] { ++changes; });

    // This landscape is already shown, so asking for it again must not announce a change.
    loader.LoadLevelBackground(kLevel);
    PlayFor(0.1);
    EXPECT_EQ(changes, 0);

    const auto before = loader.CurrentBackground();
    loader.LoadLevelBackground(1);
    // At the announcement the new picture has just begun to fade in, and the old one must still be
    // the previous landscape beneath it.
    PlayUntil([&] { return changes == 1; });
    EXPECT_EQ(loader.OldBackground(), before);
    PlayUntil(hasFadedIn);
    EXPECT_EQ(loader.LoadedTexture(), Service<MapModel>().GetPathPointDataForLevel(1)->LevelBackground);
}

TEST_F(SurroundingsTest, ALandscapeThatFailedToLoadIsAskedForAgain) {
    Open({Stop()});
    BoardBackgroundLoader& loader = Scene().BackgroundLoader();
    const Tests::ExpectedLog failure("nowhere");
    loader.LoadRandomLevelBackground("landscapes/nowhere", "");
    // The name of the loaded texture must be cleared after a failure. If it stayed, a later
    // request for the same landscape would look like one already met.
    PlayUntil([&] { return loader.LoadedTexture().empty(); });
}

} // namespace Lexmoor
