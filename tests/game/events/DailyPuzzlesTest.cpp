/*
 * Plays the daily puzzles through the running game: taps and waits are given as scripted steps,
 * words are swiped on the real board, and the result is read from the player's resources, the
 * puzzle progress and the stack of screens. A test sets the date, player and configuration first,
 * then opens the map at level 30, the calendar and a board, in that order. Closing the game and
 * opening it again shows what was saved, and moving the clock shows what a new day, month or year
 * changes. Some rules of the progress are checked by direct calls without a board.
 */
#include "game/board/tiles/Tile.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/events/daily/CalendarController.h"
#include "game/events/daily/DailyPuzzleBoardController.h"
#include "game/events/daily/DailyPuzzleGoalController.h"
#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/player/PlayerServices.h"
#include "game/tracking/TrackingManager.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include <gmock/gmock.h>

using namespace Lexmoor;

namespace {

// The helpers build on each other: the calendar has to be open before OpenPuzzle, and a board has
// to be there before Board, FindWords or Win. Screens and services are looked up anew at each
// call, so the helpers still work after Reopen.
class DailyPuzzlesTest : public MapTest {
protected:
    // The 500 gold is the base of the sums below: 440 after a past puzzle is paid for, 460 after a
    // replay, 530 after a postcard's 30. The calendar's tutorial counts as seen, so the scripted
    // taps meet the calendar itself.
    DailyPuzzlesTest() {
        GivePlayer(R"({"resources": {"gold": 500}, "tutorial_popups_history": {"visited_tutorial_popups":
                       [{"id": "id_calendar_tutorial_popup"}]}})");
    }

    void OpenCalendar() {
        WaitForMap();
        Play("tap calendar_button\nwait CalendarController");
    }
    void OpenPuzzle() {
        // Works only while today's puzzle offers its play button. A finished day has a replay
        // button instead, and a past day is reached through days/day.
        Play("tap today/play");
        WaitForWheel();
    }
    static DailyPuzzleBoardController& Board() { return *As<DailyPuzzleBoardController>(&Scene().Board()); }
    /// Follows the butterfly.
    void FindWords(int leave) {
        // Each round swipes the word under the butterfly, so its star tile must exist when the
        // round begins. It is missing while the butterfly flies, hence the wait for it to land, or
        // for the last word, after which it need not land. With leave at 3, three words stay open;
        // with 0 the board is solved.
        while (Board().RemainingWords() > leave) {
            SwipeOnly(Board().GetWordFromTile(*Board().GetStarTile()));
            PlayFor(0.5);
            PlayUntil([] { return Board().RemainingWords() == 0 || Board().GetStarTile(); });
        }
    }
    void Win() {
        // The last word alone already solves the puzzle. Tests that close the game or change the
        // date before the popup comes call FindWords(0) instead.
        FindWords(0);
        Play("wait DailyPuzzleEndLevelPopup");
    }
    /// Until the next level can be played.
    void TakeBox() { Play("tap stage/claim\nwait collect\ntap collect\nwait next_button"); }

    /// To be tapped whatever lies there by then.
    static std::string PointOf(const std::string& path) {
        // The centre is taken at the time of the call, so call this while the element is still
        // visible and at rest. at(0) throws when nothing matches the path, which fails the test
        // here and not at a later tap.
        const Vector2 point = CentreOf(*FindByPath(path).at(0));
        return std::to_string(point.x) + " " + std::to_string(point.y);
    }
    /// On the month's first days.
    void GiveWins(const std::string& month, int count) {
        // Days below 10 get a leading zero, since the key is the date in eight digits: month
        // "202703" gives "20270303" for day 3 and "20270325" for day 25. The calls add up, one
        // finished day each. The month is text and is not checked.
        for (int day = 1; day <= count; ++day)
            GivePlayer(R"({"finished_daily_puzzles": {")" + month + (day < 10 ? "0" : "") + std::to_string(day) +
                       R"(": {"played": true}}})");
    }
    static PlayerDailyPuzzleModel& Progress() { return Service<PlayerDailyPuzzleModel>(); }
    static std::shared_ptr<DailyPuzzleModel> PuzzleOf(int year, int month, int day) {
        return Service<DailyPuzzleCollection>().GetPuzzleForDay({year, month, day});
    }
    // A box may hold different things, so the tests compare this sum and not one resource. Super
    // hints are left out; the tests of the month's box read those on their own.
    static std::int64_t AllOwned() {
        std::int64_t all = 0;
        for (const char* resource : {"gold", "hint_power_up", "firefly_power_up"})
            all += Owned(resource);
        return all;
    }
};

} // namespace

TEST_F(DailyPuzzlesTest, TheCalendarTakesNoTapOnceItLeavesForAPuzzle) {
    SetDate("2027-03-17T12:00");
    OpenMapAt(30);
    OpenCalendar();
    Play("frames 60");
    // Each round needs the calendar at rest again, so it ends by leaving the board and waiting 60
    // frames. The point is taken before play is tapped, and the second tap follows 6 frames later,
    // while the calendar is on its way out. A screen opened by that tap would make the stack
    // larger than 3.
    for (const std::string other : {"days/day", "cards/sticker", "top_bar_view/gold", "top_bar_view/stars"}) {
        SCOPED_TRACE(other);
        const std::string point = PointOf(other);
        Play("tap today/play\nframes 6\ntap " + point);
        WaitForWheel();
        Play("frames 60");
        EXPECT_EQ(UI::Screens().StackSize(), 3u) << "the menu, the calendar and the board";
        Play("key Escape\ngone board\nframes 60");
    }
}

