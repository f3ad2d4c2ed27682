// Adverts where a player meets them.

#include "game/adverts/audio/AudioAdsManager.h"
#include "game/adverts/demo/DemoAdverts.h"
#include "game/adverts/demo/DemoViews.h"
#include "game/adverts/gateway/GameVideoAdsManagerEmpty.h"
#include "game/adverts/gateway/VideoAdsPlacements.h"
#include "game/adverts/popups/BoardAdButtons.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/adverts/IShopAdsPopup.h"
#include "game/model/offers/OfferRecords.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/ui/buttons/RewardedAdButtonController.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"
#include "tests/game/store/StoreTest.h"

#include "framework/ads/AdCalls.h"
#include "framework/ads/legacy/AdTypes.h"
#include "framework/ads/mock/MockAdServices.h"
#include "framework/ads/networks/audiomob/AudioMob.h"
#include "framework/ads/networks/ironsource/IronSourceInstaller.h"
#include "framework/ads/networks/tapresearch/TapResearch.h"
#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/admin/DebugDevicePrefs.h"
#include "framework/ui/screens/IUIScreenManager.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioDevice.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

/// A session that outlives the game.
struct Online {
    // Tests change its Mode while the game runs. GiveService binds its address, so the running
    // game sees the change at once and the object has to stay where it is.
    Tests::FakeSession Session;
};

// Online stands first among the bases on purpose: bases are destroyed in reverse order, so the
// session goes after MapTest and everything that may still ask it.
class AdvertsInPlayTest : protected Online, public MapTest {
protected:
    // Ends the game while the members of all the bases still exist. The call in GameTest's
    // destructor then finds no loop and returns.
    ~AdvertsInPlayTest() override { End(); }

    // The session has to be given before the game starts, because Load copies the list of fakes
    // into its installer and a later one would be missed. The loop then plays a second at a time
    // and presses Escape until the map's menu is the top screen, so a test can tap the map without
    // hitting a popup.
    void OpenMapOnline(int level) {
        GiveService<Connectivity::ISessionWatcher>(Session);
        OpenMapAt(level);
        // Whatever else comes up online.
        for (Play("frames 60"); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); Play("frames 60"))
            Play("key Escape");
    }
    // Goes the player's way, through the play button of the map. The 120 frames are two seconds of
    // game time after the wheel has appeared, so that taps don't fall into the opening of the
    // level.
    void PlayLevel(int level) {
        OpenMapOnline(level);
        Play("tap SagaMapPage/play\nwait wheel\nframes 120");
    }
    // Returns a copy, so a sum that a test keeps doesn't move when the player is paid later.
    static std::int64_t Coins() { return Player().Resources().Get(ResourceType::GOLD); }
};

// The exact sum is what proves a single payment: a second one would give 50 more coins instead of
// 25. The last 60 frames leave time for a late payment to show up.
TEST_F(AdvertsInPlayTest, AVideoBesideTheWheelPaysOnce) {
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Play("tap VideoButton\nwait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\nframes 60");
    EXPECT_EQ(Coins(), coins + 25);
}

// The second tap of a double click lands where the home button lies under the video. It must be
// swallowed, while the same tap a second later has to work, which shows that the place was right.
TEST_F(AdvertsInPlayTest, ADoubleClickThatClosesAVideoPressesNothingBelow) {
    PlayLevel(30);
    // Taken before the video covers the button, and as a point rather than a name, so that the tap
    // goes to whatever lies on top at that moment.
    const std::string tapHome = TapStep(CentreOf(*FindByPath("top_bar_view/home").at(0)));
    // Shown directly, past the rewarded adverts of the game, with an answer that is ignored: only
    // the closing matters here.
    DemoAdverts().ShowVideo(IAdDisplay::VideoKind::Rewarded, [](bool) {});
    Play("tap DemoVideo/close\n" + tapHome + "frames 60");
    EXPECT_FALSE(IsShown("MoreButtonPopup"));
    Play(tapHome + "wait MoreButtonPopup");
}

/// A synchronization error, for one, may come up at any time.
TEST_F(AdvertsInPlayTest, ALevelUnderAMessageStaysCoveredWhenAVideoEnds) {
    // The notice comes up while the video still runs, so two things cover the level. The end of
    // the video takes one away and mustn't raise Uncovered; the Escape that closes the notice
    // must.
    PlayLevel(30);
    Play("tap VideoButton\nwait DemoVideo/close");
    ConfirmationPopupController::SpawnNotice("shop_error_title", "shop_error_message");
    Play("frames 20");
    bool isUncovered = false;
    // The flag is declared before the subscription and so outlives it, since locals are destroyed
    // in reverse order.
    const Subscription uncovered = Scene().UiScreen().Uncovered.Subscribe([&](UI::UIScreen&) { isUncovered = true; });
    Play("tap DemoVideo/close\ngone DemoVideo\nframes 60");
    EXPECT_FALSE(isUncovered);
    Play("key Escape\nframes 60");
    EXPECT_TRUE(isUncovered);
}

// The first video is closed before its reward can be collected. The second tap on the same entry
// has to open another one and get as far as the collect button.
TEST_F(AdvertsInPlayTest, WhoSkippedAnAchievementsVideoMayStillWatchIt) {
    PlayLevel(30);
    OpenAchievementsScreen("test");
    Play("wait guide\nframes 60\ntap guide\ntap DemoVideo/close\ngone DemoVideo\nframes 60\n"
         "tap guide\nwait DemoVideo/collect");
}

