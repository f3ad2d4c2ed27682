/*
 * Drives the wheel popup through scripted taps, frames and clock changes, then checks what the
 * player owns, what analytics recorded and what is on screen. A test first lays down config,
 * player data and date, because loading the game reads them, and only then opens the map or waits
 * for the popup. Videos come from a fake that the test makes ready, approves or caps by hand, so
 * each stage of a video can be checked separately. The second fixture shifts the local clock
 * against the server's to tell the two midnights apart.
 */
#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/model/dates/WallClock.h"
#include "game/rewards/wheel/SpinningWheelController.h"
#include "game/tutorials/menu/GUITutorialController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/store/StoreTest.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

struct WithVideos {
    // Held in a base that is listed before StoreTest, so it is built earlier and destroyed later
    // than StoreTest. As a plain member of the fixture it would be gone before StoreTest's
    // destructor runs, while the game still holds it as a service.
    Tests::FakeRewardedAds Ads;
};

class WheelPopupTest : protected WithVideos, public StoreTest {
protected:
    WheelPopupTest() {
        SetDate("2027-03-02T10:00");
        // One object answers for all three interfaces, so a change such as IsCapped is seen by
        // whichever of them the game asks.
        GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(Ads);
    }

    void LearnWheels() {
        // Both wheel lessons count as done, so no arrow gets in the way of the taps. Call it
        // before the game is loaded; later GivePlayer calls add their own part.
        GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial",
            "event_screen_tutorial", "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial",
            "free_wheel_intro_tutorial", "premium_wheel_intro_tutorial"]}})");
    }
    void Start(int level) {
        GivePlayerAtLevel(level);
        Load();
        // Here the popup comes by itself after loading, without a tap on the map. The 40 frames
        // let it settle before the first tap.
        Play("wait SpinningWheelPopup\nframes 40");
    }
    /// Without what else comes by itself.
    void OpenBareMapAt(int level) {
        GivePlayerAtLevel(level);
        Load();
        // Time passes before the first look and again after each Escape, since a popup may appear
        // late or need time to close. The loop ends only when the menu's own screen is on top.
        for (PlayFor(1); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); PlayFor(1))
            Play("key Escape");
        WaitForMap();
    }
    static std::string Section() {
        // Needs the wheel popup to be the top screen, for the controller is taken from there. The
        // name instead of the enum value makes a failed comparison readable.
        return EnumName(Ref(UI::Screens().TopScreen())->Get<SpinningWheelPopupController>()->CurrentSection());
    }
};

TEST_F(WheelPopupTest, TheFirstTicketTeachesTheWheel) {
    GiveGlobals(R"({"wheel_tutorial_level": 20})", "tutorials");
    GivePlayer(R"({"resources": {"ticket": 1}})");
    GivePlayerAtLevel(21);
    Load();
    // The lesson points twice: first to the button on the map, then to spin inside the popup. The
    // 420 frames leave time for the wheel to stop, because collect can be tapped only after that.
    Play("wait GUITutorial/arrow\nframes 30\ntap wheel_button\nwait SpinningWheelPopup\nwait GUITutorial/spin\nframes "
         "20\ntap spin\nframes 420\ntap prize/buttons/collect\nframes 20");
    EXPECT_EQ(Owned("ticket"), 0);
    EXPECT_TRUE(Service<Tutorial::ITutorialManager>().HasCompletedTutorial("free_wheel_intro_tutorial"));
    EXPECT_EQ(analytics.Last("spinningwheel.spinstarted")["spinningwheel"]["spin_source"], "DailyTicket");
    Play("tap SpinningWheelPopup/close\ngone SpinningWheelPopup\nframes 20");
    // One screen is the map alone, so neither the popup nor anything of the lesson is left over
    // it.
    EXPECT_EQ(UI::Screens().StackSize(), 1u);
}

TEST_F(WheelPopupTest, TheLessonPutsTheFreeTabBackOnceItHasSpokenOfIt) {
    GiveGlobals(R"({"wheel_tutorial_level": 20})", "tutorials");
    GivePlayer(R"({"resources": {"ticket": 1}})");
    GivePlayerAtLevel(21);
    Load();
    Play("wait GUITutorial/arrow\nframes 30\ntap wheel_button");
    // Stops as soon as the popup is there, before the lesson has reached its step at the spin
    // button.
    PlayUntil([] { return IsShown("SpinningWheelPopup"); });
    // The highlight shows as a Canvas on the tab. The test puts it there itself, then checks that
    // the lesson's next step takes it away again.
    GUITutorialController::SetHighlightObject({.ObjectName = "free_tab", .OrderInLayer = 1000});
    EXPECT_TRUE(FindByPath("free_tab").at(0)->Get<Canvas>());
    Play("wait GUITutorial/spin");
    EXPECT_FALSE(FindByPath("free_tab").at(0)->Get<Canvas>());
}