TEST_F(DailyPuzzlesTest, AnAdvertCountsOnceAboveThePuzzleAsAboveTheCalendar) {
    OpenMapAt(30);
    OpenCalendar();
    // A reference, not a copy: both expectations read the live counter. The calendar stays on the
    // stack below the board, so a second listener there would raise the count from 1 to 3 instead
    // of 2.
    const int& counted = Service<OfferPopupSpotPlayerData>().SessionInterstitials;
    const auto showAdvert = [] {
        Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate(AdTypeState::Showing, AdTypeState::Idle);
    };
    showAdvert();
    EXPECT_EQ(counted, 1);
    OpenPuzzle();
    showAdvert();
    EXPECT_EQ(counted, 2);
}

TEST_F(DailyPuzzlesTest, ADoubleTapOnThePriceAsksNothingBelow) {
    SetDate("2027-03-17T12:00");
    // Today is already finished, so the calendar shows the replay button, which asks for a price
    // before the board opens.
    GivePlayer(R"({"finished_daily_puzzles": {"20270317":
        {"date_id": "20270317", "rewards": 1, "finished": true, "played": true, "repeating": true}}})");
    OpenMapAt(30);
    OpenCalendar();
    // Taken before the price popup covers the button. The second tap comes 8 frames after the
    // payment, as the popup leaves, and lands where the replay button lies below. If that button
    // answered, another popup would join the menu, the calendar and the board.
    const std::string replay = PointOf("today/replay");
    Play("tap today/replay\nwait DailyPuzzlePayOrVideoPopup\nframes 30\ntap panel/pay\nframes 8\ntap " + replay);
    WaitForWheel();
    Play("frames 60");
    EXPECT_EQ(UI::Screens().StackSize(), 3u);
}

TEST_F(DailyPuzzlesTest, LeadFromTheMapByWayOfABoxToTheNextLevel) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    // An ordinary level is begun first and left with one word found, so there are travel points
    // that the puzzle could spoil. Both the level's own points and the total are kept for the
    // comparison at the end.
    Map().PlayNextLevel();
    WaitForWheel();
    SwipeOnly(Scene().Board().OpenWords().front()->Word);
    Play("frames 60\nkey Escape");
    const std::int64_t points = Owned("current_level_travel_points"), total = Owned("travel_points");
    EXPECT_GT(points, 0);

    OpenCalendar();
    OpenPuzzle();
    // Leaves the puzzle without a word and enters it again, so the win below happens on a board
    // that was opened for the second time.
    Play("key Escape\nwait CalendarController\ngone board\nframes 60");
    OpenPuzzle();
    const std::int64_t before = AllOwned();
    Win();
    EXPECT_EQ(Owned("star"), 3) << "each word was found with its butterfly";
    EXPECT_EQ(Progress().AmountDailyWon(), 1);
    const std::int64_t after = AllOwned();
    EXPECT_GT(after, before);
    // The search includes inactive elements because the claim button is not shown yet. Tapping its
    // future place must not open the box early; only the tap after it has appeared may do so.
    Play("frames 60\n" + TapStep(CentreOf(*FindByPath("stage/claim", Search::WithInactive).at(0))) + "frames 10");
    EXPECT_FALSE(IsShown("RewardsAnimationPopupView")) << "the button to open the box is still to come";
    // The contents were added to the player at the win, so this popup only shows them. The sum has
    // to be the same before and after it opens, or the box would be paid twice.
    Play("tap stage/claim\nwait RewardsAnimationPopupView");
    EXPECT_EQ(AllOwned(), after) << "the box was given with the win";
    Play("wait collect\ntap collect\nwait next_button\ntap next_button");
    WaitForWheel();
    EXPECT_EQ(Scene().CurrentLevel(), 30);
    EXPECT_EQ(Owned("current_level_travel_points"), points);
    EXPECT_EQ(Owned("travel_points"), total) << "a puzzle has no part in the points of the level after it";
}

TEST_F(DailyPuzzlesTest, LeadFromTheTitleScreenToTheNextLevelAndTheMap) {
    SetDate("2027-03-03T12:00");
    GivePlayerAtLevel(30);
    Load();
    // The stack is emptied so that the title screen is its only entry. The calendar is then
    // reached without a map below it, unlike in the other tests.
    UI::Screens().PopAll();
    UI::OpenScreen("MainMenu");
    Play("tap daily_puzzle\nwait CalendarController");
    OpenPuzzle();
    // Three ways to leave a board from here: the home button, a loss with replay, which leads back
    // to the calendar and not straight to a new board, and a win with the button for the next
    // level.
    Play("tap board/home\ngone board\nwait CalendarController\nframes 60");
    OpenPuzzle();
    Board().FailLevel();
    Play("wait LosePopup\nframes 30\ntap replay\ngone board\nwait CalendarController\nframes 60");
    OpenPuzzle();
    Win();
    TakeBox();
    Play("tap next_button");
    // The solved puzzle's board may still be there right after the tap. Waiting for a scene at
    // level 30 keeps the next wait from being met by the old one; FindScene comes first because
    // there may be no scene in between.
    PlayUntil([] { return FindScene() && Scene().CurrentLevel() == 30; });
    WaitForWheel();
    Play("key Escape");
    WaitForMap();
    EXPECT_EQ(UI::Screens().StackSize(), 2u) << "title screen and map";
}

