/*
 * Plays the word row through the game's own interface: a saga level or the map is opened, the row
 * is laid over it, words are tapped or typed, and then the gold, the stored progress and what is
 * on the screen are checked. Config and player data are given before the map opens; later the date
 * is moved to let words come or events end. Boards and popups are animated, so the fixture's
 * helpers wait for a state before the next step. Without a config of its own, a test gets a stock
 * of two words and twelve hours for each new one.
 */
#include "game/board/level/BoardStrategies.h"
#include "game/extras/piggy/PiggyBankManager.h"
#include "game/minigames/word_row/WordRowBoardController.h"
#include "game/minigames/word_row/WordRowEndLevelPopupController.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/minigames/word_row/WordRowWidgetController.h"
#include "game/model/offers/OfferRecords.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/engagement/Banner.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/utils/Unicode.h"

#include "engine/audio/Audio.h"
#include "engine/ui/input/Clipboard.h"

namespace Lexmoor {
namespace {

using State = WordRowLetterState;

class WordRowTest : public MapTest {
protected:
    // The date is a Tuesday, and the timestamps in the tests are reckoned from it: 1803981600 is
    // this very moment. Later calls of GivePlayer add to this data, so prices are checked against
    // the 500 gold also where a test gives only its own progress.
    WordRowTest() {
        SetDate("2027-03-02T10:00");
        SwitchOn("feature_wordrow");
        GivePlayer(R"({"resources": {"gold": 500}, "wordrow": {"tutorial_shown": true}})");
        GiveService<IShop>(Tests::ClosedShop::Instance());
    }

