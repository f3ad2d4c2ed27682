// What the game asks of its players, and remembers of where they came from.

#include "game/board/level/BaseBoardController.h"
#include "game/engagement/banners/MessageControllers.h"
#include "game/engagement/rating/GameAppRaterHelper.h"
#include "game/engagement/reminders/GameNotificationManager.h"
#include "game/engagement/reminders/GameNotificationPopup.h"
#include "game/features/happy_hour/HappyHourFeature.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/rewards/screen/AchievementsListScreenController.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/engagement/Banner.h"
#include "tests/game/map/MenusTest.h"
#include "tests/support/Warnings.h"

#include "framework/dependency/Service.h"
#include "framework/integrations/attribution/BrindleAppsFlyer.h"
#include "framework/integrations/rating/IAppRater.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Preferences.h"
#include "engine/ui/canvas/Screen.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using EngagementTest = MapTest;

TEST_F(EngagementTest, WhoWantsRemindersIsRewardedAndNeverAskedAgain) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"notification_popup_enabled": true})");
    Load();
    // Read after the load, so the save may hold any amount. The globals given here name no reward,
    // yet confirming adds 50.
    const std::int64_t coins = Player().Resources().Get(ResourceType::GOLD);
    Play("wait ConfirmationImagePopup_NotificationsVariant\nframes 40\ntap one/confirm\n"
         "gone ConfirmationImagePopup_NotificationsVariant\nframes 60");
    EXPECT_EQ(Player().Resources().Get(ResourceType::GOLD), coins + 50);
    Preferences::Reload(); // it was killed
    EXPECT_FALSE(Service<GameNotificationPopupManager>().CheckAppearNotificationPopup());
}

TEST_F(EngagementTest, TheQuestionForRemindersPromisesNothingWhereTheTableGivesNothing) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"notification_popup_enabled": true, "notification_accept_reward": {"gold": null}})");
    Load();
    Play("wait ConfirmationImagePopup_NotificationsVariant\nframes 40");
    EXPECT_FALSE(IsShown("ConfirmationImagePopup_NotificationsVariant/rewards"));
    Play("tap one/confirm\ngone ConfirmationImagePopup_NotificationsVariant\nframes 5");
    // One screen left means that confirming opened nothing more on top of the map, such as a popup
    // for an empty reward.
    EXPECT_EQ(UI::Screens().StackSize(), 1);
}

TEST_F(EngagementTest, WithoutThePopupTheSystemAsksAndWhoStaysAwayIsRemindedAWeekLater) {
    OpenMapAt(50);
    Settle();
    const auto reminders = Service<GameNotificationManager>().Notifications();
    // ranges::max needs at least one element, so an empty list has to end the test here and not
    // merely fail it.
    ASSERT_FALSE(reminders.empty());
    constexpr std::int64_t kDay = 86'400;
    // The bound is looser than a week: the latest delay has to exceed 6 * 86,400 = 518,400
    // seconds.
    EXPECT_GT(std::ranges::max(reminders, {}, &Notifications::Notification::FireDelay).FireDelay(), 6 * kDay);
    for (const auto& reminder : reminders) // offline there are no videos to remind of
        EXPECT_TRUE(reminder.Message != Localized("reminder_ad_spin_1") &&
                    reminder.Message != Localized("reminder_ad_spin_2"));
}

TEST_F(EngagementTest, NoReminderNamesAWordWithoutAPlace) {
    OpenMapAt(50);
    Settle();
    const auto level = Service<LevelManager>().Levels.GetLevel(50);
    auto words = level->GetWordsList();
    // Shortest first: the test relies on a reminder naming words[0] while nothing is found, and
    // words[1] once words[0] is entered as found.
    std::ranges::sort(words, {}, &std::string::size);
    const auto names = [](const std::string& word) {
        return std::ranges::any_of(Service<GameNotificationManager>().Notifications(), [&](const auto& reminder) {
            return reminder.Message.find(word) != std::string::npos;
        });
    };
    Player().SavedLevel = std::make_shared<SavedLevelModel>();
    Player().SavedLevel->Level = 50;
    EXPECT_TRUE(names(words[0]));
    Player().SavedLevel->ReplacementsWordsFound["BONUS"] = words[0];
    EXPECT_FALSE(names(words[0]));
    EXPECT_TRUE(names(words[1]));
}