TEST_F(DailyPuzzlesTest, ALostOneBeginsAnewAndBringsNothing) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    FindWords(3);
    Board().FailLevel();
    // The loss has to be part of what is saved at once. If it were recorded only when the popup
    // shows, closing the game here would bring back the board with its found words.
    Reopen(); // before its popup shows
    OpenCalendar();
    OpenPuzzle();
    EXPECT_TRUE(Board().WordsFound.empty());
    FindWords(3);
    Board().FailLevel();
    // The second loss goes the usual way through the popup. The play button has to return for the
    // same day, and neither stars nor a finished record may remain from the two losses.
    Play("wait LosePopup\nframes 30\ntap replay\ngone board\nwait today/play");
    EXPECT_EQ(Owned("star"), 0);
    EXPECT_FALSE(Progress().GetFinishedDailyPuzzleModel("20270303"));
}

TEST_F(DailyPuzzlesTest, TheWordsOfASolvedOneCanBeLookedUp) {
    // The fakes are locals, which are destroyed before the fixture is. The game holds them as
    // services, so End() is called at the bottom of the test while they still exist.
    Tests::FakeSession online;
    Tests::KnowingDictionary dictionary;
    GiveService<Connectivity::ISessionWatcher>(online);
    GiveConfig(R"({"store_v11": {"offers_config": []}})");
    GiveService<IGameDictionary>(dictionary);
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    Win();
    TakeBox();
    Play("frames 60\ntap fake_top_bar/dictionary\nwait DictionaryView");
    End();
}

TEST_F(DailyPuzzlesTest, EachWordThatAHintCompletesIsAPoint) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    // Returns how many words miss just one letter when only the given tile of the word is hidden.
    // On a crossing this can be 2, if the other word is complete but for the same tile. That
    // number is the points the hint must bring.
    OpenPuzzle();
    /// All letters of the word but this one, and says how many words it now completes.
    const auto leaveLastLetter = [](const std::string& word, const Tile& last) {
        const auto data = std::ranges::find(Board().Level().Words(), word, &WordData::Word);
        for (const Ref<Tile>& tile : Board().GetWordTiles(*data))
            if (tile != &last)
                tile->ShowLetter();
        return std::ssize(Board().Finder().GetWordsForTile(last, WordConditionMissingLetters(1)));
    };
    Tile& starred = *Board().GetStarTile();
    std::int64_t points = leaveLastLetter(Board().GetWordFromTile(starred), starred);
    EXPECT_TRUE(Board().HintPowerUp(Scene().Object()));
    // Saving between the hint and the arrival of its letter must not lose or double the points.
    // The second hint is refused because the butterfly has already left its tile and has not
    // landed on another.
    Service<IGameSaver>().SaveLocalGame(); // the butterfly leaves before the letter has come
    EXPECT_FALSE(Board().HintPowerUp(Scene().Object())) << "there is none to hint";
    PlayUntil([] { return Board().GetStarTile(); });
    PlayFor(2);
    EXPECT_EQ(Owned("butterfly_points"), points);

    // Hints a hidden tile that carries nothing, so the points come from the completed words and
    // not from the butterfly lying there. The expected sum is raised before the hint, since
    // afterwards the words no longer miss a letter.
    const auto hintBareTile = [&] {
        const auto bare = std::ranges::find_if(
            Board().TileList, [](const Ref<Tile>& tile) { return tile->IsHidden() && !tile->HasCollectible(); });
        points += leaveLastLetter(Board().GetWordFromTile(**bare), **bare);
        Board().Reveals().HintTile(**bare, Scene().Object(), 0, HintAction::HintAndReveal);
    };
    hintBareTile();
    PlayFor(3);
    EXPECT_EQ(Owned("butterfly_points"), points);

    // This time the game closes while the letter is on its way. The points must be in the save
    // already, because the flight does not go on after the game is opened again.
    hintBareTile();
    Reopen(); // before the letter has come
    EXPECT_EQ(Owned("butterfly_points"), points);
}