    /// Of the saga.
    void OpenLevel(int level = 50) {
        OpenMapAt(level);
        PlayFor(1);
        Map().PlayNextLevel();
        WaitForWheel();
    }
    void OpenWordRow(int level = 50) {
        OpenLevel(level);
        Play("tap WordRowWidget");
        WaitForRow();
    }
    void WaitForRow() {
        // The keyboard alone is not enough: the end popup lies above a board, so it has to be gone
        // too before keys can be tapped.
        PlayUntil([] {
            return IsShown("WordRowBoard/keyboard") && !Scene().IsEntering() && !IsShown("WordRowEndLevelPopup");
        });
        Settle();
    }
    void Guess(const std::string& word) {
        std::string steps;
        // Splits by characters and not by bytes, since the Ü of MÜTZE is a single key.
        for (const std::string& letter : SplitCharacters(word))
            steps += "tap keyboard/" + letter + "\n";
        Play(steps + "tap keyboard/send");
        // Gives the row time to be revealed, so that the next guess or check meets a finished one.
        PlayFor(2.5);
    }
    static WordRowFeature& Feature() { return Service<WordRowFeature>(); }
    static const WordRowCurrentLevelProgress& Level() { return Feature().LanguageProgress().CurrentLevelProgress; }
    /// In every other week.
    static std::string EventOf(int id, const std::string& levels, const std::string& milestones = "[]") {
        return R"({"time_mode": "local", "maximum_levels": 2, "level_cooldown": 43200, "rows_per_retry": 2,
            "retry_gold_cost": 60, "milestones": )" +
               milestones + R"(, "levels_info": {"levels": )" + levels + R"(}, "settings":
            {"week_day": {"start_week_day": "mon", "start_time_seconds": 0, "duration_seconds": 604800,
                          "cooldown_weeks": 1, "cooldown_weeks_index": )" +
               std::to_string(id) + R"(}}, "id": )" + std::to_string(id) + "}";
    }
    /// The only words of all.
    void GiveWords(const std::string& rows) {
        WriteWholeFile(Folder() + "/language_english_v3_wordrow_dataV2.json", rows);
        GiveConfig(R"({"feature_wordrow": {"schedule": {"levels_info": {"levels": [1]}}}})");
    }
    void LoseWord() {
        // Six guesses fill the six rows. None of them may be the answer of the word in play, or
        // the row would be won.
        for (const char* guess : {"STARE", "DRESS", "DAISY", "SHAKE", "STORM", "SINCE"})
            Guess(guess);
    }
    /// Takes the reward boxes on the way.
    void WaitForButtons() {
        // The condition acts as well as asks: boxes are tapped whenever they appear, because they
        // keep the end popup's buttons from coming. A win has boxes and a loss may have none, and
        // both ways end at one of the two buttons.
        PlayUntil([this] {
            for (const char* way : {"RewardsAnimationPopupView/open", "RewardsAnimationPopupView/collect"})
                if (IsShown(way))
                    Play(std::string("tap ") + way);
            return IsShown("WordRowEndLevelPopup/next") || IsShown("WordRowEndLevelPopup/close");
        });
        // The buttons count as shown before they can be used, so a tap right now could be lost.
        PlayFor(1.5);
    }
};

} // namespace

TEST_F(WordRowTest, AGuessedWordPaysOnceAndTheLevelBeneathIsUnchanged) {
    OpenWordRow();
    Guess("STARE");
    EXPECT_EQ(Level().Tries, std::vector<std::string>{"STARE"});
    // Neither a word outside the dictionary nor a repeated one uses up a row, so one try remains.
    Guess("XXXXX"); // no word
    Guess("STARE"); // again
    EXPECT_EQ(Level().Tries.size(), 1);
    const std::int64_t gold = Owned("gold");
    Guess("THINK");
    PlayUntil([] { return IsShown("WordRowEndLevelPopup"); });
    // The gold is paid by the time the popup shows, before the box is opened. Collecting the box
    // must therefore add nothing, which is checked against the amount taken here.
    EXPECT_GT(Owned("gold"), gold);
    EXPECT_EQ(Feature().LanguageProgress().MilestoneProgress, 1);
    const std::int64_t paid = Owned("gold");
    Play("wait RewardsAnimationPopupView/collect"); // its box opens by itself
    WaitForButtons();
    EXPECT_EQ(Owned("gold"), paid);
    // Winning used one of the two words in stock.
    EXPECT_EQ(Feature().AmountLevelsAvailable(), 1);

    Play("tap WordRowEndLevelPopup/next");
    WaitForRow();
    Play("key Escape");
    WaitForWheel();
    PlayFor(1);
    EXPECT_EQ(Scene().Board().CurrentGameType, GameType::SAGA_MAP);
    EXPECT_EQ(Scene().Board().Level().Level, 50);
}

TEST_F(WordRowTest, ItKeepsTheLandscapeOfTheLevelBeneathWithItsSounds) {
    OpenLevel();
    PlayFor(1);
    const BoardModifier& beneath = *Scene().Board().Handlers().BoardModifier;
    // Copies, because the handlers checked below are those of the row, no longer those of the
    // level.
    const std::string landscape = beneath.LevelBackground, sound = beneath.AmbianceMusic();
    Play("tap WordRowWidget");
    WaitForRow();
    EXPECT_EQ(Scene().Board().Handlers().BoardModifier->LevelBackground, landscape);
    // Two silent boards would also be equal, so the level must have a sound for the comparison to
    // mean something.
    EXPECT_NE(sound, "");
    EXPECT_EQ(Scene().Board().Handlers().BoardModifier->AmbianceMusic(), sound);
}

TEST_F(WordRowTest, ALevelThatIsWonBeneathEndsAfterIt) {
    OpenLevel();
    // The win is set off directly and the row opened at once, before the level can show its end.
    // Six seconds then pass in which the star popup must hold back, and it comes only when the row
    // is left.
    Scene().Board().LevelWin();
    Map().OpenWordRow("board_widget");
    WaitForRow();
    PlayFor(6);
    EXPECT_EQ(Scene().Board().CurrentGameType, GameType::WORDROW);
    EXPECT_FALSE(IsShown("EndLevelStarPopup"));
    Play("key Escape\nwait EndLevelStarPopup");
    EXPECT_EQ(Scene().Board().CurrentGameType, GameType::SAGA_MAP);
}

TEST_F(WordRowTest, AWordThatIsWonAboveAWonLevelLeavesThePiggyBankItsCoins) {
    SwitchOn("piggy_bank");
    // Marks the bank's tutorial popup as seen, so that it can't come between the steps.
    GivePlayer(R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_piggy_bank_tutorial_popup"}]}})");
    OpenLevel();
    const auto& bank = Service<PiggyBankManager>();
    // Each word found is worth three coins. This is reckoned before the loop, which brings the
    // number of remaining words down to zero.
    const std::int64_t coins = 3 * static_cast<std::int64_t>(Scene().Board().RemainingWords());
    while (Scene().Board().RemainingWords() > 0)
        Play(Tests::SwipeStep(Scene().Board().OpenWords().front()->Word) + "\nframes 40");
    // The row is won and left while the coins of the level beneath are still to be settled; its
    // own end must neither take them nor add to them.
    Map().OpenWordRow("board_widget");
    WaitForRow();
    Guess("THINK");
    WaitForButtons();
    Play("tap WordRowEndLevelPopup/next");
    WaitForRow();
    Play("key Escape\nwait EndLevelStarPopup");
    PlayFor(2);
    EXPECT_EQ(bank.CurrentContent()["gold"], coins);
}

TEST_F(WordRowTest, ABannerLeadsFromBothBoardsToTheMenusMusic) {
    OpenWordRow();
    // The banner comes while the row lies above the level. Confirming has to close both, so no
    // scene may be left and the menu's music plays.
    ShowBanner();
    Play(std::string("frames 60\ntap ") + kBanner +
         "\nwait ConfirmationPopup\nframes 20\ntap ConfirmationPopup/confirm\nwait AchievementsScreen\nframes 60");
    EXPECT_FALSE(FindScene());
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu");
}

TEST_F(WordRowTest, AnAdvertAboveTwoBoardsCountsOnce) {
    OpenWordRow();
    // A reference to the live counter, while the next line keeps a copy. If both boards answered
    // the same advert, it would rise by two.
    const int& counted = Service<OfferPopupSpotPlayerData>().SessionInterstitials;
    const int before = counted;
    Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate(AdTypeState::Showing, AdTypeState::Idle);
    EXPECT_EQ(counted, before + 1);
}

TEST_F(WordRowTest, AWordWithAnUmlautIsWonAndShared) {
    // The index counts from zero, so 9 is shared as "#10". KATZE has T, Z and E in place for
    // MÜTZE, which gives two white squares and three green ones, and "2/6" is the second guess of
    // six.
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"de": {"level": 50}},
                   "wordrow": {"Id": 1, "language_progresses": [{"language": "de", "current_level_index": 9}]}})");
    OpenWordRow();
    Guess("KATZE");
    Guess("MÜTZE");
    WaitForButtons();
    Play("tap WordRowEndLevelPopup/share");
    PlayUntil(
        [] { return Clipboard::Current().read().find("#10 2/6\n\n⬜⬜🟩🟩🟩\n🟩🟩🟩🟩🟩\n") != std::string::npos; });
}