// Escape and the tap follow each other with no frames step between them, so the tap meets the
// popup while it is closing.
TEST_F(AdvertsInPlayTest, APopupThatClosesStartsNoVideo) {
    PlayLevel(30);
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
    Play("wait ShopAdsPopup/video/go\nframes 60");
    // Has to be read while the popup is open; once it is gone there is no such object and `at(0)`
    // would fail.
    const Vector2 go = CentreOf(*FindByPath("ShopAdsPopup/video/go").at(0));
    Play("key Escape\ntap " + std::to_string(go.x) + " " + std::to_string(go.y) + "\nframes 60");
    EXPECT_FALSE(IsShown("DemoVideo"));
}

// The restart comes while the video is open, so nothing reports its end in the usual way. A state
// other than IDLE afterwards would mean that the old video still counts as running.
TEST_F(AdvertsInPlayTest, ARestartForgetsTheVideoThatItMet) {
    PlayLevel(30);
    Play("tap VideoButton\nwait DemoVideo/close");
    Service<AppEvents::IRestarter>().RestartGame();
    Play("wait SagaMapPage/play");
    EXPECT_EQ(Service<IRewardedAdsManager>().RewardedAdsState(), IRewardedAdsManager::RewardState::IDLE);
}

// The board and the store share one daily limit, here 1. The video is therefore watched in the
// store's popup, and the button on the board has to go without having been tapped.
TEST_F(AdvertsInPlayTest, TheBoardsVideoButtonGoesWithTheDaysLastVideo) {
    GiveConfig(R"({"ads_v2": {"default": {"rewarded_videos_board_and_store_max_per_day": 1}}})");
    PlayLevel(30);
    ASSERT_TRUE(IsShown("VideoButton"));
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
    Play("wait ShopAdsPopup\nframes 60\ntap ShopAdsPopup/video/go\nwait DemoVideo/collect\ntap DemoVideo/collect\n"
         "gone DemoVideo");
    // Closes whatever lies over the level, a second at a time, until the top screen is the one
    // that carries the board's controller.
    for (PlayFor(1); !UI::Screens().TopScreen()->Get<BoardSceneController>(); PlayFor(1))
        Play("key Escape");
    EXPECT_FALSE(IsShown("VideoButton"));
}

// The player has already watched the one video that 2 March allows. Midnight is the first moment
// of the next day, and the button has to come back within the running level, without a restart.
TEST_F(AdvertsInPlayTest, TheBoardsVideoButtonComesWithTheNextDay) {
    GiveConfig(R"({"ads_v2": {"default": {"rewarded_videos_board_and_store_max_per_day": 1}}})");
    GivePlayer(R"({"video_ads_data": {"last_date_id": "20270302", "played_videos": 1}})");
    // Set before the game starts, so that its day matches `last_date_id` and the played video
    // counts as today's.
    SetDate("2027-03-02T12:00");
    PlayLevel(30);
    EXPECT_FALSE(IsShown("VideoButton"));
    SetDate("2027-03-03T00:00");
    PlayUntil([] { return IsShown("VideoButton"); });
}

// The audio button is switched on by the configuration and appears while the session is online. It
// must still be there to be tapped once the session is offline, and answer with the connection
// message.
TEST_F(AdvertsInPlayTest, ATapOnTheAudioButtonSaysThatOneIsOffline) {
    GiveConfig(R"({"ads_v2": {"default": {"audio_freebies_button_on_board": true}}})");
    PlayLevel(80);
    ASSERT_TRUE(IsShown("AudioButton"));
    Session.Mode = Connectivity::SessionMode::Offline;
    // Raised by hand so that whatever listens for a change of level runs once with the session
    // offline, before the tap.
    Service<PlayerModel>().OnLevelChanged();
    Play("tap AudioButton\nframes 20");
    EXPECT_EQ(TextOf("feedback"), Localized("connection_error_title"));
}

// The reward is earned in between: the restart has been asked for, but the coins can be counted
// only when the map is back. They must be neither lost nor paid twice.
TEST_F(AdvertsInPlayTest, AnAudioAdvertThatEndsDuringARestartPaysAfterIt) {
    PlayLevel(30);
    const std::int64_t coins = Coins();
    ASSERT_TRUE(Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton));
    Play("wait DemoAudio");
    Service<AppEvents::IRestarter>().RestartGame();
    // No frame is played between the restart and this line, so the advert's view is still there to
    // be ended as finished.
    FindByPath("DemoAudio").at(0)->Get<DemoAudioController>()->End(IAdDisplay::AudioEnd::Finished);
    Play("wait SagaMapPage/play");
    EXPECT_EQ(Coins(), coins + 15);
}

// The template is built from text here, since all that is needed is one object with the
// controller. Pausing and resuming show in IsPlaying at once, without a frame; after a stop the
// view needs some frames to go.
TEST_F(AdvertsInPlayTest, ButtonsOfATemplateSteerAnAudioAdvert) {
    PlayLevel(30);
    auto& controls =
        *Template("test", "object controls {\nAudioAdTypeController\n}").Instantiate().Get<AudioAdTypeController>();
    const auto& audio = Service<AudioAdsManager>();
    ASSERT_TRUE(Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton));
    Play("wait DemoAudio");
    controls.Pause();
    EXPECT_FALSE(audio.IsPlaying());
    controls.Resume();
    EXPECT_TRUE(audio.IsPlaying());
    controls.Stop();
    Play("gone DemoAudio");
}