/// Before the tutorial has come to the wheel.
TEST_F(WheelPopupTest, WhoeverClosesOrSpinsAtOnceNeedsNoLesson) {
    GiveGlobals(R"({"wheel_tutorial_level": 20})", "tutorials");
    GivePlayer(R"({"resources": {"ticket": 1}})");
    // The first round closes the popup, the second spins. Each loads the game anew at level 21, so
    // the second does not depend on how the first ended.
    for (const bool spins : {false, true}) {
        GivePlayerAtLevel(21);
        Load();
        Play("wait GUITutorial/arrow\nframes 30\ntap wheel_button");
        PlayUntil([] { return IsShown("SpinningWheelPopup"); });
        Play("frames 2");
        const std::string button = spins ? "SpinningWheelPopup/spin" : "SpinningWheelPopup/close";
        // The click is raised on the button itself, so it arrives even if something of the lesson
        // already covers the place.
        FindByPath(button).at(0)->GetInChildren<Button>()->clicked.Raise();
        if (spins)
            Play("frames 420\ntap prize/buttons/collect\nframes 20\ntap SpinningWheelPopup/close");
        Play("gone SpinningWheelPopup\nframes 20");
        WaitForMap();
        EXPECT_EQ(UI::Screens().StackSize(), 1u);
        EXPECT_FALSE(Service<Tutorial::ITutorialManager>().HasActive());
    }
}

TEST_F(WheelPopupTest, AVideoSpinsAtOnceAndTheNextDayBringsATicket) {
    LearnWheels();
    Start(30);
    Play("tap watch\nframes 20"); // there is none yet
    EXPECT_EQ(Ads.Plays, 0);
    EXPECT_FALSE(analytics.Last("ads.rewarded_ads_not_available").is_null());
    Ads.Become(PlacementState::Ready);
    Play("tap watch\nframes 5");
    // Playing the video is not enough: the spin follows its approval. No tap on spin comes in
    // between, and the source must name the video.
    Ads.Approve();
    Play("frames 5");
    EXPECT_EQ(analytics.Last("spinningwheel.spinstarted")["spinningwheel"]["spin_source"], "VideoAd");
    // With videos capped, the popup has nothing more to offer after this prize and shows the
    // waiting time, for which the script below waits.
    Ads.IsCapped = true;
    // Nothing while it turns; then it collects the prize, and only the next one would close.
    Play("key Escape\nwait prize/buttons/collect\nframes 20\nkey Escape\nwait wait/time");
    // A day and a minute after the start at 10:00, so both the date and a full 24 hours have
    // passed.
    SetDate("2027-03-03T10:01");
    PlayUntil([] { return Owned("ticket") == 1; });
}

/// Where the day begins before or after the server's, which brings the ticket.
TEST_F(WheelPopupTest, ItsButtonOnTheMapKnowsOfTheNewDaysVideos) {
    LearnWheels();
    Ads.IsCapped = true;
    OpenBareMapAt(30);
    Play("wait wheel_button\nhidden wheel_button/badge");
    Ads.IsCapped = false;
    // The new day is announced by hand while the clock stays at 10:00. No ticket is due then, so
    // the badge can only come from the video that is allowed again.
    Service<WallClock>().OnNewDay();
    Play("wait wheel_button/badge");
}