TEST_F(WordRowTest, AWordIsLostUnlessMoreRowsAreBought) {
    OpenWordRow();
    LoseWord();
    PlayUntil([] { return IsShown("WordRowEndLevelPopup/next"); });
    // Taps the spot as soon as the button counts as shown, without the wait of WaitForButtons. The
    // popup has to ignore it, or a player tapping on would skip the offer of more rows.
    Play(TapStep(CentreOf(*FindByPath("WordRowEndLevelPopup/next").at(0))) + "frames 10");
    ASSERT_TRUE(IsShown("WordRowEndLevelPopup")) << "by a tap on what can't be seen yet";
    WaitForButtons();
    Play("tap WordRowEndLevelPopup/retry\ntap DefaultPayOrVideoPopup/pay");
    WaitForRow();
    // The retry costs 60 of the 500 gold and adds two rows to the six; the guesses made so far
    // stay on the board.
    EXPECT_EQ(Owned("gold"), 440);
    EXPECT_EQ(Level().Tries.size(), 6);
    EXPECT_EQ(Scene().Board().Level().Rows, 8);

    Reopen(); // the guesses are still there
    WaitForMap();
    EXPECT_EQ(Level().Tries.size(), 6);
    Map().OpenWordRow("board_widget");
    WaitForRow();
    // These are the seventh and eighth guesses, so the word is won in the last bought row, after a
    // restart. It counts towards the milestones like any other.
    Guess("GRILL");
    Guess("THINK");
    PlayUntil([] { return IsShown("WordRowEndLevelPopup"); });
    EXPECT_EQ(Feature().LanguageProgress().MilestoneProgress, 1);
}