// Follows the loudspeaker through two adverts that overlap. The game is silent while an audio
// advert plays or a video is open, and heard when neither is the case. An audio advert that the
// player has paused counts as not playing.
TEST_F(AdvertsInPlayTest, TheGameIsHeardWhileThePlayerPausesAnAudioAdvert) {
    // SDL reads this when the device is opened, so it has to be set before the next line. The
    // dummy driver lets the test run on machines without sound.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const AudioDevice loudspeaker;
    PlayLevel(30);
    const auto& audio = Service<AudioAdsManager>();
    ASSERT_TRUE(Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton));
    Play("wait DemoAudio\nframes 5");
    EXPECT_TRUE(loudspeaker.IsPaused());
    // The video ends over an audio advert that still plays, so its end mustn't bring the game's
    // sound back.
    Play("tap VideoButton\nwait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\nframes 5");
    EXPECT_TRUE(loudspeaker.IsPaused() && audio.IsPlaying());

    Play("tap DemoAudio/pause\nframes 5");
    // Both have to be false: the advert is paused and the game is heard again.
    EXPECT_FALSE(loudspeaker.IsPaused() || audio.IsPlaying());
    // The button may be away for a while after a video, so the next tap has to wait for it.
    PlayUntil([] { return IsShown("VideoButton"); });
    Play("tap VideoButton\nwait DemoVideo/collect\nframes 5");
    EXPECT_TRUE(loudspeaker.IsPaused());
    Play("tap DemoVideo/collect\ngone DemoVideo\nframes 5");
    // The end of the second video gives the game its sound back but doesn't resume the advert,
    // which the player had paused themselves.
    EXPECT_FALSE(loudspeaker.IsPaused() || audio.IsPlaying());

    // The same button resumes the advert, and the game falls silent again until the advert is
    // over.
    Play("tap DemoAudio/pause\nframes 5");
    EXPECT_TRUE(loudspeaker.IsPaused());
    Play("gone DemoAudio\nframes 5");
    EXPECT_FALSE(loudspeaker.IsPaused());
}

// Starts from the map rather than with PlayLevel, because the advert must already play when the
// level begins. The level's playlist has to be chosen all the same, or the map's would come back
// after the advert.
TEST_F(AdvertsInPlayTest, TheMusicOfALevelThatBeginsDuringAnAudioAdvertFollowsIt) {
    OpenMapOnline(30);
    ASSERT_TRUE(Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton));
    Play("wait DemoAudio\ntap SagaMapPage/play");
    WaitForWheel();
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Level");
}

// Raises the state changes by hand, the old state first and the new one second. Only a change from
// AboutToShow to Idle means that an expected advert has failed and the level must start its own
// music.
TEST_F(AdvertsInPlayTest, AnInterstitialThatFailsAtALevelsStartLeavesItItsMusic) {
    PlayLevel(30);
    auto& adverts = Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate;
    Audio::StartPlaylist("Music_Menu"); // what the map has left, while the advert was to come
    adverts(AdTypeState::Initializing, AdTypeState::Idle);
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu") << "a network that is ready late ends no song";
    adverts(AdTypeState::AboutToShow, AdTypeState::Idle);
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Level");
}

// World coordinates grow upwards, so the wheel is clear of the banner when its lower edge lies at
// or above the upper edge of the strip. The banner must also be there after a stay in the
// background, and go once home is tapped.
TEST_F(AdvertsInPlayTest, ABannerLeavesTheWheelItsRoom) {
    PlayLevel(80);
    Play("wait DemoBanner/safe_area/strip");
    const float top = FindByPath("DemoBanner/safe_area/strip").at(0)->GetTransform().WorldBounds().MaxY();
    EXPECT_GE(FindByPath("wheel").at(0)->GetTransform().WorldBounds().y, top);
    Play("background 100\nframes 20\nwait DemoBanner/safe_area/strip");
    Play("tap top_bar_view/home\nframes 60");
    EXPECT_TRUE(FindByPath("DemoBanner").empty());
}

// The same rule as for the wheel, on a board with its own keyboard and its own switch for banners.
// The tutorial is marked as shown, or it would stand between the tap and the keyboard.
TEST_F(AdvertsInPlayTest, ABannerLeavesTheKeyboardItsRoom) {
    SetDate("2027-03-02T10:00");
    SwitchOn("feature_wordrow");
    GivePlayer(R"({"wordrow": {"tutorial_shown": true}})");
    GiveGlobals(R"({"banner_enabled_wordrow": true})", "banners");
    PlayLevel(80);
    Play("tap WordRowWidget\nwait WordRowBoard/keyboard\nframes 120\nwait DemoBanner/safe_area/strip");
    const float top = FindByPath("DemoBanner/safe_area/strip").at(0)->GetTransform().WorldBounds().MaxY();
    EXPECT_GE(FindByPath("keyboard/send").at(0)->GetTransform().WorldBounds().y, top);
}

TEST_F(AdvertsInPlayTest, NoBannerComesIntoALesson) {
    // A list isn't merged but replaced as a whole, so this one repeats the fixture's without
    // FIREFLY_BOOSTER. Together with the two boosters in stock, that leaves one lesson to run in
    // the level.
    GivePlayer(R"({"resources": {"firefly_power_up": 2}, "triggered_tutorials_completed": ["BONUS_WORD",
        "FIRST_DAILY_PUZZLE", "BOMB", "SOCIAL_HELP", "HINT_BOOSTER", "LIGHTNING_BOOSTER", "SQUIRREL", "COINS_WORD",
        "SELECT_HINT_BOOSTER", "BOMB_DISSOLVE_FAILED", "FIRST_HAND_TUTORIAL", "DEFINITION_BOOSTER"]})");
    PlayLevel(80);
    // A guard: without a running lesson the missing banner would prove nothing. It is asked again
    // after the stay in the background, which could have ended the lesson.
    ASSERT_TRUE(Scene().IsTutorialRunning());
    Play("background 100\nframes 60");
    ASSERT_TRUE(Scene().IsTutorialRunning());
    EXPECT_FALSE(IsShown("DemoBanner"));
}

