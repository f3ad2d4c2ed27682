/*
 * Starts the game for a player who has finished the map's lessons except the one under test, then
 * watches whether the overlay GUITutorial comes up. Player, config and fake services are set
 * before Load or OpenMapAt, and Play scripts drive frames and taps after that. The tests put one
 * obstacle in the lesson's way, such as a pending level tutorial, a lost connection or an ended
 * schedule, while the rest stays ready. The parameterized suite at the end uses the tutorial
 * limiter to hold a lesson back until its page has been visited.
 */
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/events/levels/EventLaunchManager.h"
#include "tests/game/Fakes.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "framework/ui/tutorials/ITutorialManager.h"

namespace Lexmoor {
namespace {

class Line : public Tests::FakeConnectivity {
public:
    Connectivity::ConnectivityStatus Connectivity() const override { return Status; }
    // Tests change this while the game runs, and Connectivity() reads it afresh at each call, so
    // no new Load is needed.
    Connectivity::ConnectivityStatus Status = Connectivity::ConnectivityStatus::Connected;
};

constexpr const char* kWheelLesson = "free_wheel_intro_tutorial";

/// When the map's lessons come, and when they don't.
class MapLessonsTest : public TutorialTest {
protected:
    MapLessonsTest() {
        // A Tuesday at ten in the morning, which the piggy bank's schedule below depends on.
        SetDate("2027-03-02T10:00");
        GivePending({});
    }
    // End runs in the destructor's body, while _line and _session still exist, because members are
    // destroyed only after it.
    ~MapLessonsTest() override { End(); }

    /// All lessons of the map are done, or far away, but this one.
    void GivePendingOnMap(const std::string& lesson) {
        // The wheel's lesson is not in this list, so asking for it marks all eight others as done.
        AttrList done;
        for (const char* each :
             {"saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "social_screen_tutorial",
              "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial", "piggy_bank_tutorial"})
            if (each != lesson)
                done.Add(AttrValue(each));
        GivePlayer(R"({"tutorial": {"finished_tutorials": )" + Documents::ToJson(done) + "}}");
    }
    void GiveWheelLesson() {
        GivePendingOnMap(kWheelLesson);
        GiveGlobals(R"({"wheel_tutorial_level": 20})", "tutorials");
        GivePlayer(R"({"resources": {"ticket": 1}})");
    }
    static TutorialLimiterManager& Limiter() { return Service<TutorialLimiterManager>(); }
    static bool IsDone(const std::string& lesson) {
        return Service<Tutorial::ITutorialManager>().HasCompletedTutorial(lesson);
    }

    Line _line;
    Tests::FakeSession _session;
};

TEST_F(MapLessonsTest, TheyWaitForALevelThatTeachesNothingItself) {
    GiveWheelLesson();
    GivePending({SQUIRREL});
    OpenMapAt(22);
    Play("frames 60");
    EXPECT_FALSE(IsShown("GUITutorial"));
    // The lesson is not decided once at the start: with the map still open, moving on from level
    // 22 lets it come.
    Player().SetHighestLevelNotCompleted(23);
    Play("wait GUITutorial");
}

/// Else a player whom each start greets with a popup would learn of some pages 30 levels late, and of others never.
TEST_F(MapLessonsTest, TheyComeBeforePopupsButAfterTheTerms) {
    GiveWheelLesson();
    GiveGlobals(R"({"notification_popup_enabled": true})");
    GivePlayerAtLevel(47);
    Load();
    // The wait ends with whichever comes first, so the check after it tells the order. Waiting for
    // the lesson alone would also pass if the popup had come before it.
    PlayUntil([] { return IsShown("GUITutorial") || IsShown("ConfirmationImagePopup_NotificationsVariant"); });
    EXPECT_TRUE(IsShown("GUITutorial"));

    GivePlayer(R"({"gdpr_version": 0})");
    Load();
    PlayUntil([] { return IsShown("GUITutorial") || IsShown("UserAgreementPopup"); });
    EXPECT_FALSE(IsShown("GUITutorial"));

    SwitchOn("feature_announcement_popup");
    GiveConfig(R"({"feature_announcement_popup": {"announcements": [
        {"id": "news", "enabled": true, "popup_visual": "wordrow", "redirection": "shop", "show_close": true}]}})");
    GivePlayerAtLevel(80);
    Load();
    // Closing the announcement leaves a gap before the terms, and the lesson must not slip into
    // it.
    Play("wait AnnouncementPopup\nframes 30\nkey Escape\ngone AnnouncementPopup");
    PlayUntil([] { return IsShown("GUITutorial") || IsShown("UserAgreementPopup"); });
    EXPECT_FALSE(IsShown("GUITutorial"));
}

TEST_F(MapLessonsTest, DuelsAreTaughtWhereTheyCanBePlayed) {
    GiveService<Connectivity::IConnectivityWatcher>(_line);
    GiveService<Connectivity::ISessionWatcher>(_session);
    GivePendingOnMap("multiplayer_tutorial");
    _line.Status = Connectivity::ConnectivityStatus::Disconnected;
    OpenMapAt(50);
    Play("frames 60");
    EXPECT_FALSE(IsShown("GUITutorial"));
    // Only the status changes here, so it was the connection that kept the lesson away.
    _line.Status = Connectivity::ConnectivityStatus::Connected;
    Play("wait GUITutorial");
}