TEST_F(WordRowTest, WithoutAWordOneCanBeBought) {
    // The cooldown starts at the very moment of the fixture's date, so the whole twelve hours are
    // left. The tolerance covers the seconds that are played.
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [
        {"language": "en", "levels_available": 0, "cooldown_start_ts": 1803981600, "current_level_index": 4}]}})");
    OpenMapAt(50);
    PlayFor(1);
    EXPECT_EQ(Feature().AmountLevelsAvailable(), 0);
    EXPECT_NEAR(*Feature().SecondsLeft(), 43'200, 5);
    // With an empty stock the end popup comes in place of the board, and offers a word for gold.
    Map().OpenWordRow("board_widget");
    WaitForButtons();
    Play("tap WordRowEndLevelPopup/play_with_cost");
    WaitForRow();
    // The price is 100 gold. It fills the stock to two, and the word in play is among them until
    // it ends. The index stays at 4, so no word is skipped.
    EXPECT_EQ(Owned("gold"), 400);
    EXPECT_EQ(Feature().AmountLevelsAvailable(), 2);
    EXPECT_EQ(Feature().LanguageProgress().CurrentLevelIndex, 4);
}

TEST_F(WordRowTest, AWordCanBeTypedWithTheComputersKeys) {
    OpenWordRow();
    // Backspace turns SHARP into SHARK before it is sent. Small letters are stored as capitals.
    Play("type sharp\nkey Backspace\nframes 5\ntype k\nkey Enter");
    // Twenty frames are less than the reveal takes, so these keys must be kept and not dropped.
    Play("frames 20\ntype think\nkey Enter"); // while the first word is being revealed
    PlayFor(4);
    EXPECT_EQ(Level().Tries, (std::vector<std::string>{"SHARK", "THINK"}));
}

TEST_F(WordRowTest, ItsButtonShowsTheTimeAlsoWhenTheClockWasSetBack) {
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [
        {"language": "en", "levels_available": 0, "cooldown_start_ts": 1804241600}]}})"); // three days ahead
    OpenMapAt(50);
    PlayFor(1);
    EXPECT_EQ(Feature().AmountLevelsAvailable(), 0);
    EXPECT_NEAR(*Feature().SecondsLeft(), 43'200, 5);
    // Written straight into the progress after it was put right once. The time left must still be
    // at most one cooldown: taken literally, 260,000 seconds ahead plus 43,200 would show more
    // than three days.
    Feature().LanguageProgress().CooldownStartTs = 1804241600; // it was ahead once more
    EXPECT_NEAR(*Feature().SecondsLeft(), 43'200, 5);
    Map().PlayNextLevel();
    WaitForWheel();
    EXPECT_FALSE(IsShown("WordRowWidget/badge"));
    EXPECT_FALSE(TextOf("WordRowWidget/time").empty());
}

TEST_F(WordRowTest, ItsTimeCountsToTheEventsEndWhereNoWordComesBeforeIt) {
    GiveConfig(R"({"feature_wordrow": {"schedule": [)" + EventOf(1, "[1]") + "," + EventOf(2, "[2, 3]") + "]}}");
    SetDate("2027-03-07T20:00"); // Sunday evening
    // The cooldown began at 19:00, so the next word would come at 07:00 on Monday. The event ends
    // at midnight, four hours from now, and that is the nearer time. The stored id is that of this
    // week's event, as the progress of another would be dropped.
    GivePlayer(R"({"wordrow": {"Id": 2, "language_progresses": [
        {"language": "en", "levels_available": 0, "cooldown_start_ts": 1804446000}]}})");
    OpenLevel();
    EXPECT_TRUE(TextOf("WordRowWidget/time").starts_with("03:59:")) << TextOf("WordRowWidget/time");
    Play("tap WordRowWidget\nwait WordRowEndLevelPopup/next_word");
}