// The lesson is set up as in the test before. The interstitial isn't shown; its end is announced
// by hand, as a change from Showing to Idle, and has to raise the session's count by one.
TEST_F(AdvertsInPlayTest, OneThatEndsInALessonCountsToo) {
    GivePlayer(R"({"resources": {"firefly_power_up": 2}, "triggered_tutorials_completed": ["BONUS_WORD",
        "FIRST_DAILY_PUZZLE", "BOMB", "SOCIAL_HELP", "HINT_BOOSTER", "LIGHTNING_BOOSTER", "SQUIRREL", "COINS_WORD",
        "SELECT_HINT_BOOSTER", "BOMB_DISSOLVE_FAILED", "FIRST_HAND_TUTORIAL", "DEFINITION_BOOSTER"]})");
    PlayLevel(80);
    ASSERT_TRUE(Scene().IsTutorialRunning());
    // A reference, so it shows the count as it is at each look, while `before` keeps the old
    // number.
    const int& counted = Service<OfferPopupSpotPlayerData>().SessionInterstitials;
    const int before = counted;
    Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate(AdTypeState::Showing, AdTypeState::Idle);
    EXPECT_EQ(counted, before + 1);
}

// The protection covers interstitials and banners, but the video that the player chooses to watch
// must still be offered and pay its 25 coins.
TEST_F(AdvertsInPlayTest, WhoPaidForNoAdvertsKeepsTheVideosThatPay) {
    GivePlayer(R"({"resources": {"no_ads": 1}})");
    PlayLevel(80);
    EXPECT_EQ(Service<IInterstitialAdsManager>()
                  .CanVideoBePlayed(AdsSource::PushLevelEnd, InterstitialAdSpot::EndLevelAfter, true)
                  .Error,
              "Ads protection or disabled");
    EXPECT_TRUE(FindByPath("DemoBanner").empty());
    const std::int64_t coins = Coins();
    Play("tap VideoButton\nwait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\nframes 60");
    EXPECT_EQ(Coins(), coins + 25);
}

// With `videos_show_loading` on, a blocker may cover the screen while an advert is fetched. A
// refusal in the very call that plays it must leave neither the blocker nor a state other than
// Idle.
TEST_F(AdvertsInPlayTest, AnAdvertThatIsRefusedAtOnceLeavesNoBlocker) {
    GiveConfig(R"({"ads_v2": {"default": {"videos_show_loading": true}}})");
    OpenMapOnline(80);
    auto& gateway = Service<IGameVideoAdsManager>();
    gateway.LoadInterstitialVideo(AdsSource::PushLevelEnd);
    Play("frames 10");
    // The advert is asked for while online and played while offline, which is what makes the
    // gateway refuse it.
    Session.Mode = Connectivity::SessionMode::Offline; // as after a restart
    gateway.PlayInterstitialVideo(AdsSource::PushLevelEnd);
    Play("frames 60");
    EXPECT_TRUE(FindByPath("LoadingBlocker").empty());
    EXPECT_EQ(gateway.InterstitialAdState(), AdTypeState::Idle);
}

// The first absence is 31 minutes and has to restart the game; the second is 20 minutes and has to
// bring an advert instead.
TEST_F(AdvertsInPlayTest, WhoWasAwayForLongGetsANewGameAndNoAdvertBeforeIt) {
    OpenMapOnline(80);
    Play("background 1860");
    bool hasAdvert = false;
    PlayUntil([&] {
        // Looked at before every frame and remembered, because an advert could come and go before
        // the restart is through. Load leaves the count at 1, so more than 1 means the game has
        // loaded again.
        hasAdvert |= IsShown("DemoInterstitial");
        return Loads() > 1;
    });
    EXPECT_FALSE(hasAdvert);
    WaitForMap();
    Play("frames 60\nbackground 1200\nwait DemoInterstitial");
}

// One bucket covers all levels up to 1000000 without a cooldown, so an advert is due soon. It must
// hold back while the won level shows its end, and come when the next level has its wheel.
TEST_F(AdvertsInPlayTest, AnAudioAdvertBeginsInTheMiddleOfALevelNotAtItsEnd) {
    GiveConfig(R"({"ads_v2": {"default": {"interstitial_audios_play_time": 1,
        "interstitial_audios_middle_level_frequency_buckets_conditions":
            [{"levels": [0, 1000000], "cooldown": 0, "frequency": [1]}]}}})");
    PlayLevel(103);
    // Wins without swiping a word, so little of the level's time passes before its end.
    Scene().Board().LevelWin();
    Play("wait next_button\nframes 90");
    EXPECT_TRUE(FindByPath("DemoAudio").empty());
    Play("tap next_button");
    WaitForWheel();
    Play("wait DemoAudio");
}