TEST_F(EngagementTest, ARestartAnswersNoQuestionForARating) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"rate_min_level": 40})");
    Load();
    auto& rater = Service<GameAppRaterHelper>();
    rater.TryDisplayRate([](auto&) {}, {});
    Play("wait ConfirmationImagePopup");
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() > 1; });
    // The popup went away with the restart and not by a button, so no cooldown may have begun.
    EXPECT_TRUE(rater.IsRateReady());
}

TEST_F(EngagementTest, TheGameAsksAgainInTimeThoughTheClockWasAhead) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"rate_min_level": 40, "rate_cooldown_levels": 0, "rate_cooldown_time": 3600,
                    "notification_popup_enabled": true, "notification_popup_reappear_time": 3600})");
    // Read as Unix seconds, 4000000000 lies in the year 2096. A wait counted from there wouldn't
    // end within the dates of this test.
    GivePlayer(R"({"game_notification": {"timestamp_to_appear": 4000000000}})");
    Preferences::SetText("rate_history", R"({"rate_last_time": 4000000000, "rate_last_action": 1})");
    SetDate("2027-03-02T12:00");
    Load();
    // Exactly 3600 seconds after the load, which is both the reappear time and the rating's
    // cooldown. The stored times must therefore count as no later than the load.
    SetDate("2027-03-02T13:00");
    EXPECT_TRUE(Service<GameNotificationPopupManager>().CheckAppearNotificationPopup());
    EXPECT_TRUE(Service<GameAppRaterHelper>().IsRateReady());
}

TEST_F(MenusTest, WhoHasRatedIsLeftInPeaceForLonger) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"rate_min_level": 40, "rate_cooldown_levels": 2, "rate_cooldown_time": 3600,
                    "rate_cooldown_levels_app_rated": 3, "rate_cooldown_time_app_rated": 7200})");
    Load();
    auto& rater = Service<GameAppRaterHelper>();
    // Asks, takes the given way out and joins the reason of the start event with the action of the
    // end event, as in "first_time cancel".
    const auto answer = [&](const std::string& step) {
        rater.TryDisplayRate([](auto&) {}, {});
        Play("wait ConfirmationImagePopup\nframes 40\n" + step + "\ngone ConfirmationImagePopup\nframes 60");
        return analytics.Last("rate.start")["rate_data"]["reason"].get<std::string>() + " " +
               analytics.Last("rate.end")["rate_data"]["action"].get<std::string>();
    };
    // Completes levels, moves the clock on and tells whether the question is due. The replays must
    // not count: if they did, pass(2, 7200) would make four levels and already meet the limit of
    // three for those who rated.
    const auto pass = [&](int levels, std::int64_t seconds) {
        for (int level = 0; level < levels; ++level) {
            rater.OnLevelCompleted(true);
            rater.OnLevelCompleted(false); // a replay
        }
        auto& clock = dynamic_cast<ManualClock&>(Clock::Current());
        // Ticks are tenths of a microsecond, 10,000,000 to the second, so 100 seconds add
        // 1,000,000,000.
        clock.SetUtcTicks(clock.UtcTicks() + seconds * 10'000'000);
        return rater.IsRateReady();
    };
    EXPECT_EQ(answer("key Escape"), "first_time cancel");
    // Two levels are enough here, but 3500 seconds fall short of 3600; the next 100 make it due.
    EXPECT_FALSE(pass(2, 3500));
    EXPECT_TRUE(pass(0, 100));
    EXPECT_EQ(answer("tap one/confirm"), "reminder_short store_rating");
    Play("key Escape\nframes 60"); // the store's page
    // Now the longer limits hold: 7200 seconds are reached, but two levels are one short of three.
    EXPECT_FALSE(pass(2, 7200));
    EXPECT_TRUE(pass(1, 0));
    EXPECT_EQ(answer("key Escape"), "reminder_long cancel");
}

