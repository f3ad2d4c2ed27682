// WordRow, the word search and the daily quiz.

#include "game/minigames/bonus_games/BonusGameFeature.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "framework/core/utils/Unicode.h"

namespace Lexmoor {
namespace {

// The constructor fixes the date, switches both games on and marks their tutorials as shown, so
// the tests start on a free map. The helpers then open a game, wait for its board, and type
// guesses or take rewards the way a player would.
class WordGames : public Gallery<MapTest> {
protected:
    WordGames() {
        SetDate("2027-03-02T10:00");
        SwitchOn("feature_wordrow");
        SwitchOn("feature_bonus_game");
        GivePlayer(R"({"resources": {"gold": 500, "hint_power_up": 2}, "wordrow": {"tutorial_shown": true},
                       "bonus_game": {"daily_grammar_tutorial_shown": true}})");
    }

    void OpenWordRow() {
        Map().OpenWordRow("gallery");
        WaitForBoard();
    }
    void WaitForBoard() {
        // The checks stand in this order because Scene() and its level can be asked about only
        // once a scene exists. Settle follows, so that the board has come to rest.
        PlayUntil([] { return FindScene() && Scene().HasLevel() && !Scene().IsEntering(); });
        Settle();
    }
    void Guess(const std::string& word, double seconds = 2.5) {
        // Splits by characters and not by bytes: "VÖGEL" gives five taps, with Ö as one key,
        // though it takes two bytes in UTF-8.
        for (const std::string& letter : SplitCharacters(word))
            Play("tap keyboard/" + letter);
        Play("tap keyboard/send");
        // Leaves time for the letters to be revealed. A short time, as the 0.3 seconds for
        // "STARE", stops in the middle of it for a picture.
        PlayFor(seconds);
    }
    void TakeReward() {
        Play("tap RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView");
        PlayFor(8);
    }
    // The placement is taken by value, so it can be completed here. Time, rewards and visuals are
    // overwritten, and a caller only chooses the type of level and the questions.
    void Bonus(BonusGameFeaturePlacement placement) {
        placement.Time = 90;
        placement.BaseReward = {{"gold", 10}};
        placement.BonusReward = {{"gold", 2}};
        placement.RewardVisualsId = "1";
        Service<BonusGameFeature>().LaunchBonusGame({BonusGameFeaturePlacementType::END_LEVEL, placement}, {});
        WaitForBoard();
    }
};

TEST_F(WordGames, WordRowOnALevel) {
    OpenMapAt(50);
    PlayFor(1);
    Map().PlayNextLevel();
    WaitForWheel();
    PlayFor(1.5);
    Look("button");
}

TEST_F(WordGames, WordRowWon) {
    OpenMapAt(50);
    OpenWordRow();
    Look("start");
    Guess("STARE", 0.3);
    Look("revealing", 0);
    PlayFor(2);
    Play("tap keyboard/S\ntap keyboard/H");
    Look("typing");
    // Both typed letters are removed again; otherwise "THINK" would be typed after "SH".
    Play("tap keyboard/backspace\ntap keyboard/backspace");
    Guess("THINK");
    TakeReward();
    Look("won", 3);
}

TEST_F(WordGames, WordRowInGermanAndLost) {
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"de": {"level": 50}}})");
    OpenMapAt(50);
    OpenWordRow();
    // Six guesses, each of five letters, and two of them with umlauts. The last one ends the game.
    for (const char* guess : {"KATZE", "HUNDE", "BLUME", "VÖGEL", "TÜREN", "STEIN"})
        Guess(guess);
    PlayFor(8);
    Look("lost", 2);
}

TEST_F(WordGames, WordRowWithoutWords) {
    // The cooldown's start is 2 March 2027, 10:00 UTC, the very date the fixture sets, so it has
    // only just begun and no level is available.
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [
        {"language": "en", "levels_available": 0, "cooldown_start_ts": 1803981600, "current_level_index": 4}]}})");
    OpenMapAt(50);
    PlayFor(1);
    // Calls the map itself and not the fixture's helper, which would go on waiting for a level
    // that isn't there.
    Map().OpenWordRow("gallery");
    Look("start_screen", 5);
}

TEST_F(WordGames, WordRowExplained) {
    OpenMapAt(50);
    PlayFor(1);
    Service<WordRowFeature>().ShowTutorial(Map().Object());
    LookAndClose("tutorial");
    Service<BonusGameFeature>().ShowTutorial();
    LookAndClose("daily_tutorial");
}

TEST_F(WordGames, WordSearch) {
    OpenMapAt(63);
    PlayFor(1);
    Map().PlayNextLevel();
    Play("wait BonusGameIntroPopup");
    Look("intro", 1);
    // The intro is declined so that the normal level opens; the word search is then launched from
    // code with a known question.
    Play("tap BonusGameIntroPopup/cancel");
    WaitForWheel();
    Bonus({.LevelType = LevelType::RIDOZUD, .QuestionIds = {1}});
    Look("field");
}

TEST_F(WordGames, DailyGrammar) {
    static Tests::FakeRewardedAds videos; // for a missed day; it outlives the game
    // One object is registered for both interfaces, so the manager and the placements share the
    // same state.
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(videos);
    OpenMapAt(65);
    PlayFor(1);
    Look("map");
    // Starts from fresh saved data each time, so nothing is left over from the picture before.
    // Parse comes before the tap because the popup shows the state it finds, and the map has to be
    // back before the next call.
    const auto look = [this](const std::string& name, int lastPlayed, int progress) {
        AttrDic saved = Json(R"({"bonus_game": {"daily_grammar_tutorial_shown": true}})");
        saved["bonus_game"].AsDic().SetValue("last_played_day", lastPlayed);
        saved["bonus_game"].AsDic().SetValue("daily_goal_progress", progress);
        Service<BonusGameFeature>().Parse(saved);
        Play("tap DailyGrammarButton\nwait DailyGrammarChallengePopup");
        Look(name, 1.5);
        PopScreen(*UI::Screens().TopScreen());
        WaitForMap();
    };
    look("first", 0, 0);
    // Days are counted within the year: 2 March is 31 + 28 + 2 = 61. So 61 means that today's was
    // played, while 59 leaves a day missed in between.
    look("finished", 61, 3);
    look("missed", 59, 3);
    look("full", 61, 7);
    look("claimed", 61, 0);
}

} // namespace
} // namespace Lexmoor