// Init runs a second time while the video is open. The listener here is added once, so a count of
// 2 could come only from the button hearing of the same video twice.
TEST_F(AdvertsInPlayTest, AButtonThatIsSetUpAnewDuringItsVideoPaysOnce) {
    PlayLevel(30);
    auto& button = *Resources::Require<Template>("kit/RewardedAdButton")
                        ->Instantiate(&Scene().Object())
                        .Get<RewardedAdButtonController>();
    int paid = 0;
    button.VideoFinishedSuccessfully.Add([&] { ++paid; });
    const auto setUp = [&] { button.Init(AdsSource::HappyHourStart, LocalizeTextKey("watch_video_button")); };
    setUp();
    // The video has to be loaded before PlayVideo, which is called directly and not by way of a
    // tap on the button.
    PlayUntil([] { return Service<IRewardedAdsManager>().IsVideoLoaded(AdsSource::HappyHourStart); });
    button.PlayVideo();
    Play("wait DemoVideo/collect");
    setUp(); // as on a new day
    Play("tap DemoVideo/collect\ngone DemoVideo\nframes 60");
    EXPECT_EQ(paid, 1);
}

// Puts the board's button under the map's menu, where there is no level to ask. It must show
// itself there while online and hide when its placement changes state offline.
TEST_F(AdvertsInPlayTest, AVideoButtonWorksOutsideALevelToo) {
    OpenMapOnline(30);
    SceneObject& button = Resources::Require<Template>("adverts/VideoButton")->Instantiate(&Menu().Object());
    Play("frames 10");
    EXPECT_TRUE(button.IsActive());
    Session.Mode = Connectivity::SessionMode::Offline;
    // Setting the state is what makes the button look again. No frame is played before the check,
    // so it has to react within this call.
    Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(AdsSource::BoardButton)->SetState(PlacementState::Loading);
    EXPECT_FALSE(button.IsActive());
}

// Several entries of the globals name the table to use. A forced one that doesn't exist is
// reported in the log and passed over; then the media source counts, then the campaign, then the
// suggested table.
TEST_F(AdvertsInPlayTest, APlayersCampaignChoosesTheAdverts) {
    GiveConfig(R"({"ads_v2": {
        "globals": {"forced_config": "nobody", "friends": "generous", "spring": "mean", "suggested_config": "usual"},
        "generous": {"rewarded_videos_board_and_store_max_per_day": 9},
        "mean": {"rewarded_videos_board_and_store_max_per_day": 1},
        "usual": {"rewarded_videos_board_and_store_max_per_day": 3}}})");
    {
        // Lives just for this block, so that it counts the messages of one load and not those of
        // the lookups below.
        const Tests::ExpectedLog log("CONFIG [nobody] NOT FOUND");
        OpenMapOnline(30);
        EXPECT_EQ(log.Count(), 1);
    }
    // Source "friends" leads to `generous` and 9, although "spring" alone would lead to `mean` and
    // 1. With neither, or with names that the globals don't know, `usual` gives 3.
    for (const auto& [source, campaign, most] :
         {std::tuple("friends", "spring", 9), {"", "spring", 1}, {"", "", 3}, {"elsewhere", "autumn", 3}}) {
        Player().MarketingMediaSource = source;
        Player().MarketingCampaign = campaign;
        EXPECT_EQ(Service<IRewardedAdsManager>().GetMaxAds(AdsSource::BoardButton), most) << source << campaign;
        // None of the three tables says anything about bingo, so a limit above zero has to come
        // from the default table.
        EXPECT_GT(Service<IRewardedAdsManager>().GetMaxAds(AdsSource::Bingo), 0) << "as in the default one";
    }
}

TEST_F(AdvertsInPlayTest, TheLogSaysWhatCannotBeShownOrPaid) {
    PlayLevel(30);
    auto& gateway = Service<IGameVideoAdsManager>();
    // The log has to be listening before the act runs and is closed right after it, so each
    // message is tied to the one call that must cause it.
    const auto expectLog = [](const char* text, const auto& act) {
        const Tests::ExpectedLog log(text);
        act();
    };
    Play("tap VideoButton\nwait DemoVideo/close");
    // Asked for while another rewarded video is open, which has to be refused with a message.
    expectLog("Impossible to play rewardedAd", [&] { gateway.PlayRewardedVideo(AdsSource::BoardButton); });
    Play("tap DemoVideo/close\ngone DemoVideo\nframes 180");
    gateway.ShowBanner(AdsSource::LevelBanner);
    // The second ShowBanner below is refused because a banner already shows, so the first must
    // have got that far.
    PlayUntil([&] { return gateway.BannerState() == AdTypeState::Showing; });
    expectLog("Impossible to show banner", [&] { gateway.ShowBanner(AdsSource::LevelBanner); });

    auto& surveys = Service<Ads::Legacy::LegacySurveyWallAdType>();
    // Pays as the survey network would, without a wall on the screen. It is run with no listener
    // and then with two; a reward has to have exactly one taker.
    const auto pay = [&] { surveys.OnRewardReceived(*surveys.FindAdPlacement("store_popup"), "demo", 1); };
    expectLog("Nobody is subscribed", pay);
    auto& wall = Service<ISurveyWall>();
    const Subscription waiting[] = {wall.OnSurveyReward.Subscribe([](std::int64_t) {}),
                                    wall.OnSurveyReward.Subscribe([](std::int64_t) {})};
    expectLog("More than one survey", pay);
    wall.ShowSurveyWall(AdsSource::StorePopup);
    // Follows the first call with no frame between them. It is this second call that has to say
    // there is nothing left to show.
    expectLog("no surveys available", [&] { wall.ShowSurveyWall(AdsSource::StorePopup); });
}

class AdvertsAndOffersTest : public StoreTest {
protected:
    ~AdvertsAndOffersTest() override { End(); }

