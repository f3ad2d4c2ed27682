/*
 * Plays the settings popup through scripted taps and checks what the player sees, what the
 * services hold and what outlives a relaunch. A test first lays out its world with globals, a
 * player or replaced services, then loads the game or opens the popup, because the configuration
 * has to be there when the game reads it. Scripts then tap, wait for and look up controls by path,
 * while plain expectations read audio, frame rate, language and resources. The language tests
 * share one helper that goes through the language popup and its loader, and they go on to wait for
 * the map or the wheel where they need it.
 */
#include "game/board/level/BaseBoardController.h"
#include "game/contracts/engagement/INotificationServices.h"
#include "game/contracts/store/Store.h"
#include "game/model/levels/LevelModel.h"
#include "tests/game/map/MenusTest.h"

#include "framework/locale/ILocalizationManager.h"
#include "framework/login/services/legal/UserAgreementViews.h"
#include "framework/startup/errors/ICustomerSupportService.h"

#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"
#include "platform/Haptics.h"
#include "platform/SystemInfo.h"

namespace Lexmoor {
namespace {

// One object takes the place of four services, so a test can count what the buttons ask for and
// decide itself when a purchase restore is answered. The remaining methods give fixed answers.
struct Features : Object,
                  INotificationServices,
                  ISubscriptions,
                  IPurchaseRestorer,
                  GameLoading::ICustomerSupportService {
    Notifications::AuthorizationStatusType AuthorizationStatus() const override { return Authorization; }
    Task<> RequestPermissions() override {
        ++Requests;
        return {};
    }
    bool IsEnabled() const override { return true; }
    bool IsSubscriptionActive() const override { return false; }
    bool NoAds() const override { return false; }
    double VanityDiscount() const override { return 0; }
    void OnANewDay() override {}
    // The callback is kept and not called, so the popup goes on waiting until the test invokes
    // Restored: with nullptr for success, with an error for failure.
    void RestorePurchases(Callback<const ErrorPtr&> onDone) override { Restored = onDone; }
    void ShowFAQ() override { ++Questions; }

    Notifications::AuthorizationStatusType Authorization = Notifications::AuthorizationStatusType::Denied;
    int Requests = 0, Questions = 0;
    Callback<const ErrorPtr&> Restored;
};

class SettingsTest : public MenusTest {
protected:
    // The body of this destructor runs before the members are destroyed, so a game that was given
    // `features` as a service has ended while the object still exists.
    ~SettingsTest() override { End(); }

    // The default level 12 returns in expectations further down: as player_level in the battery
    // analytics and as the English level on the map's play button.
    void OpenSettings(int level = 12) {
        OpenMapAt(level);
        Play("tap settings\nwait SettingsPopup\nframes 20");
    }
    // Needs the settings popup on screen. It returns once the loader has gone, without waiting for
    // the screen behind it, so callers that go on playing call WaitForMap or WaitForWheel
    // themselves.
    void ChoosePuzzleLanguage(const std::string& id) {
        Play("wait puzzle_language\nframes 2\ntap puzzle_language\ntap language_" + id +
             "\ntap CampaignLanguagePopup/confirm\nwait LanguageLoaderPopup");
        // Taken when the loader is already showing, so the 0.9 below measures the loader's own
        // stay and not the taps before it. During that time the back button must not close the
        // screen.
        const double since = Clock::Current().Time();
        EXPECT_FALSE(Service<BackButtonManager>().CanCloseScreen());
        Play("wait LanguageLoaderPopup\ngone LanguageLoaderPopup");
        EXPECT_GE(Clock::Current().Time() - since, 0.9);
    }
    static int FrameRate() { return Application::Current().targetFrameRate; }

