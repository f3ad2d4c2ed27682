// Adverts where a player meets them.

#include "game/adverts/audio/AudioAdsManager.h"
#include "game/adverts/demo/DemoAdverts.h"
#include "game/adverts/demo/DemoViews.h"
#include "game/adverts/gateway/GameVideoAdsManagerEmpty.h"
#include "game/adverts/popups/BoardAdButtons.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/IShopAdsPopup.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "framework/ads/mock/MockAdServices.h"
#include "framework/ads/networks/audiomob/AudioMob.h"
#include "framework/ads/networks/ironsource/IronSourceInstaller.h"
#include "framework/ads/networks/tapresearch/TapResearch.h"
#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/ui/screens/IUIScreenManager.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"

namespace Lexmoor {
namespace {

/// A session that outlives the game.
struct Online {
    Tests::FakeSession Session;
};

class AdvertsInPlayTest : protected Online, public MapTest {
protected:
    ~AdvertsInPlayTest() override { End(); }

    void OpenMapOnline(int level) {
        GiveService<Connectivity::ISessionWatcher>(Session);
        OpenMapAt(level);
        // Whatever else comes up online.
        for (Play("frames 60"); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); Play("frames 60"))
            Play("key Escape");
    }
    void PlayLevel(int level) {
        OpenMapOnline(level);
        Play("tap SagaMapPage/play\nwait wheel\nframes 120");
    }
    static std::int64_t Coins() { return Player().Resources().Get(ResourceType::GOLD); }
};

TEST_F(AdvertsInPlayTest, AVideoBesideTheWheelPaysOnce) {
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Play("tap VideoButton\nwait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\nframes 60");
    EXPECT_EQ(Coins(), coins + 25);
}

TEST_F(AdvertsInPlayTest, ADoubleClickThatClosesAVideoPressesNothingBelow) {
    PlayLevel(30);
    const std::string tapHome = TapStep(CentreOf(*FindByPath("top_bar_view/home").at(0)));
    DemoAdverts().ShowVideo(IAdDisplay::VideoKind::Rewarded, [](bool) {});
    Play("tap DemoVideo/close\n" + tapHome + "frames 60");
    EXPECT_FALSE(IsShown("MoreButtonPopup"));
    Play(tapHome + "wait MoreButtonPopup");
}

/// A synchronization error, for one, may come up at any time.
TEST_F(AdvertsInPlayTest, ALevelUnderAMessageStaysCoveredWhenAVideoEnds) {
    PlayLevel(30);
    Play("tap VideoButton\nwait DemoVideo/close");
    ConfirmationPopupController::SpawnNotice("shop_error_title", "shop_error_message");
    Play("frames 20");
    bool isUncovered = false;
    const Subscription uncovered = Scene().UiScreen().Uncovered.Subscribe([&](UI::UIScreen&) { isUncovered = true; });
    Play("tap DemoVideo/close\ngone DemoVideo\nframes 60");
    EXPECT_FALSE(isUncovered);
    Play("key Escape\nframes 60");
    EXPECT_TRUE(isUncovered);
}

TEST_F(AdvertsInPlayTest, WhoSkippedAnAchievementsVideoMayStillWatchIt) {
    PlayLevel(30);
    OpenAchievementsScreen("test");
    Play("wait guide\nframes 60\ntap guide\ntap DemoVideo/close\ngone DemoVideo\nframes 60\n"
         "tap guide\nwait DemoVideo/collect");
}

TEST_F(AdvertsInPlayTest, APopupThatClosesStartsNoVideo) {
    PlayLevel(30);
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
    Play("wait ShopAdsPopup/video/go\nframes 60");
    const Vector2 go = CentreOf(*FindByPath("ShopAdsPopup/video/go").at(0));
    Play("key Escape\ntap " + std::to_string(go.x) + " " + std::to_string(go.y) + "\nframes 60");
    EXPECT_FALSE(IsShown("DemoVideo"));
}

TEST_F(AdvertsInPlayTest, ARestartForgetsTheVideoThatItMet) {
    PlayLevel(30);
    Play("tap VideoButton\nwait DemoVideo/close");
    Service<AppEvents::IRestarter>().RestartGame();
    Play("wait SagaMapPage/play");
    EXPECT_EQ(Service<IRewardedAdsManager>().RewardedAdsState(), IRewardedAdsManager::RewardState::IDLE);
}

TEST_F(AdvertsInPlayTest, TheBoardsVideoButtonGoesWithTheDaysLastVideo) {
    GiveConfig(R"({"ads_v2": {"default": {"rewarded_videos_board_and_store_max_per_day": 1}}})");
    PlayLevel(30);
    ASSERT_TRUE(IsShown("VideoButton"));
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
    Play("wait ShopAdsPopup\nframes 60\ntap ShopAdsPopup/video/go\nwait DemoVideo/collect\ntap DemoVideo/collect\n"
         "gone DemoVideo");
    for (PlayFor(1); !UI::Screens().TopScreen()->Get<BoardSceneController>(); PlayFor(1))
        Play("key Escape");
    EXPECT_FALSE(IsShown("VideoButton"));
}

TEST_F(AdvertsInPlayTest, ATapOnTheAudioButtonSaysThatOneIsOffline) {
    GiveConfig(R"({"ads_v2": {"default": {"audio_freebies_button_on_board": true}}})");
    PlayLevel(80);
    ASSERT_TRUE(IsShown("AudioButton"));
    Session.Mode = Connectivity::SessionMode::Offline;
    Service<PlayerModel>().OnLevelChanged();
    Play("tap AudioButton\nframes 20");
    EXPECT_EQ(TextOf("feedback"), Localized("connection_error_title"));
}

TEST_F(AdvertsInPlayTest, AnAudioAdvertThatEndsDuringARestartPaysAfterIt) {
    PlayLevel(30);
    const std::int64_t coins = Coins();
    ASSERT_TRUE(Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton));
    Play("wait DemoAudio");
    Service<AppEvents::IRestarter>().RestartGame();
    FindByPath("DemoAudio").at(0)->Get<DemoAudioController>()->End(IAdDisplay::AudioEnd::Finished);
    Play("wait SagaMapPage/play");
    EXPECT_EQ(Coins(), coins + 15);
}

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