TEST_F(DailyPuzzlesTest, AHintedWordIsOnePointWhateverLiesOnItsTiles) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    FindWords(2);
    std::int64_t points = Owned("butterfly_points");
    // Puts a coin on each hidden tile that is still free, so the hinted letters meet collectibles
    // of another kind than the butterfly. The coins must neither count as points nor use up the
    // word's point.
    for (const Ref<Tile>& tile : Board().TileList)
        if (tile->IsHidden() && !tile->HasCollectible())
            tile->SpawnCollectible(
                std::make_shared<ResourceCollectibleModel>(ResourceType::GOLD, 1, tile->BoardPosition()));
    // Two words are open, and one of them has the butterfly. The other is wanted here, so if the
    // first one is the butterfly's, the last one is taken.
    const WordData* word = Board().OpenWords().front();
    if (word->Word == Board().GetWordFromTile(*Board().GetStarTile()))
        word = Board().OpenWords().back();
    const auto tiles =
        TileBoardHelper::PickTiles(Board().GetWordTiles(*word), [](const Tile& tile) { return tile.IsHidden(); });
    // The hint for the first hidden letter takes time, while the loop below shows the other
    // letters at once. The hinted letter is then the last to come and completes the word, which
    // must still be worth exactly one point.
    Board().Reveals().HintTile(*tiles.front(), Scene().Object(), 0, HintAction::HintAndReveal);
    for (const Ref<Tile>& tile : tiles) // the others overtake it
        if (tile->IsHidden())
            Board().Reveals().RevealTileAndCheckWords(*tile, HintAction::HintAndReveal);
    PlayFor(3);
    EXPECT_EQ(Board().RemainingWords(), 1);
    EXPECT_EQ(Owned("butterfly_points"), ++points) << "a coin brings none, and takes none away";

    // The super hint solves the word that is left. From p points after FindWords(2), the hinted
    // word makes p + 1 and this one p + 2, although the butterfly is uncovered before its word is
    // complete.
    EXPECT_TRUE(Board().SuperHintPowerUp(Scene().Object()));
    PlayUntil([] { return Board().RemainingWords() == 0; });
    PlayFor(2);
    EXPECT_EQ(Owned("butterfly_points"), points + 1) << "the butterfly's letter comes before the last one";
}

TEST_F(DailyPuzzlesTest, TheFreeLetterTakesNothingAway) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    const std::int64_t gold = Owned("gold");
    // Clears the board to a known state: no butterfly, all letters hidden and one coin on each
    // tile. The old collectible goes before the coin is put down, so coins equals the number of
    // tiles.
    Board().GetStarTile()->RemoveCollectible();
    std::int64_t coins = 0;
    for (const Ref<Tile>& tile : Board().TileList) {
        tile->HideLetter();
        tile->RemoveCollectible();
        tile->SpawnCollectible(
            std::make_shared<ResourceCollectibleModel>(ResourceType::GOLD, 1, tile->BoardPosition()));
        ++coins;
    }
    Board().PlaceStarCollectible(); // as when the puzzle begins
    PlayFor(3);
    // A signed size, so that the difference is signed as well. With 20 coins laid, for example, 18
    // must be left and the gold must have grown by 2: coins that make room are paid out, not
    // dropped.
    const auto left = std::ssize(Board().Collectibles().GetAllCollectibles(CollectibleType::RESOURCE));
    EXPECT_EQ(coins - left, 2) << "under the letter and under the butterfly";
    EXPECT_EQ(Owned("gold") - gold, 2);
}

TEST_F(DailyPuzzlesTest, CanBePlayedAsSoonAsTheCalendarIsThere) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    // Asks for the puzzle from the map, without a tap in the calendar. The calendar is still
    // opened in between, as leaving the board shows, and the request has to be used up by then: 60
    // frames later no new board may have started.
    Map().LoadDailyPuzzle(true);
    WaitForWheel();
    EXPECT_EQ(Board().DailyPuzzleDate(), DateTime(2027, 3, 3));
    Play("key Escape\nwait CalendarController\ngone board\nframes 60");
    EXPECT_FALSE(FindScene()) << "once";
}

TEST_F(DailyPuzzlesTest, CountOnceWithAllTheyBringThoughTheWindowIsClosedAtTheLastWord) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    const std::int64_t before = AllOwned();
    // Stops right after the last word and does not wait for the popup, so stars, win and box must
    // all have been saved by then. The next day then shows that nothing is given a second time.
    FindWords(0);
    Reopen();
    const std::int64_t after = AllOwned();
    EXPECT_GT(after, before) << "the box of a first win";
    LetDaysPass(1);
    WaitForMap();
    EXPECT_EQ(AllOwned(), after);
    EXPECT_TRUE(Progress().IsDailyPuzzleFinished("20270303"));
    EXPECT_EQ(Progress().AmountDailyWon(), 1);
    EXPECT_EQ(Owned("star"), 3);
}

TEST_F(DailyPuzzlesTest, TheButterflyGoesOnWhereABagsWordWasFoundFirst) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    // One bag lies on all free hidden tiles, so the butterfly finds no empty tile to land on. It
    // has to clear a bag away first, and that cleared tile tells where it is heading.
    const auto bag = std::make_shared<BagCollectibleModel>(Json(R"({"pos": [0, 0], "reward": {"gold": 5}})"));
    for (const Ref<Tile>& tile : Board().TileList)
        if (tile->IsHidden() && !tile->HasCollectible())
            tile->SpawnCollectible(bag);
    SwipeOnly(Board().GetWordFromTile(*Board().GetStarTile()));
    const auto emptied = [] { // by the butterfly that wants to lie there
        return std::ranges::find_if(Board().TileList,
                                    [](const Ref<Tile>& tile) { return tile->IsHidden() && !tile->HasCollectible(); });
    };
    PlayUntil([&] { return emptied() != Board().TileList.end(); });
    // Solves the word of the chosen tile before the butterfly has landed there. It must pick
    // another tile; otherwise the board would go on with open words but without a butterfly, and
    // FindWords could not continue.
    SwipeOnly(Board().GetWordFromTile(**emptied()));
    PlayFor(5);
    EXPECT_GT(Board().RemainingWords(), 0);
    EXPECT_TRUE(Board().GetStarTile());
}