    // The products are reported before the popups are closed, so that whatever they bring up is
    // closed as well and the map is free when this returns.
    void OpenMapWithoutPopups(int level) {
        OpenMapAt(level);
        FakePurchases::ReportProducts();
        for (Play("frames 60"); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); Play("frames 60"))
            Play("key Escape");
    }
    /// One is due after each.
    void OpenLevelBeforeAdvert() {
        // One bucket for levels 0 to 1000000 without a cooldown, so neither the level nor the time
        // since the last advert can hold one back. It is laid over the configuration key by key
        // and leaves a `store_v11` given before it in place.
        GiveConfig(R"({"ads_v2": {"default": {"interstitial_videos_saga_map_frequency_conditions":
            [{"levels": [0, 1000000], "cooldown": 0, "frequency": [0]}]}}})");
        OpenMapWithoutPopups(103);
        Map().PlayNextLevel();
        WaitForWheel();
    }
    // The advert is loaded before the win, so that it can be ready when the button for the next
    // level is tapped. What comes after that tap is left to the test.
    void WinLevel() {
        Service<IInterstitialAdsManager>().LoadVideo(AdsSource::PushLevelEnd);
        Scene().Board().LevelWin();
        Play("wait next_button\nframes 60\ntap next_button");
    }
    /// In the place of an advert, which is to follow it.
    void OpenOfferBeforeAdvert() {
        GiveConfig(R"({"store_v11": {"offers_spots": [{"spot_id": "advert", "spot_priority": 1, "rules": [],
                "spot_type": "before_interstitial", "criteria": [{"type": "item_id", "config": 601}]}]},
            "ads_v2": {"default": {"interstitial_videos_saga_map_frequency_conditions":
                [{"levels": [0, 1000000], "cooldown": 0, "frequency": [0]}]}}})");
        OpenMapWithoutPopups(80);
        auto& adverts = Service<IInterstitialAdsManager>();
        adverts.LoadVideo(AdsSource::PushLevelEnd);
        Play("frames 10");
        // True means that the advert was accepted, though the offer comes up first. An ASSERT in a
        // helper returns from the helper alone; the test that called it goes on and is reported as
        // failed.
        ASSERT_TRUE(adverts.PlayVideo(AdsSource::PushLevelEnd, InterstitialAdSpot::Default));
        Play("wait OfferPopup\nframes 60");
        ASSERT_FALSE(IsShown("DemoInterstitial"));
    }
};

// Leaving the offer without buying has to release the advert that was waiting behind it.
TEST_F(AdvertsAndOffersTest, AnAdvertFollowsTheOfferBeforeIt) {
    OpenOfferBeforeAdvert();
    Play("key Escape\nwait DemoInterstitial");
}

// Wins two levels with the same offer after each. The player leaves the first offer and gets the
// advert; they buy in the second and must be spared it.
TEST_F(AdvertsAndOffersTest, OneFollowsAnOfferAfterALevelButNotItsPayment) {
    GiveConfig(R"({"store_v11": {"offers_spots": [{"spot_id": "won", "spot_priority": 1, "rules": [],
            "spot_type": "after_level", "criteria": [{"type": "item_id", "config": 601}]}]}})");
    OpenLevelBeforeAdvert();
    WinLevel();
    Play("wait OfferPopup\nframes 60\nkey Escape\nwait DemoInterstitial/close\ntap DemoInterstitial/close");
    WaitForWheel();

    auto& counts = Service<OfferPopupSpotPlayerData>();
    // Without these two resets the offer would count as already shown, today and after the last
    // level, and couldn't come a second time.
    counts.DailySpotTriggered.clear();
    counts.PopupOnLastLevel = false;
    WinLevel();
    Play("wait OfferPopup\nframes 60\ntap OfferPopup/panel/buy\nwait PurchaseBlocker\nframes 90");
    EXPECT_FALSE(IsShown("DemoInterstitial"));
}

// The player has just watched a video to double the gift, so the interstitial that is due after
// this level must be left out. The 90 frames give it time to appear if it isn't.
TEST_F(AdvertsAndOffersTest, NoneFollowsAVideoThatHasDoubledAGiftAfterALevel) {
    SwitchOn("feature_reward_popup_spot");
    OpenLevelBeforeAdvert();
    WinLevel();
    Play("wait RewardPopup\nframes 60\ntap RewardPopup/collect\nwait RewardsAnimationPopupView/double\n"
         "tap RewardsAnimationPopupView/double\nwait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\n"
         "tap RewardsAnimationPopupView/collect\ngone RewardPopup\nframes 90");
    EXPECT_FALSE(IsShown("DemoInterstitial"));
}

// The restart takes the offer away, which mustn't be mistaken for the player closing it. Every
// frame up to the second load is watched for an advert.
TEST_F(AdvertsAndOffersTest, ARestartUnderAnOfferBringsNoAdvert) {
    OpenOfferBeforeAdvert();
    Service<AppEvents::IRestarter>().RestartGame();
    bool hasAdvert = false;
    PlayUntil([&] {
        hasAdvert |= IsShown("DemoInterstitial");
        return Loads() > 1;
    });
    EXPECT_FALSE(hasAdvert);
}