    Features features;
};

TEST_F(SettingsTest, SwitchesWorkAtOnceAndSurviveARestart) {
    OpenSettings();
    // Opening the popup must not report anything by itself; settings events belong to changes made
    // by the player.
    EXPECT_TRUE(analytics.NamesStartingWith("settings.").empty());
    EXPECT_EQ(TextOf("SettingsPopup/user_id"), Localized("settings.user_id", Service<IPlayerData>().Id()));
    // Each switch is tapped once from its initial state. Battery saving starts off, so its tap
    // turns it on and brings the frame rate down to 30, while the others go off.
    Play("tap music\ntap sounds\ntap switches/effects\ntap first_letters\ntap battery\nframes 2");
    EXPECT_TRUE(Audio::ArePlaylistsMuted());
    EXPECT_EQ(FrameRate(), 30);
    EXPECT_EQ(analytics.Last("settings.battery").dump(),
              R"({"battery_saving_data":{"enabled_by_user":true,"target_framerate":30,"player_level":12}})");
    Play("tap SettingsPopup/close\ngone SettingsPopup");
    WaitForMap();

    Relaunch();
    EXPECT_TRUE(Audio::ArePlaylistsMuted());
    EXPECT_EQ(FrameRate(), 30);
    // The waits come before the taps: they prove that the popup draws the stored states after the
    // relaunch. Only then are music, sounds and battery tapped back, which returns the frame rate
    // to 60.
    Play("tap settings\nwait music/off\nwait sounds/off\nwait effects/off\nwait first_letters/off\n"
         "wait battery/on\ntap music\ntap sounds\ntap battery\nwait battery/off");
    EXPECT_FALSE(Audio::ArePlaylistsMuted());
    EXPECT_EQ(FrameRate(), 60);
}

/// No desktop vibrates, so the popup leaves it out.
TEST_F(SettingsTest, VibrationCanBeSwitchedOff) {
    OpenMapAt(12);
    // A small screen is built around the same switch template and its controller, so the setting
    // can be tapped although the settings popup does not offer it here.
    UI::Screens().PushAndShow(std::make_shared<Template>("made", R"(object made {
        UIScreen
        use vibration "settings/switch" {
            VibrationButtonController { visualOn: vibration.on, visualOff: vibration.off }
        }
    })"));
    Play("wait made/vibration\nframes 20\ntap made/vibration\nframes 2\nkey Escape\ngone made");
    // Counts the patterns that are played. The subscription is held in a variable, so it listens
    // until the end of the test.
    int felt = 0;
    const auto listening = Haptics::Played().Subscribe([&](HapticPattern) { ++felt; });
    Map().Play();
    WaitForWheel();
    SwipeOnly(Scene().Board().OpenWords().front()->Word);
    EXPECT_EQ(felt, 0);
    // Set directly on the player this time. The second swipe must be felt, which also shows that
    // the zero above came from the setting and not from a listener that hears nothing.
    Player().Settings.VibrationEnabled = true;
    PlayFor(1);
    SwipeOnly(Scene().Board().OpenWords().front()->Word);
    EXPECT_GT(felt, 0);
}

// Three rounds: level 1 without a decision gets 30 frames, level 1 with a decision keeps 60, and
// level 5 without one keeps 60 too. The default therefore needs both a new player and no choice of
// their own.
TEST_F(SettingsTest, TheConfigurationSavesBatteryOnlyForAnUndecidedNewPlayer) {
    GiveGlobals(R"({"save_battery_enabled_by_default": true})");
    for (const auto& [level, hasDecided, rate] : {std::tuple{1, "false", 30}, {1, "true", 60}, {5, "false", 60}}) {
        // Each round needs a fresh player. The game is ended first, so that it cannot write the
        // file again after its removal.
        End();
        std::filesystem::remove(Folder() + "/local_user.json");
        GivePlayerAtLevel(level);
        GivePlayer(std::string(R"({"save_battery_data": {"user_overwritten": )") + hasDecided + "}}");
        Load();
        EXPECT_EQ(FrameRate(), rate) << level << hasDecided;
    }
}

TEST_F(SettingsTest, ANewPlayersPuzzlesAreInTheLanguageOfTheMenus) {
    // A reference, so that assigning to it changes the device language the game reads. The copy in
    // `before` puts it back at the end, since SystemInfo outlives this test.
    std::string& spoken = SystemInfo::Current().language;
    const std::string before = spoken;
    // Catalan, Basque and Galician devices get Spanish for both menus and puzzles; German is
    // itself on offer and stays German.
    for (const auto& [device, chosen] : {std::pair{"ca", "es"}, {"eu", "es"}, {"gl", "es"}, {"de", "de"}}) {
        spoken = device;
        Load();
        EXPECT_EQ(Service<Locale::ILocalizationManager>().ActiveLanguage(), chosen) << device;
        EXPECT_EQ(Player().CampaignLanguage(), chosen) << device;
        End();
        // Without this the next round would load the stored player, whose language has already
        // been chosen, and the device language would not matter.
        std::filesystem::remove(Folder() + "/local_user.json");
    }
    spoken = before;
}

// The globals must be given before the popup opens. The restore button is expected to be hidden as
// well, although none of these globals names it.
TEST_F(SettingsTest, WhatLeadsNowhereIsHiddenOrLocked) {
    GiveGlobals(R"({"hint_first_letters_active": false, "cmp_enabled": false, "r5_privacy_policy_url": "",
                    "r5_term_of_service_url": "", "r5_dont_sell_my_info_url": "", "brindle_ad_partners_url": ""})");
    OpenSettings();
    for (const char* name :
         {"first_letters", "ad_consent", "restore", "privacy", "terms", "do_not_sell", "ad_partners"})
        Play(std::string("hidden SettingsPopup/") + name);
}

TEST_F(SettingsTest, TheTermsLinkToNoPagesWhileThereAreNone) {
    // Static because the game is ended in the fixture's destructor, after the locals of this body
    // are gone; the service has to live longer than the game.
    static Login::UserAgreement::UserAgreementUrls nowhere;
    GiveService<Login::UserAgreement::UserAgreementUrls>(nowhere);
    // A stored consent version of 0 makes the terms popup appear at the start, where the links to
    // the pages must be hidden.
    GivePlayer(R"({"gdpr_version": 0})");
    Load();
    Play("wait accept_terms\nhidden UserAgreementPopup/pages");
}

// Each round taps a control inside the settings popup right after the last page has closed, so a
// page that took the settings away with it would stop the next round. Help is opened a second time
// to try the page's own close button in place of Escape.
TEST_F(SettingsTest, PagesOpenOverTheSettingsAndLeaveThemOpen) {
    OpenSettings();
    for (const char* way : {"links/privacy", "links/terms", "links/do_not_sell", "links/ad_partners", "help"})
        Play(std::string("tap ") + way + "\nwait page\nkey Escape\ngone page\nframes 5");
    Play("tap help\nwait page\ntap page/close\ngone page");
    Play("tap rate\nwait alert\nframes 5\nexpect \"" + Localized("pages.store.title") +
         "\"\ntap alert/buttons/1\ngone alert");
    // Of the two consents just one is tapped before saving, so one must turn true while the other
    // stays false.
    Play("tap ad_consent\nwait consent_settings\ntap usage\ntap save\ngone consent_settings");
    EXPECT_TRUE(LocalConsent::Current().usageLog);
    EXPECT_FALSE(LocalConsent::Current().crashFiles);
    EXPECT_TRUE(IsShown("SettingsPopup"));
}

TEST_F(SettingsTest, ButtonsReachTheirFeatures) {
    // The same object is registered under four interfaces, before the settings open, so the
    // popup's buttons find it there and its counters can be read from here.
    GiveService<INotificationServices, ISubscriptions, IPurchaseRestorer, GameLoading::ICustomerSupportService>(
        features);
    GiveGlobals(R"({"r5_privacy_policy_url": "https://example.org/privacy", "notification_popup_enabled": true})");
    OpenSettings();
    EXPECT_EQ(features.Requests, 0);
    Play("tap notifications\ntap notifications\nframes 2");
    // Two taps were made while the system denied notifications and two follow while it allows
    // them. Over all four the permission is requested exactly once.
    features.Authorization = Notifications::AuthorizationStatusType::Authorized;
    Play("tap notifications\ntap notifications\ntap help\nframes 2");
    EXPECT_EQ(features.Requests, 1);
    EXPECT_EQ(features.Questions, 1);
    std::string console;
    // Keeps just the lines that begin with "Opening ", so that other console output cannot
    // overwrite the address being checked.
    const Subscription listening = Console::Listen([&](std::string_view text, auto, auto) {
        if (text.starts_with("Opening "))
            console = text;
    });
    Play("tap links/privacy\nframes 2");
    EXPECT_EQ(console, "Opening https://example.org/privacy");

    // The request is answered while the blocker is still up, which is the ordinary case: nullptr
    // means no error, and the success popup follows.
    Play("tap restore\nwait LoadingBlocker");
    features.Restored(nullptr);
    Play("expect \"" + Localized("restore_purchases_success_title") + "\"\ntap one/confirm\ngone ConfirmationPopup");

    // The answer comes after the blocker has given up.
    Play("tap restore\nwait LoadingBlocker\ngone LoadingBlocker");
    // Declared before the callback runs, because the failure is logged during that call. Even this
    // late the player must still be told about the error.
    const Tests::ExpectedLog failed("Couldn't restore the purchases");
    features.Restored(std::make_shared<ErrorHandling::Error>("closed"));
    Play("expect \"" + Localized("shop_error_title") +
         "\"\nhidden ConfirmationPopup/close\ntap one/confirm\ngone ConfirmationPopup");
}

// Cancelling closes the question, while confirming without a server ends in an error message. The
// count of one load shows that the game was not restarted as it would be for a new account.
TEST_F(SettingsTest, OfflineTheAccountStays) {
    OpenSettings();
    Play("tap delete_account\ntap cancel\ngone ConfirmationPopup");
    Play("tap delete_account\ntap one/confirm\nexpect \"" + Localized("delete_account.error_title") + "\"");
    EXPECT_EQ(Loads(), 1);
}

TEST_F(SettingsTest, TheMenuLanguageChangesWhenItIsConfirmed) {
    OpenSettings();
    // Localized is evaluated before Play begins, so it gives the English title. Finding that title
    // after the popup was closed proves that picking a language without confirming changes
    // nothing.
    Play("tap game_language\ntap language_de\ntap UiLanguagePopup/close\ngone UiLanguagePopup\nexpect \"" +
         Localized("settings.title") + "\"");
    // The mark leaves English as soon as German is tapped, but the language itself changes with
    // the confirmation.
    Play("tap game_language\nwait language_en/mark\ntap language_de\nhidden language_en/mark\n"
         "tap UiLanguagePopup/confirm\ngone UiLanguagePopup");
    EXPECT_EQ(Service<Locale::ILocalizationManager>().ActiveLanguage(), "de");
    // These texts are looked up after the change and are therefore German. The puzzle language is
    // still English, now written with its German name.
    Play("expect \"" + Localized("settings.title") + "\"\nexpect game_language \"" + Localized("language_name.de") +
         "\"\n"
         "expect puzzle_language \"" +
         Localized("language_name.en") + "\"");
    Service<Locale::ILocalizationManager>().SelectLanguage("en").Forget(); // it has come after its popup was closed
    // The settings are still open, so their label has to follow a language change that arrives
    // from elsewhere.
    Play("frames 5\nexpect game_language \"" + Localized("language_name.en") + "\"");
    Relaunch();
    EXPECT_EQ(Service<Locale::ILocalizationManager>().ActiveLanguage(), "en");
}

TEST_F(SettingsTest, EachPuzzleLanguageHasItsOwnProgress) {
    OpenSettings();
    // Confirming the language that is already in use closes the popup and leads back to the
    // settings, with no loader.
    Play("tap puzzle_language\ntap CampaignLanguagePopup/confirm\ngone CampaignLanguagePopup\nwait SettingsPopup");
    ChoosePuzzleLanguage("es");
    WaitForMap();
    // A real change has to close the settings as well, leaving the map alone on the stack.
    EXPECT_EQ(UI::Screens().StackSize(), 1);
    Play("expect SagaMapPage/play \"" + Localized("campaign_language_level", 1) + "\"\ntap SagaMapPage/play");
    WaitForWheel();
    SwipeOnly(Scene().Board().OpenWords().front()->Word);
    Play("frames 60");
    // An assertion, because the later check that the saved level is gone would prove nothing if
    // none had been saved.
    ASSERT_TRUE(Player().SavedLevel);

    // From inside the level, which is given up.
    UI::OpenScreen("SettingsPopup");
    Play("expect puzzle_language \"" + Localized("language_name.es") + "\"\ntap puzzle_language\nexpect rows/1 \"" +
         Localized("language_name.es") +
         "\"\nframes 20\nkey Escape\n"
         "gone CampaignLanguagePopup");
    ChoosePuzzleLanguage("en");
    WaitForMap();
    EXPECT_FALSE(Player().SavedLevel);
    // English returns to level 12, where OpenSettings put the player, although level 1 was begun
    // in Spanish in between.
    Play("expect SagaMapPage/play \"" + Localized("campaign_language_level", 12) + "\"\ntap SagaMapPage/play");
    WaitForWheel();
    EXPECT_EQ(Scene().CurrentLevel(), 12);
}

TEST_F(SettingsTest, AWonLevelWhoseEndWasNotSeenIsPaidBeforeItsLanguageIsLeft) {
    OpenMapAt(20);
    // Amounts are noted before the level starts, so that the gains below are those of this one
    // win.
    const std::int64_t gold = Owned("gold"), stars = Owned("star_points"), points = Owned("travel_points");
    Map().PlayNextLevel();
    WaitForWheel();
    while (Scene().Board().RemainingWords() > 0) {
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        PlayFor(0.5);
    }
    // The game is reopened right after the last word, before the player has seen the end of the
    // level. The win then has to be paid when the language is left: the gold of the level 20 box
    // and 3 stars, each exactly once.
    Reopen();
    PlayFor(1);
    UI::OpenScreen("SettingsPopup");
    ChoosePuzzleLanguage("es");
    EXPECT_EQ(Owned("gold"), gold + GoldInBox(20));
    EXPECT_EQ(Owned("star_points"), stars + 3);
    EXPECT_GT(Owned("travel_points"), points);
}

// At level 3 the game loads straight into the wheel. German starts at level 1, and going back to
// English finds level 3 again, so the order of the two rounds matters.
TEST_F(SettingsTest, InFastPlayAnotherPuzzleLanguageLeadsIntoItsFirstLevel) {
    GivePlayerAtLevel(3);
    Load();
    Play("wait wheel\nframes 120");
    for (const auto& [language, level] : {std::pair("de", 1), std::pair("en", 3)}) {
        UI::OpenScreen("SettingsPopup");
        ChoosePuzzleLanguage(language);
        WaitForWheel();
        EXPECT_EQ(Scene().CurrentLevel(), level);
        PlayFor(2);
    }
}

} // namespace
} // namespace Lexmoor