TEST_F(DailyPuzzlesTest, HaveTheirCoinsUntilTheyAreWon) {
    // Puts a small puzzle for 3 March in front of the shipped ones. The shipped text is cut after
    // its opening bracket and joined behind the new entry and its comma, so its closing bracket
    // ends the whole list. The file must be written before the map opens.
    const std::string shipped =
        ReadWholeFile("assets/levels/language_english_v3_daily_puzzles_bundle_data.json").value();
    WriteWholeFile(Folder() + "/language_english_v3_daily_puzzles_dataV2.json",
                   R"([{"level_id": 1, "month": 3, "day": 3,
                        "data": {"letters": ["S", "O", "N", "G", "T", "R"],
                                 "board": [["S", "N", "O", "R", "T"], ["O", "", "", "", "O"], ["N", "", "", "", "R"],
                                           ["G", "O", "T", "", "N"]]},
                        "collectibles": [{"resource": {"type": "gold", "amount": 1, "pos": [0, 0]}},
                                         {"resource": {"type": "gold", "amount": 1, "pos": [0, 1]}},
                                         {"resource": {"type": "gold", "amount": 1, "pos": [0, 2]}}]},)" +
                       shipped.substr(shipped.find('[') + 1));
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    // Each call plays a full visit, from the calendar to the board and back, and returns the coins
    // that lie there at the start. It leaves the calendar ready for the next call.
    const auto coins = [this] {
        OpenPuzzle();
        const auto count = Board().Collectibles().GetAllCollectibles(CollectibleType::RESOURCE).size();
        Play("key Escape\nwait CalendarController\ngone board\nframes 60");
        return count;
    };
    // Three coins are laid and at most two can be taken at the start, so one or more must be seen.
    // Once the puzzle is finished, even with 0 stars, opening it again brings no coins.
    Progress().OpenPaidPuzzle(*PuzzleOf(2027, 3, 3)); // as of a past day
    EXPECT_GT(coins(), 0u);                           // one may lie under the butterfly, and one under the free letter
    Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2027, 3, 3), 0);
    Progress().OpenPaidPuzzle(*PuzzleOf(2027, 3, 3));
    EXPECT_EQ(coins(), 0u);
}

TEST_F(DailyPuzzlesTest, GiveTheMonthsBoxAlsoWhenTheMonthIsOver) {
    // The stored month is March of 2026 while the clock says March of 2027, so the month's number
    // alone cannot tell them apart. Three boxes are marked as claimed and one is still due for 25
    // wins; it must be given before the old month is cleared.
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2026, "reward_claimed": [0, 1, 2]}})");
    GiveWins("202603", 25);
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    const std::int64_t before = Owned("super_hint_power_up");
    OpenCalendar();
    Play("wait RewardsAnimationPopupView");
    EXPECT_EQ(Owned("super_hint_power_up"), before + 1);
    EXPECT_EQ(Progress().AmountDailyWon(), 0) << "last year's are no longer counted";
    EXPECT_FALSE(Progress().RewardAlreadyClaimed(0));
}

TEST_F(DailyPuzzlesTest, TheMonthsBoxesThatAreDueTogetherOpenAsOne) {
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2027}})");
    // Eight wins with no box claimed make more than one due at once. The 120 frames give a second
    // popup the time to appear, and afterwards no box may be left unclaimed.
    GiveWins("202703", 8);
    SetDate("2027-03-30T12:00");
    OpenMapAt(30);
    OpenCalendar();
    Play("wait RewardsAnimationPopupView\nframes 120");
    EXPECT_EQ(FindByPath("RewardsAnimationPopupView").size(), 1u);
    EXPECT_TRUE(Progress().UnclaimedRewards().empty());
}

TEST_F(DailyPuzzlesTest, ABoxThatIsOpeningAsTheGameEndsStaysDue) {
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2027}})");
    GiveWins("202703", 3);
    SetDate("2027-03-30T12:00");
    OpenMapAt(30);
    OpenCalendar();
    // Long enough for the opening to have begun, but not for the box to be paid. The counter is
    // attached only now, so it sees just what closing the game would pay. The box may be given
    // only together with its claimed mark, or it would be lost or given twice.
    PlayFor(0.5f);
    int payments = 0;
    const Subscription tracked = Service<TrackingManager>().ResourceTracked.Subscribe([&](auto&&...) { ++payments; });
    Reopen();
    EXPECT_EQ(payments, 0) << "the last save knows of none";
    EXPECT_THAT(Progress().UnclaimedRewards(), testing::ElementsAre(0));
}

TEST_F(DailyPuzzlesTest, ABoxThatOpensAsTheMonthEndsIsNoneOfTheNext) {
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2027}})");
    GiveWins("202703", 3);
    SetDate("2027-03-31T23:59");
    OpenMapAt(30);
    OpenCalendar();
    // The month changes after the calendar has started on March's box and before the box shows.
    // The claim belongs to March; written into April's progress, it would take April's first box
    // away.
    SetDate("2027-04-01T00:00");
    Play("wait RewardsAnimationPopupView\nframes 120");
    EXPECT_FALSE(Progress().RewardAlreadyClaimed(0));
}