/// The same event goes on over the week's end, and brings no words of its own.
TEST_F(WordRowTest, ItsTimeCountsToTheNextWord) {
    SetDate("2027-03-07T20:00"); // Sunday evening
    // The same evening and the same cooldown as in the test above, but the event doesn't end at
    // midnight for good. The time therefore runs on to 07:00, eleven hours away.
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [
        {"language": "en", "levels_available": 0, "cooldown_start_ts": 1804446000}]}})");
    OpenLevel();
    EXPECT_TRUE(TextOf("WordRowWidget/time").starts_with("10:59:")) << TextOf("WordRowWidget/time");
    Play("tap WordRowWidget\nwait WordRowEndLevelPopup/next_word");
}

TEST_F(WordRowTest, ItsButtonSaysSoWhenTheEventHasEnded) {
    // 172,800 seconds are two days, so an event that began on Monday is over a minute before the
    // time set below, on Wednesday at 00:01.
    GiveConfig(R"({"feature_wordrow": {"schedule": {"settings": {"week_day": {"duration_seconds": 172800}}}}})");
    OpenLevel();
    // Fetched while the event still runs, since the button goes away with it. The press is then
    // made on the controller itself, as a tap would need a button on the screen.
    auto& button = *FindByPath("WordRowWidget").at(0)->Get<WordRowWidgetController>();
    SetDate("2027-03-03T00:01");
    PlayFor(1);
    button.OnPressed(); // in the moment in which it goes
    Play("expect \"" + Localized("tid_wordrow_widget_no_more_levels") + "\"");
}

TEST_F(WordRowTest, WordsMayComeAtFixedHours) {
    // New words come at set hours of the day, whenever the last one was used. The cooldown starts
    // at 10:00, yet only two hours are left and not twelve.
    GiveConfig(R"({"feature_wordrow": {"globals": {"fixed_period_cooldown": true}}})");
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [
        {"language": "en", "levels_available": 0, "cooldown_start_ts": 1803981600}]}})");
    OpenMapAt(50);
    EXPECT_NEAR(*Feature().SecondsLeft(), 2 * 3600, 5) << "at noon";
}

TEST_F(WordRowTest, SomeWordsTakeAnyLettersAndAnOffensiveGuessCosts) {
    GiveWords(R"([{"level_id": 1, "answer": "THINK", "rows_start": 6, "ignore_dictionary": true}])");
    OpenWordRow();
    auto& language = Service<LevelManager>();
    // The set holds numbers and not strings, reckoned with the alphabet of the language in use, so
    // it is filled once the level is open.
    language.OffensiveWordsValues =
        WordValueSet({WordFreqExtensions::ComputeLongValue("STARE", language.AlphabetConstraints)});
    Guess("XXXXX");
    Guess("STARE");
    // XXXXX is taken because the word ignores the dictionary. STARE counts as offensive here and
    // still uses up a row.
    EXPECT_EQ(Level().Tries, (std::vector<std::string>{"XXXXX", "STARE"}));
}

TEST_F(WordRowTest, AWordThatCanNotBeWonIsNone) {
    // The first word lacks its answer and the second its number of rows. Both are reported, though
    // the schedule names only the first, and an event left without a word is not active.
    GiveWords(R"([{"level_id": 1, "rows_start": 6}, {"level_id": 2, "answer": "THINK"}])");
    // The expected warnings are announced before the map opens, because that is when the words are
    // read.
    const Tests::ExpectedLog noAnswer("Word 1 has no answer, or no rows");
    const Tests::ExpectedLog noRows("Word 2 has no answer, or no rows");
    OpenMapAt(50);
    EXPECT_FALSE(Feature().IsEventActive());
}

TEST_F(WordRowTest, TheNewsLeadThere) {
    SwitchOn("feature_announcement_popup");
    GiveConfig(R"({"feature_announcement_popup": {"announcements": [
        {"id": "wordrow", "enabled": true, "popup_visual": "wordrow", "redirection": "wordrow"}]}})");
    // The player is given at level 80 and the game is loaded afresh, so the popup comes by itself.
    // Its button must lead straight to the board and close the popup.
    GivePlayerAtLevel(80);
    Load();
    Play("wait AnnouncementPopup\nframes 30\ntap AnnouncementPopup/go");
    WaitForRow();
    EXPECT_FALSE(IsShown("AnnouncementPopup"));
}