/// By the wheel's own time the last ticket came at nine.
TEST_F(WheelPopupTest, OfflineOnlyTheNextDaysTicketIsWaitedFor) {
    LearnWheels();
    // Against the clock's 10:00 on 2 March, the first stamp is 09:00 that day and the second 10:05
    // the day before, 23 hours and 55 minutes ago.
    GivePlayer(R"({"free_spinning_wheel": {"last_free_spinning_wheel_timestamp": 1803978000,
        "last_watch_ads_free_spinning_wheel_timestamp": 1803895500}})"); // an hour ago, a day ago but for minutes
    Start(30);
    session.Mode = Connectivity::SessionMode::Offline;
    Ads.IsCapped = true;
    Play("tap SpinningWheelPopup/close\ngone SpinningWheelPopup\nframes 20\ntap wheel_button\nwait wait/time\nframes "
         "40");
    EXPECT_EQ(Section(), "Free"); // the golden one is locked
    EXPECT_EQ(FreeSpinsLeft(), 0);
    // From 10:00 to midnight it is 14 hours, less the seconds already played. Counting 24 hours
    // from the ticket at nine would give about 23 hours instead.
    EXPECT_EQ(TextOf("wait/time"), "13h 59m");
    SetDate("2027-03-03T00:00");
    PlayUntil([] { return Owned("ticket") == 1; });
}

TEST_F(WheelPopupTest, SpinsByItselfWhereItsTableSaysSo) {
    GiveConfig(R"({"spinning_wheel": {"config": [{"key": "auto_spin_on_open", "value": true},
        {"key": "auto_spin_delay", "value": 1}, {"key": "free_spinning_wheel_icon_enabled", "value": true}]}})");
    LearnWheels();
    GivePlayer(R"({"resources": {"ticket": 1}})");
    Start(30);
    const auto spins = [this] { return analytics.NamesStartingWith("spinningwheel.spinstarted").size(); };
    // Twice the configured delay of 1, so a spin that was going to start by itself would have done
    // so.
    PlayFor(2);
    EXPECT_EQ(spins(), 0u) << "the popup came by itself";
    Play("tap SpinningWheelPopup/close\ngone SpinningWheelPopup\nframes 20\ntap wheel_button\nwait "
         "SpinningWheelPopup\nframes 30");
    EXPECT_EQ(spins(), 0u);
    // After the tap on the map the delay does count: 30 frames are still within it, one more
    // second is beyond it.
    PlayFor(1);
    EXPECT_EQ(spins(), 1u);
    Play("frames 420\ntap prize/buttons/collect\nframes 20\ntap SpinningWheelPopup/close\ngone SpinningWheelPopup\n"
         "frames 20\ntap wheel_button\nwait SpinningWheelPopup");
    // The only ticket is spent by now, so the automatic spin turns to a video. It waits while none
    // is ready and plays one when it becomes ready.
    PlayFor(2);
    EXPECT_EQ(Ads.Plays, 0) << "there is none yet";
    Ads.Become(PlacementState::Ready);
    PlayFor(1);
    EXPECT_EQ(Ads.Plays, 1);
}

TEST_F(WheelPopupTest, TheGoldenWheelIsLockedAtFirst) {
    LearnWheels();
    // The golden tickets are there, so only level 79 keeps that wheel shut; another test uses it
    // at 80. Seven of them would also show if the badge on the map counted them with the free
    // spins.
    GivePlayer(R"({"resources": {"ticket": 2, "vip_wheel_ticket": 7}})");
    Start(79);
    Play("tap premium_tab\nframes 40");
    EXPECT_EQ(Section(), "Free");
    Play("tap SpinningWheelPopup/close\ngone SpinningWheelPopup");
    EXPECT_EQ(TextOf("wheel_button/badge/number"), std::to_string(FreeSpinsLeft()));
}

TEST_F(WheelPopupTest, WhileTheGoldenWheelTurnsNoButtonComesBack) {
    LearnWheels();
    GivePlayer(R"({"resources": {"vip_wheel_ticket": 2}})");
    Start(80);
    Play("tap premium_tab\nwait premium_spin\nframes 40\ntap premium_spin\nframes 5");
    // Any change of resources may refresh the buttons. One of two tickets is left after the spin,
    // so premium_spin would be the one to come back too early.
    Player().Resources().Set("timed_no_ads", 60); // as it changes every second
    Play("frames 5");
    EXPECT_FALSE(IsShown("premium_spin") || IsShown("get_more"));
}

TEST_F(WheelPopupTest, WithoutAFreeWheelItOpensOnTheGoldenOneAndWantsNoVideo) {
    // Only the golden theme is configured, which leaves no free wheel to open on.
    GiveConfig(R"({"spinning_wheel": {"themes": [{"id": 2, "cost": "vip_wheel_ticket", "rewards": "vip"}]}})");
    LearnWheels();
    OpenBareMapAt(80);
    // A video is ready, so a missing watch button cannot be put down to a lack of videos.
    Ads.Become(PlacementState::Ready);
    Play("tap wheel_button\nwait SpinningWheelPopup\nframes 40");
    EXPECT_EQ(Section(), "Premium");
    EXPECT_FALSE(IsShown("free_tab"));
    EXPECT_FALSE(IsShown("watch"));
}