TEST_F(MenusTest, AnAttributionThatFailsIsReportedWithoutACampaign) {
    OpenMapAt(12);
    const Tests::ExpectedLog log("Conversion Failure: no line");
    for (auto* listener : FindServices<AppsFlyer::IAppsFlyerConversionListener>())
        listener->OnConversionFailure("no line");
    const auto event = analytics.Last("game.afconversion");
    EXPECT_EQ(event["result"], false);
    EXPECT_EQ(event["error"], "no line");
    EXPECT_FALSE(event.contains("organic") || event.contains("nonorganic") || event.contains("campaign"));
}

TEST_F(EngagementTest, WhereTheFrameworkAsksForARatingTheMapsPopupGoesToAnother) {
    GivePlayerAtLevel(50);
    GiveGlobals(R"({"rate_min_level": 40, "rate_use_old_system": true, "notification_popup_enabled": true,
                    "rate_cooldown_levels": 0, "rate_cooldown_time": 0})");
    Load();
    Play("wait ConfirmationImagePopup_NotificationsVariant");
    // The popup shown is the one for reminders, while the stored time shows that the rating had
    // its turn as well. Missing text becomes "" and fails the check.
    EXPECT_THAT(Preferences::GetText("rate_history").value_or(""), testing::HasSubstr("rate_last_time"));
}

TEST_F(EngagementTest, ABannerComesFromAboveTheScreenOfAPhoneWithANotch) {
    OpenMapAt(50);
    const Rect screen = Screen::Current().SafeArea();
    // The height shrinks and y stays, so the strip of 6 percent is cut off at the top, where y is
    // largest.
    Screen::Current().SetSafeArea({screen.x, screen.y, screen.width, screen.height * 0.94f});
    ShowBanner();
    Play("frames 2");
    const auto lowest = [] { return FindByPath(kBanner).at(0)->GetTransform().WorldBounds().y; };
    const float top = FindByPath("GUIGameNotification").at(0)->GetTransform().WorldBounds().MaxY();
    // The banner's lower edge is compared, since the whole of it has to start above the area that
    // shows it.
    EXPECT_GE(lowest(), top);
    Play("frames 60");
    EXPECT_LT(lowest(), top);
    // The safe area belongs to the current screen and not to this test, so it is put back. A
    // failed EXPECT above still gets here.
    Screen::Current().SetSafeArea(screen);
}

TEST_F(EngagementTest, ABannerLeavesTheTapsThatComeBeforeItToWhatItCovers) {
    OpenMapAt(50);
    ShowBanner();
    Play("frames 15");
    const SceneObject& banner = *FindByPath(kBanner).at(0);
    // ObstacleTo gives an empty string when a tap would reach the banner. After 15 frames
    // something still stands between; after 35 nothing does.
    EXPECT_NE(ObstacleTo(banner), "");
    Play("frames 20");
    EXPECT_EQ(ObstacleTo(banner), "");
}

TEST_F(EngagementTest, TheFirstCampaignStays) {
    OpenMapAt(12);
    const auto answer = [](const std::string& campaign, const std::string& isFirst) {
        AppsFlyer::AppsFlyerConversionData data;
        data.LoadKey("campaign", campaign);
        data.LoadKey("is_first_launch", isFirst);
        for (auto* listener : FindServices<AppsFlyer::IAppsFlyerConversionListener>())
            listener->OnConversionSuccess(data);
    };
    // A later launch sets nothing, the first launch sets "spring", and a second answer that also
    // claims to be the first doesn't replace it.
    answer("later", "false");
    EXPECT_EQ(Player().MarketingCampaign, "");
    answer("spring", "true");
    answer("summer", "true");
    EXPECT_EQ(Player().MarketingCampaign, "spring");
}