TEST_F(WordRowTest, HintsTellOfLettersOnTheKeyboard) {
    GivePlayer(R"({"resources": {"hint_power_up": 2}})");
    OpenWordRow();
    Play("tap WordRowBoard/hint_button");
    PlayFor(1);
    EXPECT_EQ(Level().HintedLetters.size(), 1);
    EXPECT_EQ(Owned("hint_power_up"), 1);
    // The hint is tapped ten frames after the winning guess, while the row is still being
    // revealed. The letters are all known by then, so the second hint must not be spent.
    Play("type think\nkey Enter\nframes 10\ntap WordRowBoard/hint_button\nframes 10");
    EXPECT_EQ(Owned("hint_power_up"), 1) << "there is nothing left to find out";
}

TEST_F(WordRowTest, GoesOnForDecades) {
    // One date is the last day of a leap year. The other lies beyond 2038, where seconds since
    // 1970 no longer fit into 32 signed bits.
    for (const char* date : {"2028-12-31T10:00", "2045-06-01T10:00"}) {
        SetDate(date);
        OpenMapAt(50);
        EXPECT_TRUE(Feature().IsEventActive()) << date;
        EXPECT_EQ(Feature().AmountLevelsAvailable(), 2) << date;
    }
}

TEST_F(WordRowTest, AnotherEventBeginsAnew) {
    // No event with the id 9 is running, so its progress is dropped and the five milestone points
    // with it.
    GivePlayer(R"({"wordrow": {"Id": 9, "language_progresses": [{"language": "en", "milestone_progress": 5}]}})");
    OpenMapAt(50);
    PlayFor(1);
    EXPECT_EQ(Feature().LanguageProgress().MilestoneProgress, 0);
}

/// The window was minimized meanwhile, above a word or its end popup.
TEST_F(WordRowTest, AnotherEventBringsItsOwnWordsAlsoBeforeAnOpenWindow) {
    GiveConfig(R"({"feature_wordrow": {"schedule": [)" + EventOf(1, "[1]") + "," + EventOf(2, "[2, 3]") + "]}}");
    OpenWordRow();
    const int first = Feature().EventId();
    Guess("STARE");
    PushAlone("SettingsPopup"); // hides the board
    Settle();
    // A week later the other event runs, while the board is hidden by the popup. Once that closes,
    // the board must have changed to the new event's word, without the guess made before.
    LetDaysPass(7);
    PlayFor(1);
    Play("key Escape\ngone SettingsPopup");
    WaitForRow();
    EXPECT_NE(Feature().EventId(), first);
    EXPECT_EQ(Level().Tries.size(), 0u);
    EXPECT_EQ(Scene().Board().Level().Level, Feature().CurrentLevel()->Level);

    LoseWord();
    WaitForButtons();
    EXPECT_TRUE(IsShown("WordRowEndLevelPopup/retry"));
    // Now the event changes above the popup of a lost word. The offer of more rows has to go,
    // since they would belong to a word that is over, and the loss must not be taken from the new
    // stock.
    LetDaysPass(7);
    PlayFor(2);
    EXPECT_FALSE(IsShown("WordRowEndLevelPopup/retry"));
    Play("tap WordRowEndLevelPopup/next");
    WaitForRow();
    EXPECT_EQ(Feature().AmountLevelsAvailable(), 2) << "none of its words was lost";
}

TEST_F(WordRowTest, RowsOfAnEndedEventAreNotSold) {
    GiveConfig(R"({"feature_wordrow": {"schedule": [)" + EventOf(1, "[2, 3]") + "," + EventOf(2, "[1]") + "]}}");
    OpenWordRow();
    LoseWord();
    WaitForButtons();
    Play("tap WordRowEndLevelPopup/retry\nwait DefaultPayOrVideoPopup/pay");
    // The offer is already open when its event ends. It has to close by itself, with the gold
    // untouched, and leave the way on to the next word.
    LetDaysPass(7);
    Play("gone DefaultPayOrVideoPopup\nwait WordRowEndLevelPopup/next");
    EXPECT_EQ(Owned("gold"), 500);
}