TEST_F(WheelPopupTest, ItsButtonHasAnIconAlsoWithoutATheme) {
    GiveConfig(R"({"spinning_wheel": {"themes": [{"id": 1, "cost": "ticket", "rewards": "free"}]}})");
    LearnWheels();
    GivePlayer(R"({"resources": {"ticket": 0}})");
    OpenBareMapAt(30);
    const auto pictures = FindByPath("wheel_button").at(0)->GetAllInChildren<Image>();
    EXPECT_TRUE(std::ranges::any_of(pictures, [](const Image* image) {
        // A sprite alone does not prove that the icon is seen, so its image must be enabled too.
        // The null check has to come before the name is read.
        return image->IsEnabled() && image->GetSprite() && image->GetSprite()->Name() == "ticket";
    }));
}

TEST_F(WheelPopupTest, BeforeItsLessonAVideosTicketIsStillAVideos) {
    GivePlayer(R"({"resources": {"ticket": 0}})");
    OpenBareMapAt(19);
    Ads.Become(PlacementState::Ready);
    PushPopup<SpinningWheelPopupController>(SpinningWheelPopupController::kTemplate, [](auto& popup) {
        // The popup is opened as for a daily ticket, yet the spin must be recorded as a video's.
        // The source thus follows where the ticket came from, not how the popup was opened.
        popup.Init(SpinningWheelTrackingOpenSource::DailyTicket, false, false);
    });
    Play("wait SpinningWheelPopup/watch\nframes 40\ntap watch\nframes 5");
    Ads.Approve();
    Play("wait SpinningWheelPopup/spin\nframes 20");
    // Unlike after the lesson, the approved video only brings the spin button here; the wheel
    // waits for the tap.
    EXPECT_TRUE(analytics.Last("spinningwheel.spinstarted").is_null());
    Play("tap SpinningWheelPopup/spin\nframes 5");
    EXPECT_EQ(analytics.Last("spinningwheel.spinstarted")["spinningwheel"]["spin_source"], "VideoAd");
}

TEST_F(WheelPopupTest, AGoldenTicketSpinsByItselfWithoutAVideo) {
    GiveConfig(R"({"spinning_wheel": {"config": [{"key": "auto_spin_on_open", "value": true},
        {"key": "auto_spin_delay", "value": 1}, {"key": "premium_wheel_enabled", "value": true},
        {"key": "premium_wheel_unlock_level", "value": 20}, {"key": "free_spinning_wheel_icon_enabled", "value": true}]}})");
    LearnWheels();
    GivePlayer(R"({"resources": {"ticket": 0, "vip_wheel_ticket": 1}})");
    OpenBareMapAt(30);
    Ads.Become(PlacementState::Ready);
    Play("tap wheel_button\nwait SpinningWheelPopup");
    EXPECT_EQ(Section(), "Premium");
    // Three times the delay, with a video ready all along. The golden ticket must be used and the
    // video left alone.
    PlayFor(3);
    EXPECT_EQ(Ads.Plays, 0);
    EXPECT_EQ(analytics.Last("spinningwheel.spinstarted")["spinningwheel"]["spin_source"], "PremiumTicket");
}

TEST_F(WheelPopupTest, APrizeIsCollectedBeforeAnythingElse) {
    SwitchOn("feature_gacha"); // it may be a piece of a tile
    LearnWheels();
    GivePlayer(R"({"resources": {"vip_wheel_ticket": 1}})");
    Start(80);
    // The free tab is tapped while the prize still waits. The section must not change, and
    // get_more stays hidden although the last ticket is gone.
    Play("tap premium_tab\nwait premium_spin\nframes 40\ntap premium_spin\nframes 10\ntap skip\nframes 10\ntap "
         "free_tab\nframes 40");
    EXPECT_EQ(Section(), "Premium");
    EXPECT_EQ(Owned("vip_wheel_ticket"), 0);
    EXPECT_FALSE(IsShown("get_more"));
}

