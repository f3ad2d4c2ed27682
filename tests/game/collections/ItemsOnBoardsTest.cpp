// What lies on a board, and what was collected there, across all that may come between two visits.

#include "game/board/collectibles/FeatureCollectible.h"
#include "game/collections/catch_the_key/CatchTheKeyFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "game/events/daily/CalendarController.h"
#include "game/events/levels/EventLaunchManager.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "tests/game/board/BoardTest.h"
#include "tests/game/map/MapTest.h"

#include "engine/base/Files.h"

namespace Lexmoor {
namespace {

using Ball = FeatureBingoCollectible;
using Fish = FeatureRedizCollectible;
using Key = FeatureCatchTheKeyCollectible;

/// In the order of the board.
template <class Item>
std::vector<Ref<Tile>> TilesWith(const BaseBoardController& board) {
    return TileBoardHelper::PickTiles(board.TileList, [](const Tile& tile) {
        return tile.HasCollectible() && tile.Collectible()->Object().template Get<Item>();
    });
}

template <class Item>
size_t Catch(BaseBoardController& board) {
    // Picked before the first reveal, since revealing takes items off the board; the result is
    // what lay there at the start.
    const auto tiles = TilesWith<Item>(board);
    for (const Ref<Tile>& tile : tiles)
        board.Reveals().RevealTileAndCheckWords(*tile, HintAction::Hint);
    return tiles.size();
}

class FishOnBoardsTest : public MapTest {
protected:
    // Goes through the settings only when the language differs: in the second round even English
    // needs it, because the first one ended in German.
    void EnterCampaign(const std::string& language) {
        if (Player().CampaignLanguage() != language) {
            UI::OpenScreen("SettingsPopup");
            Play("wait puzzle_language\nframes 2\ntap puzzle_language\ntap language_" + language +
                 "\ntap CampaignLanguagePopup/confirm\nwait LanguageLoaderPopup\ngone LanguageLoaderPopup");
            WaitForMap();
        }
        Map().PlayNextLevel();
    }
};

TEST_F(FishOnBoardsTest, EachBoardGivesItsOwnOnceUntilItIsWon) {
    SetDate("2026-12-30T12:00"); // a Wednesday during an excursion
    SwitchOn("rediz_feature");
    // German stands at level 2001 for the endless run. The finished puzzle of 1 December can be
    // played again, and the calendar's tutorial counts as visited so that it does not get in the
    // way of the taps.
    GivePlayer(R"({"language_progression": {"en": {"level": 60}, "es": {"level": 60}, "de": {"level": 2001}},
                   "finished_daily_puzzles": {"20261201": {"date_id": "20261201", "repeating": true, "payed": true}},
                   "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_calendar_tutorial_popup"}]}})");
    Load();
    Play("wait PopupTutorial_RedizFeatureVariant\nframes 20\nkey Escape\nframes 20\nkey Escape");
    WaitForMap();

    const auto enterExcursion = [] { EventLaunchManager::LaunchEvent(); };
    const std::pair<const char*, std::function<void()>> boards[] = {
        {"campaign", [this] { EnterCampaign("en"); }},
        {"excursion", enterExcursion},
        {"today's puzzle", [] { Map().LoadDailyPuzzle(true); }},
        {"an old puzzle", [this] { Play("tap calendar_button\nwait CalendarController\nframes 60\ntap days/day"); }},
        {"campaign in Spanish", [this] { EnterCampaign("es"); }},
        {"excursion in Spanish", enterExcursion},
        {"endless run in German", [this] { EnterCampaign("de"); }},
    };
    for (const int visit : {1, 2}) {
        for (const auto& [name, enter] : boards) {
            SCOPED_TRACE(name);
            enter();
            if (std::string_view(name).starts_with("excursion"))
                Play("wait EventMap\nframes 200\ntap EventMap/play");
            WaitForWheel();
            const size_t caught = Catch<Fish>(Scene().Board());
            // Both checks are needed: a single leftover fish on the second visit would pass this
            // one, as 1 >= 3 is false, and fail only the next.
            EXPECT_EQ(caught >= 3, visit == 1) << caught;
            EXPECT_EQ(caught == 0, visit == 2) << caught;
            PlayFor(1);
            Play("key Escape\ngone board\nframes 60");
            // An excursion returns to its own map above the menu, which takes a second Escape.
            if (UI::Screens().StackSize() > 1)
                Play("key Escape\nframes 60");
            WaitForMap();
        }
    }

    // The language is still German, so this is the board emptied just before; winning it is what
    // brings fish again, on the next one.
    Map().PlayNextLevel();
    WaitForWheel();
    Scene().Board().LevelWin();
    Play("wait next_button\nframes 60\ntap next_button");
    PlayFor(3);
    WaitForWheel();
    EXPECT_GE(Catch<Fish>(Scene().Board()), 3u) << "the next one has its own";
}