TEST_F(AdvertsInPlayTest, TheMusicOfALevelThatBeginsDuringAnAudioAdvertFollowsIt) {
    OpenMapOnline(30);
    ASSERT_TRUE(Service<AudioAdsManager>().PlayAudioRewarded(AdsSource::AudioFreebiesButton));
    Play("wait DemoAudio\ntap SagaMapPage/play");
    WaitForWheel();
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Level");
}

TEST_F(AdvertsInPlayTest, AnInterstitialThatFailsAtALevelsStartLeavesItItsMusic) {
    PlayLevel(30);
    auto& adverts = Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate;
    Audio::StartPlaylist("Music_Menu"); // what the map has left, while the advert was to come
    adverts(AdTypeState::Initializing, AdTypeState::Idle);
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu") << "a network that is ready late ends no song";
    adverts(AdTypeState::AboutToShow, AdTypeState::Idle);
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Level");
}

TEST_F(AdvertsInPlayTest, ABannerLeavesTheWheelItsRoom) {
    PlayLevel(80);
    Play("wait DemoBanner/safe_area/strip");
    const float top = FindByPath("DemoBanner/safe_area/strip").at(0)->GetTransform().WorldBounds().MaxY();
    EXPECT_GE(FindByPath("wheel").at(0)->GetTransform().WorldBounds().y, top);
    Play("background 100\nframes 20\nwait DemoBanner/safe_area/strip");
    Play("tap top_bar_view/home\nframes 60");
    EXPECT_TRUE(FindByPath("DemoBanner").empty());
}

TEST_F(AdvertsInPlayTest, NoBannerComesIntoALesson) {
    GivePlayer(R"({"resources": {"firefly_power_up": 2}, "triggered_tutorials_completed": ["BONUS_WORD",
        "FIRST_DAILY_PUZZLE", "BOMB", "SOCIAL_HELP", "HINT_BOOSTER", "LIGHTNING_BOOSTER", "SQUIRREL", "COINS_WORD",
        "SELECT_HINT_BOOSTER", "BOMB_DISSOLVE_FAILED", "FIRST_HAND_TUTORIAL", "DEFINITION_BOOSTER"]})");
    PlayLevel(80);
    ASSERT_TRUE(Scene().IsTutorialRunning());
    Play("background 100\nframes 60");
    ASSERT_TRUE(Scene().IsTutorialRunning());
    EXPECT_FALSE(IsShown("DemoBanner"));
}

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

/// The program with other installers.
class TrialAdvertsTest : public AdvertsInPlayTest {
protected:
    TrialAdvertsTest() {
        RegisterGame();
        _services = Dependency::GlobalDependencyConfigurer::Load();
        _shipped = _services->Installers;
    }
    ~TrialAdvertsTest() override {
        End();
        _services->Installers = _shipped;
    }
    std::vector<std::shared_ptr<Dependency::Installer>>& Installers() { return _services->Installers; }

private:
    std::shared_ptr<Dependency::GlobalDependencyConfigurer> _services;
    std::vector<std::shared_ptr<Dependency::Installer>> _shipped;
};

TEST_F(TrialAdvertsTest, AVideoOfTheMockNetworkPays) {
    std::erase_if(Installers(), [](const auto& installer) {
        return dynamic_cast<Ads::IronSource::IronSourceInstaller*>(installer.get()) ||
               dynamic_cast<Ads::TapResearch::TapResearchInstaller*>(installer.get()) ||
               dynamic_cast<Ads::AudioMob::AudioMobInstaller*>(installer.get());
    });
    auto mock = std::make_shared<Ads::MockAdsInstaller>();
    mock->Settings.AutomaticRewardedAdLoading = true;
    mock->Settings.Advert = Resources::Load<Template>("ads/advert");
    mock->Settings.Banner = Resources::Load<Template>("ads/banner");
    Installers().insert(Installers().end() - 1, mock);
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Play("tap VideoButton\ntap MockAdvert/fail\ngone MockAdvert\nframes 60");
    EXPECT_EQ(Coins(), coins);
    Play("tap VideoButton\ntap MockAdvert/close\ngone MockAdvert\nframes 60");
    EXPECT_EQ(Coins(), coins + 25);
}

TEST_F(TrialAdvertsTest, ASimulatedVideoPaysUnseen) {
    Installers().insert(Installers().end() - 1, std::make_shared<SimulatedAdvertsInstaller>());
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Play("tap VideoButton\nframes 420");
    EXPECT_EQ(Coins(), coins + 25);
    EXPECT_TRUE(FindByPath("DemoVideo").empty());
}

} // namespace
} // namespace Lexmoor