TEST_F(AdvertsAndOffersTest, TheReminderOfNoAdvertsTellsHowItWasLeft) {
    OpenMapWithoutPopups(30);
    // Each pair holds the button to tap and the reason that the analytics must then carry: "close"
    // gives "close_button", "buy" gives "purchase".
    for (const auto& [button, reason] : {std::pair("close", "close_button"), {"buy", "purchase"}}) {
        Service<IRemoveAdsReminder>().ShowPopup(TrackingOpenSource{});
        Play(std::string("wait RemoveAdsReminderPopup\nframes 30\ntap RemoveAdsReminderPopup/") + button +
             "\ngone RemoveAdsReminderPopup\nframes 60");
        EXPECT_EQ(analytics.Last("offer_popup.closed")["popup"]["close_reason"], reason);
    }
    // Of the two rounds only the one with "buy" may have bought something.
    EXPECT_EQ(purchases.Bought.size(), 1u);
}

/// The program with other installers.
class TrialAdvertsTest : public AdvertsInPlayTest {
protected:
    // Registers the game early so that its list of installers can be loaded and changed before the
    // first Start. The copy is taken before any test or derived fixture touches the list.
    TrialAdvertsTest() {
        RegisterGame();
        _services = Dependency::GlobalDependencyConfigurer::Load();
        _shipped = _services->Installers;
    }
    // The list outlives the test, so changes left in it would reach the next one. The game ends
    // first, while the installers that it was started with are still in place.
    ~TrialAdvertsTest() override {
        End();
        _services->Installers = _shipped;
    }
    // A reference to the list itself, so tests add and remove in place. Changes have to come
    // before the game starts.
    std::vector<std::shared_ptr<Dependency::Installer>>& Installers() { return _services->Installers; }

private:
    std::shared_ptr<Dependency::GlobalDependencyConfigurer> _services;
    std::vector<std::shared_ptr<Dependency::Installer>> _shipped;
};

TEST_F(TrialAdvertsTest, AVideoOfTheMockNetworkPays) {
    // Takes out the networks that the mock stands in for. The cast gives null for an installer of
    // another type, which is therefore kept.
    std::erase_if(Installers(), [](const auto& installer) {
        return dynamic_cast<Ads::IronSource::IronSourceInstaller*>(installer.get()) ||
               dynamic_cast<Ads::TapResearch::TapResearchInstaller*>(installer.get()) ||
               dynamic_cast<Ads::AudioMob::AudioMobInstaller*>(installer.get());
    });
    auto mock = std::make_shared<Ads::MockAdsInstaller>();
    mock->Settings.AutomaticRewardedAdLoading = true;
    mock->Settings.Advert = Resources::Load<Template>("ads/advert");
    mock->Settings.Banner = Resources::Load<Template>("ads/banner");
    // Goes in before the last installer, which keeps its place at the end. The list must have at
    // least one entry for that.
    Installers().insert(Installers().end() - 1, mock);
    PlayLevel(30);
    const std::int64_t coins = Coins();
    // The mock's view has a button for each outcome: `fail` must pay nothing, `close` counts as
    // watched and pays 25.
    Play("tap VideoButton\ntap MockAdvert/fail\ngone MockAdvert\nframes 60");
    EXPECT_EQ(Coins(), coins);
    Play("tap VideoButton\ntap MockAdvert/close\ngone MockAdvert\nframes 60");
    EXPECT_EQ(Coins(), coins + 25);

    // A page of another game's, on which the view isn't the root.
    Service<Ads::MockAdsManager>().Settings.Advert = std::make_shared<Template>("page", R"(
        object MockAdvert {
            Canvas
            GraphicRaycaster
            object view {
                anchor: stretch
                MockAdView { closeButton: view/close }
                use close "keystone/widgets/icon-button" {
                    icon: "keystone/icons/check"
                    clicked: view/MockAdView.CloseAd
                }
            }
        })");
    // The button sits one level deeper on this page, and the mock has to find its view there. The
    // total is now 50, from two paid videos of 25.
    Play("tap VideoButton\ntap MockAdvert/view/close\ngone MockAdvert\nframes 60");
    EXPECT_EQ(Coins(), coins + 50);

    auto& banners = Service<Ads::IBannerAdService>();
    // Shows a banner at each edge in turn. Exactly the part for the chosen edge may be there, and
    // it has to be gone before the next round, or that would find the old one.
    for (const auto position : {Ads::BannerAdPosition::Bottom, Ads::BannerAdPosition::Top}) {
        LoadAndShowAd(banners, "level", {}, Ads::BannerAdParams{.Position = position});
        Play("wait MockBanner");
        EXPECT_EQ(IsShown("MockBanner/top"), position == Ads::BannerAdPosition::Top);
        EXPECT_EQ(IsShown("MockBanner/bottom"), position == Ads::BannerAdPosition::Bottom);
        banners.HideBannerAd();
        Play("frames 2");
        EXPECT_TRUE(FindByPath("MockBanner").empty());
    }
}

/// Adverts that nobody sees.
class SimulatedAdvertsTest : public TrialAdvertsTest {
protected:
    // The base's constructor has already copied the list, so its destructor takes this installer
    // out again with the rest.
    SimulatedAdvertsTest() {
        Installers().insert(Installers().end() - 1, std::make_shared<SimulatedAdvertsInstaller>());
    }
    static GameVideoAdsManagerEmpty& Adverts() { return Service<GameVideoAdsManagerEmpty>(); }
    // Asks for the service on each call, so it can be used as a condition in PlayUntil without
    // holding on to an object.
    static auto RewardState() { return Service<IRewardedAdsManager>().RewardedAdsState(); }
};

// There is no view to tap, so the test lets the clock run: 420 frames are seven seconds, enough
// for the simulated video to load, run and pay.
TEST_F(SimulatedAdvertsTest, AVideoPaysUnseen) {
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Play("tap VideoButton\nframes 420");
    EXPECT_EQ(Coins(), coins + 25);
    EXPECT_TRUE(FindByPath("DemoVideo").empty());
}