TEST_F(EngagementTest, TheRatingAlertAnswers) {
    OpenMapAt(12);
    // The first pair is spelled out because the braced ones after it have no type from which the
    // list's could be deduced.
    for (const auto& [button, answer] : {std::pair("1", Rating::RatePromptResult::Accept),
                                         {"2", Rating::RatePromptResult::Decline},
                                         {"3", Rating::RatePromptResult::Delay}}) {
        const auto asked = Service<Rating::IAppRaterPrompt>().Show(true, {});
        Play(std::string("wait alert/panel\nframes 30\ntap alert/buttons/") + button + "\ngone alert/panel");
        EXPECT_EQ(asked.Result(), answer);
    }
}

TEST_F(EngagementTest, NobodyIsAskedForARatingWithoutAnAlert) {
    struct NoAlerts : Object, Alert::IAlertViewFactory {
        std::unique_ptr<Alert::IAlertView> Create(const std::string&) override { return nullptr; }
    } noAlerts;
    GiveService<Alert::IAlertViewFactory>(noAlerts);
    OpenMapAt(12);
    // No frames are played between Show and Result, so without an alert the answer has to be there
    // at once. It is the same as that of the alert's third button.
    EXPECT_EQ(Service<Rating::IAppRaterPrompt>().Show(true, {}).Result(), Rating::RatePromptResult::Delay);
}

TEST_F(EngagementTest, AFullDiskKeepsNobodyInAWonLevelForTheRatingsSake) {
    Preferences::SetText("rate_history", R"({"rate_last_time": 1})");
    OpenMapAt(12);
    const auto preferences = Application::Current().persistentFolder / "preferences.json";
    std::filesystem::remove(preferences);
    // A directory with something in it takes the file's name, so the write fails whatever the
    // user's rights. The test passes if OnLevelCompleted returns instead of throwing.
    std::filesystem::create_directories(preferences / "in_the_way");
    {
        const Tests::ExpectedLog log("preferences.json");
        Service<IGameAppRaterHelper>().OnLevelCompleted(true);
    }
    std::filesystem::remove_all(preferences);
}

TEST_F(EngagementTest, ABannerThatIsTappedAsALevelEndsLeavesNoEndPopupOverTheMap) {
    OpenMapAt(50);
    Play("tap play");
    WaitForWheel();
    ShowBanner();
    auto& banner = *FindByPath(kBanner).at(0);

    ConfirmationPopupController::SpawnPopup([](auto&) {}); // over the board a tap would ask first
    Settle();
    Scene().Board().LevelWin();
    PlayUntil([] { return UI::Screens().UpdatingStack(); });
    // Pressed directly in the middle of a change of screens. A played tap would take frames in
    // which the change could finish, and the case would be missed.
    banner.Get<AchievementGameNotificationMessageController>()->OnPress();
    Settle();
    EXPECT_TRUE(FindScene());
}

TEST_F(EngagementTest, ABannerOnThePageToWhichItLeadsCostsNoLevelBelowIt) {
    OpenMapAt(50);
    Play("tap play");
    WaitForWheel();
    Scene().Board().IsRepeatingLevel = true; // and isn't kept
    OpenAchievementsScreen("test");
    Settle();
    PushPopup(AchievementsPopupTutorialController::kTemplate); // its first explanation
    Settle();
    ShowBanner();
    Play(std::string("frames 60\ntap ") + kBanner + "\nframes 30");
    // Over a level a tap on the banner otherwise asks whether to leave. Here the achievements page
    // is already open below its tutorial, so there is nothing to leave the level for.
    EXPECT_FALSE(IsShown("ConfirmationPopup"));
}