TEST_F(WordRowTest, RowsOfAnEventThatFollowsItselfAreStillSold) {
    SetDate("2027-03-07T23:50"); // Sunday
    OpenWordRow();
    LoseWord();
    WaitForButtons();
    Play("tap WordRowEndLevelPopup/retry\nwait DefaultPayOrVideoPopup/pay");
    // Midnight passes into a new week, but the same event goes on. The open offer must stay and
    // still be paid, unlike in the test above.
    SetDate("2027-03-08T00:01");
    Play("frames 60\ntap DefaultPayOrVideoPopup/pay");
    WaitForRow();
    EXPECT_LT(Owned("gold"), 500);
}

TEST_F(WordRowTest, AnotherEventMayBeginWhileAGiftIsOpen) {
    GiveConfig(R"({"feature_wordrow": {"schedule": [)" + EventOf(1, "[1]", "[1]") + "," + EventOf(2, "[2, 3]", "[2]") +
               "]}}");
    OpenWordRow();
    // The word depends on which event runs this week, so it is asked for and not written out. The
    // first win reaches a milestone, whose gift is then open when the week changes.
    Guess(Feature().CurrentLevel()->Word);
    Play("wait RewardsAnimationPopupView");
    LetDaysPass(7);
    PlayFor(1);
    // There is nothing to compare: the test passes if the boxes can still be collected and a
    // button is reached under the other event.
    WaitForButtons();
}

TEST_F(WordRowTest, ItsButtonCountsTheWordsThatCome) {
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [
        {"language": "en", "levels_available": 1, "cooldown_start_ts": 1803938520}]}})");
    OpenLevel();
    EXPECT_EQ(TextOf("WordRowWidget/badge"), "1");
    SetDate("2027-03-02T10:03");
    PlayFor(2);
    EXPECT_EQ(TextOf("WordRowWidget/badge"), "2");
}

TEST_F(WordRowTest, ItsArrowWaitsForTheLevel) {
    SwitchOn("feature_bonus_game");
    OpenMapAt(63);
    PlayFor(1);
    Map().PlayNextLevel();
    // The intro popup covers the level for 400 frames. The arrow must not run its course unseen
    // beneath it, but be there once the popup is gone.
    Play("wait BonusGameIntroPopup\nframes 400\ntap BonusGameIntroPopup/cancel");
    WaitForWheel();
    Play("wait WordRowWidget/arrow");
}

TEST_F(WordRowTest, TheSameEventGoesOnEachWeek) {
    // The stored id is that of the running event, so the points are kept, both on loading and when
    // the next week begins.
    GivePlayer(R"({"wordrow": {"Id": 1, "language_progresses": [{"language": "en", "milestone_progress": 5}]}})");
    OpenMapAt(50);
    PlayFor(1);
    EXPECT_EQ(Feature().LanguageProgress().MilestoneProgress, 5);
    LetDaysPass(7);
    PlayFor(1);
    EXPECT_TRUE(Feature().IsEventActive());
    EXPECT_EQ(Feature().LanguageProgress().MilestoneProgress, 5);
}

TEST_F(WordRowTest, AWordThatComesWhileItIsForSaleIsFree) {
    OpenMapAt(50);
    PlayFor(1);
    // Empties the stock by losing, whatever its size, so that the popup offers a word for gold.
    while (Feature().AmountLevelsAvailable() > 0)
        Feature().LoseLevel();
    Map().PlayNextLevel();
    WaitForWheel();
    Play("tap WordRowWidget\nwait WordRowEndLevelPopup/play_with_cost\nframes 90");
    // 25 hours later two cooldowns are over, and the stock has words again. The open popup must
    // notice this and offer the next word free of charge.
    SetDate("2027-03-03T11:00");
    PlayFor(3);
    EXPECT_FALSE(IsShown("WordRowEndLevelPopup/play_with_cost"));
    Play("tap WordRowEndLevelPopup/next");
    WaitForRow();
    EXPECT_EQ(Owned("gold"), 500);
}

} // namespace Lexmoor