TEST_F(SimulatedAdvertsTest, ARewardThatIsLatePaysAndTakesItsMessageAway) {
    GiveConfig(R"({"ads_v2": {"default": {"waiting_for_reward_duration": 20}}})");
    PlayLevel(30);
    const std::int64_t coins = Coins();
    // Reports the video as shown before its reward comes. The game is then left waiting, and the
    // message asks the player for patience until the coins arrive.
    Adverts().SendShowRewardedAddSignalFirst = true;
    Play("tap VideoButton\nwait ConfirmationPopup");
    EXPECT_EQ(TextOf("ConfirmationPopup/panel/title"), Localized("waiting_ad_reward_title"));
    PlayUntil([&] { return Coins() == coins + 25; });
    Play("gone ConfirmationPopup");
}

// A reward that stays out has to end in an error and an idle state. The 60 frames after the error
// would reveal a message that opens late and has nobody left to close it.
TEST_F(SimulatedAdvertsTest, AVideoWithoutARewardFailsAfterTheWaitAndItsMessageGoes) {
    GiveConfig(R"({"ads_v2": {"default": {"waiting_for_reward_duration": 0}}})"); // over before the message has come
    PlayLevel(30);
    Adverts().SimulateRewardFail = true;
    bool hasFailed = false;
    const Subscription error = Service<IRewardedAdsManager>().OnError.Subscribe([&] { hasFailed = true; });
    Play("tap VideoButton");
    PlayUntil([&] { return hasFailed; });
    Play("frames 60");
    EXPECT_FALSE(IsShown("ConfirmationPopup"));
    EXPECT_EQ(RewardState(), IRewardedAdsManager::RewardState::IDLE);
}

// The first video leaves the game waiting for its reward, and the second is started from there.
// One payment of 25 is right, since the first video pays nothing; the message is switched off so
// that it doesn't cover the button.
TEST_F(SimulatedAdvertsTest, TheNextVideoPaysThoughTheLastOnesRewardNeverCame) {
    GiveConfig(
        R"({"ads_v2": {"default": {"waiting_for_reward_duration": 1, "show_waiting_for_reward_dialog": false}}})");
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Adverts().SimulateRewardFail = true;
    Play("tap VideoButton");
    // Makes sure that the failure has been taken in before it is switched off; earlier, the first
    // video might still pay.
    PlayUntil([] { return RewardState() == IRewardedAdsManager::RewardState::WAITING_FOR_REWARD; });
    Adverts().SimulateRewardFail = false;
    Play("tap VideoButton\nframes 420");
    EXPECT_EQ(Coins(), coins + 25);
}

// Forces first a failed show, then a failed load. Each must be heard exactly once and in this
// order, and the failed show mustn't leave the loading blocker on the screen.
TEST_F(SimulatedAdvertsTest, LoadsAndShowsFailOnDemand) {
    PlayLevel(30);
    auto& faults = Service<AdminPanel::IDebugDevicePrefs>();
    std::vector<std::string> heard;
    const Subscription subscriptions[] = {
        Adverts().OnRewardedVideoLoadError.Subscribe([&](auto*, auto&) { heard.push_back("no load"); }),
        Adverts().OnRewardedVideoShowError.Subscribe([&](auto*, auto&) { heard.push_back("no show"); })};
    faults.SetRewardedAdsForcedShowError(true);
    Play("tap VideoButton\nframes 180");
    EXPECT_TRUE(FindByPath("LoadingBlocker").empty());
    faults.SetRewardedAdsForcedLoadError(true);
    Adverts().LoadRewardedVideo(AdsSource::BoardButton);
    Play("frames 180");
    EXPECT_THAT(heard, testing::ElementsAre("no show", "no load"));
}

// Follows an interstitial placement through its whole round: Loading within the call, Ready, then
// NotReady once the advert has been shown, so that the next one has to be loaded anew.
TEST_F(SimulatedAdvertsTest, TheOtherTypesComeAndGoByTheClock) {
    PlayLevel(30);
    const AdPlacement& place = *Service<IVideoAdsPlacements>().GetInterstitialPlacement(AdsSource::PushLevelEnd);
    Adverts().LoadInterstitialVideo(AdsSource::PushLevelEnd);
    EXPECT_EQ(place.State(), PlacementState::Loading);
    PlayUntil([&] { return place.State() == PlacementState::Ready; });
    Adverts().PlayInterstitialVideo(AdsSource::PushLevelEnd);
    PlayUntil([] { return Adverts().InterstitialAdState() == AdTypeState::Showing; });
    PlayUntil([] { return Adverts().InterstitialAdState() == AdTypeState::Idle; });
    EXPECT_EQ(place.State(), PlacementState::NotReady);

    Adverts().ShowBanner(AdsSource::LevelBanner);
    PlayUntil([] { return Adverts().BannerState() != AdTypeState::Initializing; });
    Adverts().HideBanner(AdsSource::LevelBanner);
    // Checked without a frame in between: hiding takes effect within the call, whatever state the
    // banner had reached.
    EXPECT_EQ(Adverts().BannerState(), AdTypeState::Idle);

    int answers = 0;
    const Subscription reward = Adverts().OnSurveyReward.Subscribe([&](std::int64_t) { ++answers; });
    Adverts().ShowSurveyWall(AdsSource::SurveyPopup);
    // The simulated wall answers within the call, so the listener has to be subscribed before it.
    EXPECT_EQ(answers, 1);
}

} // namespace
} // namespace Lexmoor