/// Cat, bingo and key, each on its days, on a board with a squirrel.
class ItemsOnBoardsTest : public BoardTest {
protected:
    static constexpr int kFirst = 60;

    void Begin(const std::string& date) {
        SetDate(date);
        for (const char* feature : {"rediz_feature", "feature_bingo", "feature_catch_the_key"})
            SwitchOn(feature);
        GivePlayerAtLevel(kFirst);
        // The squirrel starts at 0, 0 and moves on with swipes such as TPS, which lets the tests
        // tell a restored board from a newly laid one.
        Open({Stop(R"([{"squirrel": {"amount": 3, "reward": {"type": "gold", "amount": 1}, "pos": [0, 0]}}])")},
             kFirst);
        PlayFor(2);
    }
    void StartKey() {
        Service<CatchTheKeyFeature>().TryShowPopup([](UIScreen&) {}, OfferPopupSpotType::OnStartLevel, false);
        Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup");
    }
    void TryAgain() {
        Board().FailLevel();
        // The result is added only after FailLevel has returned, so one more than the present
        // count is awaited.
        WaitForEnd(Mode().Results.size() + 1);
        Scene().ReplayCurrentLevel();
        WaitForWheel();
    }
    // Going to the background writes the save; the date changes before the restart, so the level
    // is resumed under the events of the new day.
    void ResumeOn(const std::string& date) {
        Play("background 1");
        SetDate(date);
        StartGame();
        PlayFor(2);
        Enter(kFirst);
    }
    // Null when no squirrel is left; the tests below dereference it at once, so they may use it
    // only while one is on the board.
    Ref<Tile> SquirrelsTile() {
        const auto all = Board().Collectibles().GetAllCollectibles(CollectibleType::SQUIRREL);
        return all.empty() ? nullptr : all.front()->GetTile();
    }
    // Positions can be compared across a restart, whereas tiles belong to one board.
    template <class Item>
    std::vector<GridPosition> PlacesOf() {
        std::vector<GridPosition> places;
        for (const Ref<Tile>& tile : TilesWith<Item>(Board()))
            places.push_back(tile->BoardPosition());
        return places;
    }
};

// Catches are remembered by event run: bingo's balls are gone on a retry, but Monday's cat lays
// fish on the same board, and so does the cat a week later, since that is a new run.
TEST_F(ItemsOnBoardsTest, TheNextEventsItemsLieWhereTheLastOnesWereCaught) {
    Begin("2027-03-07T12:00"); // a Sunday
    EXPECT_EQ(Catch<Ball>(Board()), 3u);
    TryAgain();
    EXPECT_EQ(Catch<Ball>(Board()), 0u);
    SetDate("2027-03-08T12:00");
    // Time for the schedules to notice the new day before the retry lays its items.
    PlayFor(2);
    TryAgain();
    EXPECT_EQ(Catch<Fish>(Board()), 3u);
    SetDate("2027-03-15T12:00");
    PlayFor(2);
    TryAgain();
    EXPECT_EQ(Catch<Fish>(Board()), 3u) << "those of another run";
}

TEST_F(ItemsOnBoardsTest, AKeyIsCaughtOnceAndTakesNothingElseAlong) {
    Begin("2027-03-04T12:00"); // a Thursday
    while (SquirrelsTile()->BoardPosition().Row == 0)
        Swipe("TPS"); // until it is out of the word that will catch the key
    StartKey();
    const Ref<Tile> from = TilesWith<Key>(Board()).at(0);
    // The key is moved to the first tile, which STOP uses, while the squirrel waits in another
    // row.
    Board().Collectibles().ChangeCollectiblePosition(*from->Collectible(), from->BoardPosition(), {0, 0});
    Swipe("STOP");
    EXPECT_EQ(Service<CatchTheKeyFeature>().Points(), 1);
    // Counted after the catch, so that resuming can be seen to neither lose nor add one.
    const size_t squirrels = Board().Collectibles().GetAllCollectibles(CollectibleType::SQUIRREL).size();
    CloseAndResume(kFirst);
    EXPECT_EQ(Board().Collectibles().GetAllCollectibles(CollectibleType::SQUIRREL).size(), squirrels);
    TryAgain();
    EXPECT_TRUE(TilesWith<Key>(Board()).empty());
}