TEST_F(DailyPuzzlesTest, TheMonthsBoxWaitsWhileOneIsPlayed) {
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2027, "reward_claimed": [0, 1, 2]}})");
    GiveWins("202703", 25);
    SetDate("2027-03-30T12:00");
    OpenMapAt(30);
    const std::int64_t before = Owned("super_hint_power_up");
    // The board is opened before the due box has come up. Four seconds without it show that it
    // does not open over a running puzzle, and returning to the calendar brings it after all.
    OpenCalendar();
    OpenPuzzle();
    PlayFor(4);
    EXPECT_FALSE(IsShown("RewardsAnimationPopupView"));
    Play("key Escape\ngone board\nwait RewardsAnimationPopupView");
    EXPECT_EQ(Owned("super_hint_power_up"), before + 1);
}

TEST_F(DailyPuzzlesTest, GoOnWhereTheyWereLeft) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    FindWords(3);
    const auto found = Board().WordsFound;
    const std::int64_t butterflies = Owned("butterfly_points");
    const auto star = [] { return Board().GetStarTile()->BoardPosition(); };
    const GridPosition place = star();
    // One point for each word found through the butterfly. This ties the two saved values together
    // before they are compared after the restart.
    EXPECT_EQ(butterflies, std::ssize(found));
    Play("key Escape\nwait CalendarController");
    PlayUntil([] { return !FindScene(); });
    auto* calendar = UI::UIScreenManagerExtension::GetStackedComponent<CalendarController>(&UI::Screens());
    // Called twice in a row, as by two quick taps. The second call must do nothing while the first
    // is still opening its board, or the stack would hold 4 screens.
    calendar->PlayPuzzle();
    calendar->PlayPuzzle();
    WaitForWheel();
    EXPECT_EQ(UI::Screens().ScreenStack().size(), 3u) << "one board over calendar and menu";
    // The first return went through the calendar in the same session; this one reads the save from
    // storage. Found words, points and the butterfly's tile must all come back unchanged.
    Reopen();
    OpenCalendar();
    OpenPuzzle();
    EXPECT_EQ(Board().WordsFound, found);
    EXPECT_EQ(Owned("butterfly_points"), butterflies);
    EXPECT_TRUE(star() == place);
}

TEST_F(DailyPuzzlesTest, AnotherBoardForTheSameDayBeginsWithoutPoints) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    FindWords(3);
    Play("key Escape\nwait CalendarController\ngone board\nframes 60");
    ASSERT_GT(Owned("butterfly_points"), 0);
    // The saved state now has one entry less than the board and no longer fits it. It is thrown
    // away as a whole: the words are gone, and the points that were earned with them go too, or
    // they could be earned twice.
    Progress().SavedDailyPuzzle->SavedLevel->BoardState.pop_back(); // it was smaller
    OpenPuzzle();
    EXPECT_TRUE(Board().WordsFound.empty());
    EXPECT_EQ(Owned("butterfly_points"), 0);
}

TEST_F(DailyPuzzlesTest, APastOneCanBePlayedAlsoWhereTheTableGivesNoStars) {
    // The reward table is empty, so nothing in it describes a past day. Paying has to lead to the
    // board all the same; reaching it is the whole check.
    GiveConfig(R"({"daily_puzzles_v2": {"config": {"reward_data": {}}}})");
    SetDate("2027-03-17T12:00");
    OpenMapAt(30);
    OpenCalendar();
    Play("frames 60\ntap days/day\nwait DailyPuzzlePayOrVideoPopup\nframes 30\ntap panel/pay");
    WaitForWheel();
}

TEST_F(DailyPuzzlesTest, TheButterflysSparklesCanBeHiddenAndPointItOut) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    auto& butterfly = *Scene().Object().GetInChildren<DailyPuzzleGoalController>();
    SceneObject& sparkles = *butterfly.Object().Find("sparkles");
    butterfly.Hide();
    EXPECT_FALSE(sparkles.IsActive());
    butterfly.Show();
    EXPECT_TRUE(sparkles.IsActive());
    butterfly.DoHighlightAnimation();
    // Remembers the largest scale seen, because the animation ends where it began. Waiting ends
    // only when the scale has been above 1 and is exactly 1 again, so the first frame, still at 1,
    // does not count as the end.
    float largest = 1;
    PlayUntil([&] {
        largest = std::max(largest, sparkles.GetTransform().LocalScale().x);
        return largest > 1 && sparkles.GetTransform().LocalScale().x == 1;
    });
    EXPECT_GT(largest, 1.1f);
}

TEST_F(DailyPuzzlesTest, AreOpenToTheirPastForAPrice) {
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    // The first match for days/day is the first day of the month, 1 March. It costs 60: 500 - 60 =
    // 440. Winning it counts for stars and month like any other, but adds no box, so the gold
    // stays at 440.
    Play("tap days/day\nwait DailyPuzzlePayOrVideoPopup\ntap panel/pay");
    WaitForWheel();
    EXPECT_EQ(Owned("gold"), 440);
    EXPECT_EQ(Board().DailyPuzzleDate(), DateTime(2027, 3, 1));
    EXPECT_TRUE(Progress().GetFinishedDailyPuzzleModel("20270301")->Payed);
    Win();
    EXPECT_EQ(Owned("gold"), 440) << "only today's first win brings a box";
    EXPECT_EQ(Owned("star"), 3);
    EXPECT_EQ(Progress().AmountDailyWon(), 1);
}