TEST_F(MapLessonsTest, FirefliesAreExplainedWhereTheyFly) {
    SetDate("2026-12-30T12:00");
    GivePending({FIREFLY_BOOSTER});
    GivePlayer(R"({"resources": {"firefly_power_up": 2}})");
    OpenMapAt(50);
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200\ntap EventMap/play");
    WaitForWheel();
    Play("frames 60");
    // The player owns two fireflies and the lesson is pending, so neither of these can be what
    // keeps it away.
    EXPECT_FALSE(IsShown("firefly_tutorial"));
}

TEST_F(MapLessonsTest, TheyGoWithTheButtonThatTheyPointAt) {
    GivePendingOnMap("piggy_bank_tutorial");
    SwitchOn("piggy_bank");
    // The duration is in seconds: 36060 is ten hours and one minute from midnight. The clock
    // starts at 10:00, so the 60 seconds in the background carry it to the end of the schedule.
    GiveConfig(R"({"piggy_bank": {"globals": {"schedule": [
        {"start_week_day": "tue", "start_time": 0, "duration": 36060}]}}})"); // up to 10:01
    GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": 50}}})");
    GivePlayerAtLevel(38);
    Load();
    Play("wait GUITutorial/piggy_button\nframes 30\nbackground 60\ngone GUITutorial\nframes 60");
    EXPECT_FALSE(IsShown("GUITutorial"));
    EXPECT_FALSE(IsShown("piggy_button"));
    // A lesson cut short must not count as done. The tap after this shows that the overlay no
    // longer catches input.
    EXPECT_FALSE(IsDone("piggy_bank_tutorial"));
    Play("tap shop_tab\nwait ShopPage");
}

TEST_F(MapLessonsTest, TheirButtonStaysInReachWhenTheWindowIsNarrowed) {
    GivePendingOnMap("social_screen_tutorial");
    SwitchOn("social_screen");
    GivePlayerAtLevel(33);
    Load();
    Screen::Current().Resize({2400, 1350});
    Play("wait GUITutorial/friends_tab\nframes 30");
    Screen::Current().Resize({1080, 1920});
    Play("frames 5");
    EXPECT_LT(XOf("GUITutorial/friends_tab"), 1080);
    const SceneObject& text = *FindByPath("GUITutorial/text/box").at(0);
    // 540 is half of the new width of 1080. The text must be centred again although the overlay
    // was first laid out for a width of 2400.
    EXPECT_NEAR(CentreOf(text).x, 540, 1);
    EXPECT_LT(text.GetTransform().Width(), 1080);
    EXPECT_NEAR(XOf("SwipyMenu/map_tab"), 540, 1);
    Play("tap friends_tab\nwait SocialPage");
}

struct Visit {
    std::string Lesson;
    // May be empty for a page without a switch, but not null, since the test reads its first
    // character.
    const char* Feature;
    int Level;
    const char* There;
    const char* Back;
};

class VisitedPageTest : public MapLessonsTest, public testing::WithParamInterface<Visit> {};

TEST_P(VisitedPageTest, NeedsNoLesson) {
    const auto& [lesson, feature, level, there, back] = GetParam();
    if (lesson == kWheelLesson)
        GiveWheelLesson();
    else
        GivePendingOnMap(lesson);
    if (*feature)
        SwitchOn(feature);
    GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": 50}}, "tutorial_popups_history":
        {"visited_tutorial_popups": [{"id": "id_piggy_bank_tutorial_popup"}]}})");
    GivePlayerAtLevel(level);
    Load();
    // Takes the limiter's slot as if a lesson had just run, so the pending one can't start before
    // the page is visited. The check below that it isn't done yet relies on this.
    Limiter().OnLimitedTutorialStarted(TutorialLimiterType::EndLevel);
    WaitForMap();
    Play(std::string("frames 60\n") + there + "\nframes 60\n" + back + "\nframes 60");
    WaitForMap();
    EXPECT_FALSE(IsDone(lesson));
    Limiter().OnLimitedTutorialUnblockCondition(TutorialLimiterType::EndLevel);
    // Once the slot is free, the lesson is either marked as done quietly or shown. The wait
    // accepts both, so that a lesson that shows fails the next check instead of prolonging the
    // wait.
    PlayUntil([&] { return IsDone(lesson) || IsShown("GUITutorial"); });
    EXPECT_FALSE(IsShown("GUITutorial"));
}

// The lesson's name becomes the name of the test case, so it must be unique here and hold only
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(
    , VisitedPageTest,
    testing::Values(
        Visit{"social_screen_tutorial", "social_screen", 33, "tap friends_tab", "tap map_tab"},
        Visit{"vanity_tutorial", "vanity", 29, "tap looks_tab\nwait got_it\nframes 20\ntap got_it", "tap map_tab"},
        Visit{"piggy_bank_tutorial", "piggy_bank", 38, "tap piggy_button\nwait PiggyBankPopup", "key Escape"},
        Visit{kWheelLesson, "", 33, "tap wheel_button\nwait SpinningWheelPopup", "key Escape"}),
    [](const auto& info) { return info.param.Lesson; });

} // namespace
} // namespace Lexmoor