TEST_F(ItemsOnBoardsTest, AResumedLevelHasWhatItHadAndWhatHasComeSince) {
    Begin("2027-03-04T12:00");
    StartKey();
    // Lets the squirrel move first, so that its place comes from play and not from the level's
    // table.
    Swipe("TPS");
    ASSERT_EQ(PlacesOf<Key>().size(), 1u);
    const auto key = PlacesOf<Key>();
    const int tries = TilesWith<Key>(Board()).at(0)->Collectible()->RemainingTries();
    const GridPosition squirrel = SquirrelsTile()->BoardPosition();

    ResumeOn("2027-03-05T11:00"); // bingo has begun, and the key stays until noon
    EXPECT_EQ(PlacesOf<Key>(), key);
    EXPECT_EQ(TilesWith<Key>(Board()).at(0)->Collectible()->RemainingTries(), tries);
    EXPECT_EQ(SquirrelsTile()->BoardPosition(), squirrel);
    // The balls are laid at this resumption, and the next one has to find them in the same places.
    const auto balls = PlacesOf<Ball>();
    EXPECT_EQ(balls.size(), 3u);

    // An hour past the key's end: only the key goes, and the rest must not be laid anew.
    ResumeOn("2027-03-05T13:00");
    EXPECT_TRUE(PlacesOf<Key>().empty()) << "its event is over";
    EXPECT_EQ(PlacesOf<Ball>(), balls);
    EXPECT_EQ(SquirrelsTile()->BoardPosition(), squirrel);
}

TEST_F(ItemsOnBoardsTest, WhatASatedCatLeftAloneIsThereForItsNextRound) {
    const char* monday = "2027-03-08T12:00";
    Begin(monday);
    const auto tiles = TilesWith<Fish>(Board());
    Board().Reveals().RevealTileAndCheckWords(*tiles.front(), HintAction::Hint);
    RedizMilestoneManager& meals = Service<RedizFeature>().Milestones;
    // At the last goal the cat wants nothing more.
    meals.MilestonePoints = meals.Milestones.back().Goal;
    ResumeOn(monday);
    EXPECT_TRUE(PlacesOf<Fish>().empty());
    // Repeat sets the points back to 0, so fish are wanted again. Those held back in between
    // return, less the one caught: of three, two.
    Service<RedizFeature>().Milestones.Repeat();
    ResumeOn(monday);
    EXPECT_EQ(PlacesOf<Fish>().size(), tiles.size() - 1);
}

TEST_F(ItemsOnBoardsTest, ALevelOfAnEarlierVersionIsResumedAsItWas) {
    Begin("2027-03-05T12:00");
    Swipe("TPS");
    const auto balls = PlacesOf<Ball>();
    const GridPosition squirrel = SquirrelsTile()->BoardPosition();
    Play("background 1");
    std::string document = ReadWholeFile(Folder() + "/local_user.json").value();
    // Renames each laid_by in the save to a word of the same seven letters that no longer matches,
    // so the search can go on from the same place without finding it again.
    for (size_t at = 0; (at = document.find("laid_by", at)) != std::string::npos;)
        document.replace(at, 7, "unknown");
    WriteWholeFile(Folder() + "/local_user.json", document);
    StartGame();
    PlayFor(2);
    Enter(kFirst);
    EXPECT_EQ(PlacesOf<Ball>(), balls);
    EXPECT_EQ(SquirrelsTile()->BoardPosition(), squirrel);
}

TEST_F(BoardTest, ABonusWordPaysOnceForItsLevelAndBringsItsPointsWithEachTry) {
    GiveConfig(R"({"daily_goals": {"daily_goals": [
        {"id": "bonus", "type": "complete_bonus_word", "require": 9, "duration": 24, "enabled": true}]}})");
    GivePlayer(R"({"language_progression": {"de": {"level": 50}}})");
    Open({Stop()});
    const auto find = [this] {
        std::vector<WordValidationResult> results;
        const auto heard = Board().WordValidation().OnWordValidated.Subscribe(
            [&](WordValidationResult result, bool, const std::string&) { results.push_back(result); });
        Swipe("SPOT");
        Swipe("SPOT");
        using enum WordValidationResult;
        // The first swipe counts on each new try; the second tells that this try already has the
        // word.
        EXPECT_EQ(results, (std::vector{InBonus, InBonusAlready}));
    };
    const auto expectPaid = [](int words) {
        EXPECT_EQ(Owned("bonus_words"), words);
        EXPECT_EQ(Service<DailyGoalManager>().Progress()->FindGoal("bonus")->Progress, words);
    };
    find();
    expectPaid(1);
    for (const size_t losses : {1, 2}) {
        Board().FailLevel();
        WaitForEnd(losses);
        // Even a save that lists SPOT as found must let the retry count it, without a second
        // payment.
        if (losses == 2)
            Player().SavedLevel->BonusWordsFound = {"SPOT"}; // as earlier versions left it
        Scene().ReplayCurrentLevel();
        WaitForWheel();
        find();
        expectPaid(1);
    }

    // German is another campaign, so SPOT pays again there and the total becomes 2; back in
    // English it was paid before and stays 2.
    for (const auto& [language, words] : {std::pair{"de", 2}, {"en", 2}}) {
        Leave();
        Player().SetCampaignLanguage(language);
        Enter(kLevel);
        find();
        expectPaid(words);
    }
}

} // namespace
} // namespace Lexmoor