TEST_F(DailyPuzzlesTest, AReplayThatWasPaidForGoesOnTheNextDay) {
    GivePlayer(R"({"finished_daily_puzzles": {"20270301":
        {"date_id": "20270301", "rewards": 1, "finished": true, "played": true, "repeating": true}}})");
    SetDate("2027-03-01T22:00");
    OpenMapAt(30);
    OpenCalendar();
    Play("frames 60\ntap today/replay\nwait DailyPuzzlePayOrVideoPopup\nframes 30\ntap panel/pay");
    WaitForWheel();
    FindWords(2);
    Play("key Escape\ngone board\nframes 60");
    // The replay of 1 March is now one of a past day. The calendar is given two seconds to notice
    // the date, and then the tap must lead straight to the board: two words still open and the
    // gold at 500 - 40 = 460, paid once.
    SetDate("2027-03-02T08:00");
    PlayFor(2);
    Play("tap days/day");
    WaitForWheel();
    EXPECT_EQ(Board().RemainingWords(), 2);
    EXPECT_EQ(Owned("gold"), 460);
}

TEST_F(DailyPuzzlesTest, APastOneThatAVideoHasOpenedStaysOpen) {
    Tests::FakeSession online;
    Tests::FakeRewardedAds videos;
    GiveService<Connectivity::ISessionWatcher>(online);
    GiveConfig(R"({"store_v11": {"offers_config": []}})");
    // One fake stands in for all three services that deal with videos, so its state is the same
    // whichever of them is asked.
    GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(videos);
    GiveGlobals(R"({"can_repeat_daily_puzzle": false})");
    GivePlayer(R"({"finished_daily_puzzles": {"20270303":
        {"date_id": "20270303", "rewards": 1, "finished": true, "played": true, "repeating": true}}})");
    SetDate("2027-03-03T12:00");
    OpenMapAt(30);
    OpenCalendar();
    EXPECT_FALSE(IsShown("today/replay")) << "nobody may";
    Play("tap days/day\nwait DailyPuzzlePayOrVideoPopup");
    videos.Become(PlacementState::Ready);
    Play("tap panel/watch\nframes 2");
    videos.Approve();
    // The first visit was opened by the video, the second by a plain tap on the day. No popup may
    // come in between, and the gold stays at 500, since the day was opened without paying.
    for (int visit = 0; visit < 2; ++visit) {
        WaitForWheel();
        EXPECT_EQ(Board().DailyPuzzleDate(), DateTime(2027, 3, 1));
        Play("key Escape\ngone board\nframes 60\ntap days/day");
    }
    EXPECT_EQ(Owned("gold"), 500);
    End();
}

TEST_F(DailyPuzzlesTest, LastMonthsBoxLeavesTheNewOnesToBeOpened) {
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2027}})");
    GiveWins("202703", 2);
    SetDate("2027-03-31T23:00");
    OpenMapAt(30);
    OpenCalendar();
    OpenPuzzle();
    // The two given wins and this one make three, so the month's box and the puzzle's own are both
    // waiting when April begins. Once the month's box is collected, the popup of the solved puzzle
    // must still be there with its own box.
    FindWords(0);
    Service<IGameSaver>().SaveLocalGame();
    SetDate("2027-04-01T00:00");
    Play("wait RewardsAnimationPopupView\ntap open\ntap collect\ngone RewardsAnimationPopupView\nframes 60");
    ASSERT_TRUE(IsShown("DailyPuzzleEndLevelPopup"));
    TakeBox();
}

TEST_F(DailyPuzzlesTest, TheMonthsLastOneCountsForItAlsoWhenItIsWonAfterMidnight) {
    GivePlayer(R"({"daily_puzzle_progression": {"daily_month": 3, "daily_year": 2027}})");
    GiveWins("202703", 2);
    SetDate("2027-04-01T00:02");
    OpenMapAt(30);
    // The clock is two minutes into April, but the puzzle's date is 31 March. The win goes by that
    // date: 2 + 1 = 3 wins for March, and box 0 is due.
    Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2027, 3, 31), 1);
    EXPECT_THAT(Progress().UnclaimedRewards(), testing::ElementsAre(0));
}

TEST_F(DailyPuzzlesTest, KeepTheirMonthThoughTheClockWasAhead) {
    SetDate("2027-03-30T12:00");
    OpenMapAt(30);
    for (const int day : {1, 2, 3, 4})
        Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2027, 3, day), 1);
    // A month ahead nothing is counted, but March's wins must not be erased, since back in March
    // there are 4 again. Box 0 is then already claimed, though this test never claims it itself,
    // so going to and fro cannot bring it twice.
    SetDate("2027-04-30T12:00");
    Progress().BeginMonth();
    EXPECT_EQ(Progress().AmountDailyWon(), 0);
    SetDate("2027-03-30T12:00");
    Progress().BeginMonth();
    EXPECT_EQ(Progress().AmountDailyWon(), 4);
    EXPECT_TRUE(Progress().RewardAlreadyClaimed(0));
}