TEST_F(WheelPopupTest, TheButtonToDoubleKeepsItsPlaceWhenCollectComes) {
    LearnWheels();
    GivePlayer(R"({"resources": {"ticket": 1}})");
    Start(30);
    Ads.Become(PlacementState::Ready);
    Play("tap spin\nwait prize/buttons/double\nframes 2");
    const auto place = [] { return CentreOf(*FindByPath("prize/buttons/double").at(0)).y; };
    // Measured while double stands alone; the comparison below is exact, so collect may not push
    // it even slightly.
    const float first = place();
    Play("wait prize/buttons/collect\nframes 30");
    EXPECT_EQ(place(), first);
}

TEST_F(WheelPopupTest, ADoubleClickOnSpinSkipsNothing) {
    LearnWheels();
    GivePlayer(R"({"resources": {"ticket": 1}})");
    Start(30);
    const auto* wheel = Ref(UI::Screens().TopScreen())->Object().GetInChildren<SpinningWheelController>();
    // A skip 8 frames after the spin is taken for the second half of a double click and ignored.
    // The same tap 30 frames later stops the wheel.
    Play("tap spin\nframes 8\ntap SpinningWheelPopup/skip\nframes 30");
    EXPECT_TRUE(wheel->IsAnimating());
    Play("tap SpinningWheelPopup/skip\nframes 2");
    EXPECT_FALSE(wheel->IsAnimating());
}

TEST_F(WheelPopupTest, ADayBringsOneTicketHoweverLongTheWindowStaysOpen) {
    LearnWheels();
    Start(30);
    Play("tap SpinningWheelPopup/close\ngone SpinningWheelPopup");
    Player().Resources().Set("ticket", 0);
    SetDate("2027-03-03T10:05"); // the wheel's own time is over, too
    PlayFor(2);
    EXPECT_EQ(Owned("ticket"), 1);
    // Set back to zero so that a second ticket for the same day would show, whether it came on
    // opening the popup or after a restart.
    Player().Resources().Set("ticket", 0);
    Play("tap wheel_button\nwait SpinningWheelPopup\nframes 60");
    EXPECT_EQ(Owned("ticket"), 0);
    Reopen();
    EXPECT_EQ(Owned("ticket"), 0);
}

/// With the game's own count of videos. The player lives five hours west of the server.
class WheelInTheWestTest : public StoreTest {
protected:
    WheelInTheWestTest() { TimeUtils::SetOffset(std::chrono::hours(5)); }
    ~WheelInTheWestTest() override {
        // The game ends while the offset still holds. The offset is shared by the whole process
        // and would otherwise carry over into the next test.
        End();
        TimeUtils::SetOffset({});
    }
    /// At 20:05, when today's ticket and videos are used up.
    void OpenWheel() {
        // It is 01:05 on 3 March for the server. That is why the daily reward is dated the 3rd and
        // the videos the 2nd; both wheel stamps lie a quarter of an hour back, at 19:50 local
        // time.
        SetDate("2027-03-02T20:05");
        GivePlayer(
            R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial",
                "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial", "free_wheel_intro_tutorial"]},
            "daily_rewards": {"date": {"year": 2027, "month": 3, "day": 3}},
            "video_ads_data": {"last_date_id": "20270302", "amount_ads_spinning_wheel": 2},
            "free_spinning_wheel": {"last_free_spinning_wheel_timestamp": 1804035000,
                                    "last_watch_ads_free_spinning_wheel_timestamp": 1804035000}})");
        OpenMapAt(30);
        Play("tap wheel_button\nwait wait/time\nframes 40");
    }
};

TEST_F(WheelInTheWestTest, VideosSpinAgainFromThePlayersMidnightOn) {
    OpenWheel();
    // From 20:05 to the player's midnight it is 3 hours and 55 minutes, less the seconds played.
    EXPECT_EQ(TextOf("wait/time"), "3h 54m");
    SetDate("2027-03-03T00:00");
    PlayUntil([] { return IsShown("SpinningWheelPopup/watch"); });
}

TEST_F(WheelInTheWestTest, WithoutVideosTheServersDayBringsTheNextSpin) {
    GiveConfig(R"({"ads_v2": {"default": {"rewarded_videos_enabled": false}}})");
    OpenWheel();
    // The server's next midnight is 19:00 on the following day here, 22 hours and 55 minutes away.
    // Without videos the player's own midnight brings nothing.
    EXPECT_EQ(TextOf("wait/time"), "22h 54m");
}

} // namespace
} // namespace Lexmoor