TEST_F(EngagementTest, WhoIsAskedToLeaveReadsWhatBecomesOfTheWords) {
    OpenMapAt(50);
    Play("tap play");
    WaitForWheel();
    for (const auto& [isRepeated, answer] :
         {std::pair(false, "tid_leaving_puzzle_desc"), {true, "tid_leaving_puzzle_lost_desc"}}) {
        Scene().Board().IsRepeatingLevel = isRepeated;
        BoardSceneController::AskToLeave({});
        // Escape closes the question without leaving, so the second round asks over the same
        // board, now with the repeated flag set.
        Play(std::string("wait ConfirmationPopup\nexpect \"") + Localized(answer) +
             "\"\nframes 30\nkey Escape\ngone ConfirmationPopup");
    }
}

TEST_F(EngagementTest, ABannerWaitsForAnotherPuzzleLanguage) {
    const auto firstWord = [] { return Service<LevelManager>().Levels.GetLevel(1)->Words().front().Word; };
    OpenMapAt(21);
    const std::string english = firstWord();
    ShowBanner();
    UI::OpenScreen("SettingsPopup");
    // The banner is tapped 20 frames into the loader popup, before the new language is in place.
    // The loader has to finish all the same.
    Play("wait puzzle_language\nframes 2\ntap puzzle_language\ntap language_es\ntap CampaignLanguagePopup/confirm\n"
         "wait LanguageLoaderPopup\nframes 20\ntap GUIGameNotification/safe_area/achievement\n"
         "gone LanguageLoaderPopup");
    EXPECT_NE(firstWord(), english);
}

TEST_F(EngagementTest, WhoLeavesALevelByOneBannerStillSeesTheNext) {
    constexpr const char* kNext = "GUIGameNotification/safe_area/happy_hour";
    OpenMapAt(50);
    Play("tap play");
    WaitForWheel();
    ShowBanner();
    Play(std::string("frames 30\ntap ") + kBanner + "\nwait ConfirmationPopup");
    struct Next : HappyHourNotificationMessage {
        Next() : HappyHourNotificationMessage(HappyHourSpot()) {}
        std::optional<bool> IsWaiting() const override { return {}; }
    };
    Service<IInGameNotificationManager>().AddMessage(std::make_shared<Next>());
    // The second banner is already up when the question of the first is confirmed, so leaving the
    // level mustn't take it away too.
    Play(std::string("wait ") + kNext + "\ntap ConfirmationPopup/confirm\ngone ConfirmationPopup\nframes 10");
    EXPECT_TRUE(IsShown(kNext));
}

TEST_F(EngagementTest, ABannerThatARestartMeetsMakesRoomForTheNext) {
    OpenMapAt(50);
    ShowBanner();
    Play("frames 60");
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() > 1; });
    WaitForMap();
    EXPECT_FALSE(IsShown(kBanner));
    // Nothing is checked after this: it is enough that a new banner can be added once the
    // interrupted one is gone.
    ShowBanner();
}

TEST_F(EngagementTest, ABannerThatWaitsForARestartIsOnlyForWhomItWasMeant) {
    OpenMapAt(50);
    for (const bool isSamePlayer : {true, false}) {
        // The first is shown and the second has to wait behind it. After the restart it may appear
        // for the same player, but not once the stored user is cleared.
        ShowBanner();
        ShowBanner();
        Play("frames 60");
        if (!isSamePlayer)
            Service<Login::IUserService>().ClearStoredUser();
        // Loads aren't reset between rounds, so each restart is awaited relative to the count
        // before it.
        const int loads = Loads();
        Service<AppEvents::IRestarter>().RestartGame();
        PlayUntil([&] { return Loads() > loads; });
        WaitForMap();
        Service<IInGameNotificationManager>().CheckShowMessage();
        Play("frames 60");
        EXPECT_EQ(IsShown(kBanner), isSamePlayer);
        // Gives the first round's banner time to leave, or the second round could find it still
        // shown.
        PlayFor(6);
    }
}

} // namespace
} // namespace Lexmoor