TEST_F(DailyPuzzlesTest, BelongToADayOfTheYearAndCountForTheMonth) {
    SetDate("2027-12-31T12:00");
    OpenMapAt(30);
    // Asked for in December 2027, so the dates must follow the year requested and not the clock's:
    // only 2028 has a 29 February.
    EXPECT_EQ(PuzzleOf(2028, 2, 29)->DateId, "20280229");
    EXPECT_EQ(PuzzleOf(2028, 1, 1)->DateId, "20280101") << "also before the year begins";

    Progress().BeginMonth();
    Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2027, 12, 31), 1);
    Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2027, 12, 30), 2);
    EXPECT_EQ(Progress().AmountDailyWon(), 2);
    // A box is handed out once; the second call for the same one returns null.
    EXPECT_NE(Progress().ClaimReward(0), nullptr);
    EXPECT_EQ(Progress().ClaimReward(0), nullptr);

    LetDaysPass(1);
    WaitForMap();
    Progress().BeginMonth();
    Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2028, 1, 1), 3);
    EXPECT_EQ(Progress().AmountDailyWon(), 1) << "the old month's wins are gone, the new one's is not";
    EXPECT_FALSE(Progress().RewardAlreadyClaimed(0));

    // Paying opens the finished puzzle again, but it remains the same day. Winning it anew does
    // not count a second time for the month, and the better result stays: 3 stars before and 1 now
    // leave 3.
    Progress().OpenPaidPuzzle(*PuzzleOf(2028, 1, 1));
    EXPECT_FALSE(Progress().IsDailyPuzzleFinished("20280101"));
    Progress().SaveFinishedDailyPuzzle(*PuzzleOf(2028, 1, 1), 1);
    EXPECT_EQ(Progress().AmountDailyWon(), 1);
    EXPECT_EQ(Progress().GetFinishedDailyPuzzleModel("20280101")->AchievedRewards, 3);
}

TEST_F(DailyPuzzlesTest, OpenPostcardsOneByOne) {
    GivePlayer(R"({"resources": {"star": 10}})");
    // The 10 stars reach the first postcard at 3 but not the second at 19, so just one opens.
    // Stars are compared and not spent: there are still 10 afterwards, while the gold grows from
    // 500 to 530.
    GiveConfig(R"({"stickers_v2": {"stickers": [
        {"id": "moor_dawn", "cost": 3, "reward": {"gold": 30}, "texture": "postcards/moor_dawn"},
        {"id": "forest_noon", "cost": 19, "reward": {"gold": 30}, "texture": "postcards/forest_noon"}]}})");
    OpenMapAt(30);
    OpenCalendar();
    Play("tap sticker\nwait StickerPopup\nwait RewardsAnimationPopupView");
    EXPECT_EQ(Player().NextStickerToUnlock, 1);
    EXPECT_EQ(Owned("gold"), 530);
    EXPECT_EQ(Owned("star"), 10);
    Play("wait collect\ntap collect\ngone RewardsAnimationPopupView\ntap StickerPopup/close\ngone StickerPopup");
    EXPECT_THAT(TextOf("postcards/title"), testing::HasSubstr("1"));
}

TEST_F(DailyPuzzlesTest, APostcardWithoutARewardOpensNoBox) {
    GivePlayer(R"({"resources": {"star": 10}})");
    GiveConfig(R"({"stickers_v2": {"stickers": [{"id": "moor_dawn", "cost": 3, "texture": "postcards/moor_dawn"}]}})");
    OpenMapAt(30);
    OpenCalendar();
    // The missing reward is reported in three places, and the expected messages have to be
    // announced before the tap that causes them. The postcard still counts as opened, so the next
    // one can follow.
    const Tests::ExpectedLog made("expected at least 1 but found 0"), given("Resources were empty"),
        shown("Tried to init a RewardsWidget without rewards");
    Play("tap sticker\nwait StickerPopup\nframes 180");
    EXPECT_EQ(Player().NextStickerToUnlock, 1);
    EXPECT_FALSE(IsShown("RewardsAnimationPopupView"));
}

TEST_F(DailyPuzzlesTest, BeginAnewWhileTheWindowStaysOpen) {
    GivePlayer(R"({"finished_daily_puzzles": {"20270303": {"date_id": "20270303", "rewards": 3, "finished": true},
                                              "20270304": {"date_id": "20270304", "rewards": 3, "finished": true}}})");
    SetDate("2027-03-03T20:00");
    OpenMapAt(30);
    OpenCalendar();
    EXPECT_FALSE(IsShown("today/play"));
    // The clock jumps past 4 March, which is finished as well, to a day without a record. The open
    // calendar has to notice this by itself and offer the play button.
    SetDate("2027-03-05T08:00");
    PlayFor(2);
    EXPECT_TRUE(IsShown("today/play"));

    // Back to a finished day, now on the map, where there is nothing to announce. After midnight
    // the alert must come without the map being opened again.
    SetDate("2027-03-04T20:00");
    Play("key Escape");
    WaitForMap();
    EXPECT_FALSE(Player().ShowedDailyPuzzleAlert);
    SetDate("2027-03-05T08:00");
    PlayFor(2);
    EXPECT_TRUE(Player().ShowedDailyPuzzleAlert) << "the map's button shows yesterday's stars";
}
