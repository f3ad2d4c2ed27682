// The calendar, its puzzles and its postcards; and the seasons.

#include "game/board/level/BaseBoardController.h"
#include "game/features/bubble/HintBubbleController.h"
#include "game/model/levels/LevelModel.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

#include "engine/assets/Template.h"

namespace Lexmoor {
namespace {

// Walks through the calendar of daily puzzles, and further down shows one board in four seasons.
// The constructor fixes the date and gives a save with a few days already played, so each test
// starts from the same month. Tests then open the calendar from the map, and some go on into a
// puzzle and solve it. Seasons sets its own date before loading, because the date decides what the
// figures wear.
class DailyPuzzles : public Gallery<MapTest> {
protected:
    DailyPuzzles() {
        SetDate("2027-05-19T12:00");
        // The days before the 19th cover the different results: three rewards on the 3rd, two on
        // the 4th, none on the 11th and one on the 17th, while the 12th is paid for but not
        // finished.
        GivePlayer(R"({"resources": {"star": 12, "gold": 500}, "last_sticker_unlocked": 1,
            "daily_puzzle_progression": {"daily_month": 5, "reward_claimed": [0]},
            "finished_daily_puzzles": {
                "20270503": {"date_id": "20270503", "rewards": 3, "finished": true, "played": true, "repeating": true},
                "20270504": {"date_id": "20270504", "rewards": 2, "finished": true, "played": true, "repeating": true},
                "20270511": {"date_id": "20270511", "rewards": 0, "finished": true, "played": true, "repeating": true},
                "20270512": {"date_id": "20270512", "payed": true, "repeating": true},
                "20270517": {"date_id": "20270517", "rewards": 1, "finished": true, "played": true, "repeating": true}
            }})");
    }

    void OpenCalendar() {
        OpenMapAt(30);
        Play("tap calendar_button\nwait CalendarController");
    }
    // Needs at least one open word, as the first is taken unchecked. The pause lets the board
    // settle before the list is read again.
    void Swipe() {
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        PlayFor(1.5);
    }
};

TEST_F(DailyPuzzles, Calendar) {
    OpenCalendar();
    // The tutorial shows up because this save has no record of it; the tests that go straight to a
    // puzzle put its id in the history.
    Play("wait PopupTutorialCalendarVariant");
    Look("tutorial");
    Play("tap got_it\ngone PopupTutorialCalendarVariant");
    Look("month", 1);
    Play("tap days/day\nwait DailyPuzzlePayOrVideoPopup");
    LookAndClose("past-day");
    Play("tap cards/sticker\nwait StickerPopup");
    LookAndClose("postcard");
}

TEST_F(DailyPuzzles, DayWithoutOne) {
    // Written before the calendar opens. The only puzzle in it is for 1 January, so 19 May has
    // none.
    WriteWholeFile(Folder() + "/language_english_v3_daily_puzzles_dataV2.json",
                   R"([{"month": 1, "day": 1, "data": {"letters": ["A", "T"], "board": [["A", "T"]]}}])");
    GivePlayer(R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_calendar_tutorial_popup"}]}})");
    OpenCalendar();
    Play("wait today/missing\nhidden today/done\nhidden today/play");
    Look("none", 1);
}

TEST_F(DailyPuzzles, Puzzle) {
    GivePlayer(R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_calendar_tutorial_popup"}]}})");
    OpenCalendar();
    Play("tap today/play");
    WaitForWheel();
    Look("begun", 1);
    Swipe();
    Look("played");
    // The first word was swiped for the picture; this finishes the rest, however many the puzzle
    // has.
    while (Scene().Board().RemainingWords() > 0)
        Swipe();
    Play("wait DailyPuzzleEndLevelPopup");
    Look("won", 4);
    Play("tap stage/claim\nwait RewardsAnimationPopupView\nwait collect\ntap collect");
    Look("month", 1);
}

TEST_F(DailyPuzzles, Tutorial) {
    // With no tutorial marked as completed, the one inside the puzzle plays as well.
    GivePlayer(R"({"triggered_tutorials_completed": []})");
    OpenCalendar();
    Play("wait PopupTutorialCalendarVariant\ntap got_it\ngone PopupTutorialCalendarVariant\ntap today/play\n"
         "wait daily_puzzle_tutorial");
    Look("butterfly", 1);
    Play("tap got_it");
    Look("stars", 1);
}

TEST_F(DailyPuzzles, OnTheMap) {
    OpenMapAt(30);
    Look("open", 1);
}

/// What the figures wear, all on one board.
class Seasons : public Gallery<MapTest> {
protected:
    void LookOn(const std::string& date) {
        // The date comes first, so that the map and the board are both loaded in that season.
        SetDate(date);
        GivePlayer(R"({"resources": {"firefly_power_up": 5}})");
        OpenMapAt(48); // a squirrel's level
        Map().Play();
        WaitForWheel();
        SceneObject& layer = *Scene().Board().Config.BubbleLayer;
        // The bubble is placed by hand, so that it is in the picture without waiting for the game
        // to send one.
        Resources::Require<Template>(HintBubbleController::kTemplate)
            ->Instantiate(&layer)
            .Get<HintBubbleController>()
            ->Init(Scene(), ResourceType::POWER_UP_HINT);
        Look("board", 4);
    }
};

// The four tests differ in nothing but the date.
TEST_F(Seasons, Spring) { LookOn("2028-04-01T12:00"); }
TEST_F(Seasons, Summer) { LookOn("2028-07-01T12:00"); }
TEST_F(Seasons, Autumn) { LookOn("2028-11-01T12:00"); }
TEST_F(Seasons, Winter) { LookOn("2028-12-24T12:00"); }

} // namespace
} // namespace Lexmoor
