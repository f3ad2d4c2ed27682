// The framework from the game's side down to the networks, which the test can play itself.

#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/ads/AdsInstaller.h"
#include "framework/ads/BrindleAdsTracker.h"
#include "framework/ads/CrashAdsGameStateNotifier.h"
#include "framework/ads/Register.h"
#include "framework/ads/legacy/LegacyAdsInstaller.h"
#include "framework/ads/legacy/LegacyAdsTracker.h"
#include "framework/ads/mock/MockAdServices.h"
#include "framework/ads/networks/audiencenetwork/FbAudienceNetwork.h"
#include "framework/ads/networks/audiomob/AudioMob.h"
#include "framework/ads/networks/ironsource/IronSourceInstaller.h"
#include "framework/ads/networks/ironsource/IronSourceManager.h"
#include "framework/ads/networks/tapresearch/TapResearch.h"
#include "framework/ads/routing/AdRouter.h"
#include "framework/integrations/ICrashReporter.h"
#include "framework/login/IUserAgreementService.h"

#include "engine/assets/Template.h"
#include "platform/ads/AdMediation.h"
#include "platform/ads/IAdDisplay.h"

namespace {

using namespace Tests;
using namespace Ads;
using namespace Ads::Legacy;
using testing::Contains;
using testing::ElementsAre;

// Stands in for the screen and the loudspeaker. It keeps the callback of whatever was opened last,
// and a test plays the player by calling it: `close(true)` for an advert watched to its end,
// `close(false)` for a skipped one. Videos and surveys share one slot, as only one of them can be
// open. Calling a slot that nothing has filled throws std::bad_function_call.
struct Display : Object, IAdDisplay {
    bool IsOnline() const override { return isOnline; }
    void ShowVideo(VideoKind, std::function<void(bool)> onClosed) override { close = std::move(onClosed); }
    void ShowSurvey(std::function<void(bool)> onClosed) override { close = std::move(onClosed); }
    void ShowBanner(BannerSize size, bool isAtTop) override {
        hasBanner = true;
        // True only for a large banner at the top, so one flag checks both settings. HideBanner
        // leaves it as it is; a test that needs it fresh has to reset it.
        isBannerLargeAtTop = size == BannerSize::Large && isAtTop;
    }
    void HideBanner() override { hasBanner = false; }
    void PlayAudio(bool isSkippable, std::function<void(AudioEnd)> onEnd) override {
        canSkipAudio = isSkippable;
        endAudio = std::move(onEnd);
    }
    void SetAudioPaused(bool) override {}
    void StopAudio() override { endAudio(AudioEnd::Stopped); }
    /// Whatever the player sees or hears, if anything.
    void Finish() {
        // The slot is emptied before the call, because the callback may open the next advert at
        // once and store its own function there. Emptying it afterwards would lose that one. A
        // call ends one thing at most, and does nothing while only a banner shows.
        if (const auto end = std::exchange(close, nullptr))
            end(true);
        else if (const auto endSound = std::exchange(endAudio, nullptr))
            endSound(AudioEnd::Finished);
    }

    bool isOnline = true;
    bool hasBanner = false;
    bool isBannerLargeAtTop = false;
    bool canSkipAudio = false;
    std::function<void(bool)> close;
    std::function<void(AudioEnd)> endAudio;
};

// Tests fill the list before Begin, so that the services find it complete when they start.
struct Places : Object, IAdPlacementConfigProvider {
    const std::vector<AdPlacementConfig>& Placements() const override { return all; }
    std::vector<AdPlacementConfig> all;
};

// Plays two parts for the same network: it names the player's segment before the set-up and keeps
// the name that comes back, and it translates placement keys, for rewarded videos only, so "chest"
// becomes "chest-at-the-network".
struct Segments : Object, IronSource::IIronSourceListener, IronSource::IIronSourcePlacementConfigProvider {
    void BeforeIronSourceSetup(AdMediation::Segment& segment) override { segment.Name = "champions"; }
    void OnIronSourceSegmentReceived(const std::string& name) override { received = name; }
    std::string GetPlacementName(AdType type, const std::string& key) const override {
        return type == AdType::RewardedAd ? key + "-at-the-network" : "";
    }
    std::string received;
};

// One object answers for both login services. Its flags are read when consent is passed on, so a
// test can change them between two updates.
struct Consent : Object, Login::LegalConsent::ILegalConsentService, Login::IUserAgreementService {
    bool AppTargetsChildren() const override { return isForChildren; }
    void UpdateConsent(Login::LegalConsent::LegalConsentOptions) override {}
    Task<> Trigger() override { return {}; }
    bool HasAgeGate() const override { return asksAge; }
    bool isForChildren = false, asksAge = false;
};

/// A network that this platform lacks: its bindings give nothing.
struct MissingNetwork : Dependency::Installer {
    void InstallBindings(Dependency::IBindingContainer& container) override {
        // Each interface is bound, but what it resolves to is null. Code that collects all
        // networks must therefore skip empty entries, which is different from finding no binding.
        BindNone<IAdProvider, IRewardedAdService, IInterstitialAdService, IBannerAdService, IAudioAdService,
                 IRewardedAdObserver, IAdRevenueObserver>(container);
    }
    template <class... Interfaces>
    static void BindNone(Dependency::IBindingContainer& container) {
        (container.Bind<Interfaces>().ToMethod([] { return std::unique_ptr<Interfaces>(); }), ...);
    }
};

// Installs the whole chain from the game's advert types down to the imitated networks. A test sets
// `places`, `adTypes`, `preloads`, `isQuick`, `surveyNames` and `more` first, since Begin uses
// them while it builds the services. After that it acts as the game through the services, as the
// network through AdMediation and its like, and as the player through `display`. What the game
// would hear collects in `heard`.
class AdsTest : public IntegrationTest {
protected:
    // End has to run here: BindMore binds members of this class by address, and they are gone by
    // the time the base class's destructor runs.
    ~AdsTest() override { End(); }

    // With `loadsByItself` the network fetches rewarded videos unasked, so "chest" is ready when
    // Begin returns. With false it stays NotReady until somebody loads or shows it.
    void Begin(bool loadsByItself = true) {
        auto mediation = std::make_shared<IronSource::IronSourceInstaller>();
        mediation->Settings = {"key", loadsByItself, true, true, true, true, 0.5f};
        auto surveys = std::make_shared<TapResearch::TapResearchInstaller>();
        surveys->Settings = {"key", "wall", true};
        auto ads = std::make_shared<AdsInstaller>();
        ads->Settings.PreloadEnabled = preloads;
        auto types = std::make_shared<LegacyAdsInstaller>();
        types->Settings = adTypes;
        // The usual installers go before those of the test, so a test's own bindings come after
        // theirs.
        more.insert(more.begin(), {ads, types, mediation, surveys, std::make_shared<AudioMob::AudioMobInstaller>()});
        Install(more);
        // These three types are fetched unconditionally, so a test that uses this Begin can't
        // leave them out through `adTypes`.
        Write(Service<LegacyRewardedVideosAdType>(), "video");
        Write(Service<LegacySurveyWallAdType>(), "survey");
        Write(Service<LegacyAudioAdType>(), "audio");
        video = &Service<LegacyRewardedVideosAdType>().CreateAdPlacement("chest", "chest");
        // Must be set before Load, which starts the set-up: with false the mediation stays silent
        // until the test calls InitializationComplete itself.
        Service<AdMediation>().AnswersByItself = isQuick;
        Service<AdsLoadingService>().Load();
        // Answers arrive with later frames, so the set-up and the first loads need these two to
        // settle.
        Frames(2);
    }
    // Everything is bound by address and stays the property of the fixture, so changes that a test
    // makes after Begin, such as `display.isOnline = false`, are seen by the services at once.
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<IAdDisplay>().ToInstance(&display);
        container.Bind<IAdPlacementConfigProvider>().ToInstance(&places);
        container.Bind<IronSource::IIronSourceListener>().ToInstance(&segments);
        container.Bind<IronSource::IIronSourcePlacementConfigProvider>().ToInstance(&segments);
        container.Bind<Crash::ICrashReporter>().ToInstance(&crashes);
        container.Bind<Login::LegalConsent::ILegalConsentService>().ToInstance(&consent);
        container.Bind<Login::IUserAgreementService>().ToInstance(&consent);
        if (surveyNames)
            container.Bind<TapResearch::ITapResearchPlacementConfigProvider>().ToInstance(surveyNames);
    }

    // Turns the events of one type into short words, such as "video pays 1", in the order in which
    // they come. The amount is cut to a whole number.
    void Write(BaseLegacyAdType& type, const std::string& name) {
        type.OnLoadError.Add([this, name](auto&, auto&) { heard.push_back(name + " not loaded"); });
        type.OnShowFinished.Add([this, name](auto&) { heard.push_back(name + " finished"); });
        type.OnShowError.Add([this, name](auto&, auto&) { heard.push_back(name + " failed"); });
        type.OnRewardReceived.Add([this, name](auto&, auto&, float amount) {
            heard.push_back(name + " pays " + std::to_string(static_cast<int>(amount)));
        });
    }
    void Frames(int count) {
        while (count-- > 0)
            Frame();
    }
    // Takes the words out, so each expectation sees only what was heard since the last call.
    // Calling it without using the result discards them.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    Display display;
    Places places;
    Segments segments;
    Consent consent;
    // Null leaves the interface without a binding, and the survey network then gets no names from
    // the game.
    TapResearch::ITapResearchPlacementConfigProvider* surveyNames = nullptr;
    LegacyAdsInstaller::SettingsData adTypes;
    std::vector<std::shared_ptr<Dependency::Installer>> more;
    bool preloads = false;
    bool isQuick = true; // the mediation is set up at once
    Crash::EmptyCrashReporter crashes;
    AdPlacement* video = nullptr;
    std::vector<std::string> heard;
};

TEST_F(AdsTest, AWatchedVideoPaysAndASkippedOneComesToRest) {
    Begin();
    auto& videos = Service<LegacyRewardedVideosAdType>();
    EXPECT_EQ(videos.State(), AdTypeState::Idle);
    EXPECT_EQ(video->State(), PlacementState::Ready);
    TakeEvents();

    videos.ShowPlacement(*video);
    // The request alone opens nothing; the display gets the video with the next frame.
    EXPECT_EQ(videos.State(), AdTypeState::AboutToShow);
    Frame();
    EXPECT_EQ(videos.State(), AdTypeState::Showing);
    display.close(true);
    EXPECT_THAT(Heard(), ElementsAre("video pays 1", "video finished"));
    // Ready again without a new request, as this network loads by itself.
    EXPECT_EQ(video->State(), PlacementState::Ready);
    EXPECT_THAT(TakeEvents(),
                ElementsAre(R"(ads_rewardedvideo.impress {"ads_rewardedvideo":{"provider_id":"ironSource",)"
                            R"("placement":"chest","ad_network":"demo"}})",
                            testing::StartsWith("ads.realtime_revenue"),
                            R"(ads_rewardedvideo.closed {"ads_rewardedvideo":{"provider_id":"ironSource",)"
                            R"("placement":"chest","ad_network":"demo"}})",
                            R"(ads_rewardedvideo.rewarded {"ads_rewardedvideo":{"result":"success",)"
                            R"("reward":{"name":"demo","amount":1},"provider_id":"ironSource","placement":"chest",)"
                            R"("ad_network":"demo"}})"));

    videos.ShowPlacement(*video);
    Frame();
    display.close(false);
    // A closed video without a reward isn't a failure yet, since the reward may still be on its
    // way. Only after the wait, which eight frames exceed, is it told as failed.
    EXPECT_THAT(Heard(), ElementsAre());
    Frames(8);
    EXPECT_THAT(Heard(), ElementsAre("video failed"));
    EXPECT_EQ(videos.State(), AdTypeState::Idle);
    EXPECT_EQ(video->State(), PlacementState::Ready);
}

TEST_F(AdsTest, TheManagerHearsOfEveryAdvertAndAPlaceCanBeGivenUp) {
    Begin();
    auto& manager = Service<LegacyAdsManager>();
    // The manager's events and those of the type land in the same list, so the order between them
    // is checked too: AdFinished comes after the reward but before the type's own end.
    manager.AdStarted.Add([this] { heard.push_back("started"); });
    manager.AdFinished.Add([this] { heard.push_back("over"); });
    auto& surveys = Service<LegacySurveyWallAdType>();
    surveys.ShowPlacement(surveys.CreateAdPlacement("popup", "wall"));
    Frame();
    display.close(true);
    EXPECT_THAT(Heard(), ElementsAre("started", "survey pays 1", "over", "survey finished"));

    // The placement is handed out as a map node, which keeps it alive until the end of the
    // statement. A second removal finds nothing and gives an empty node.
    EXPECT_EQ(surveys.DestroyAdPlacement("popup").mapped().Id, "wall");
    EXPECT_TRUE(surveys.DestroyAdPlacement("popup").empty());
    // The tag is free again, and the new place must work like the first, with each event told once
    // and none left over from the old one.
    surveys.ShowPlacement(surveys.CreateAdPlacement("popup", "wall"));
    Frame();
    display.close(true);
    EXPECT_THAT(Heard(), ElementsAre("started", "survey pays 1", "over", "survey finished"));
}

TEST_F(AdsTest, ARewardMayComeALittleLateButNotAfterTheWait) {
    Begin();
    auto& network = Service<AdMediation>();
    // From here on the test plays the network, so it decides how many frames lie between the
    // closing and the reward.
    network.AnswersByItself = false;
    const auto watch = [&](int framesUntilReward) {
        Service<LegacyRewardedVideosAdType>().ShowPlacement(*video);
        network.RewardedVideoOpened("");
        network.RewardedVideoClosed("");
        Frames(framesUntilReward);
    };
    watch(2);
    // Two frames are within the wait, so the late reward still belongs to this show and pays in
    // full. Eight frames are not.
    network.RewardedVideoRewarded("coins", 2, "");
    EXPECT_THAT(Heard(), ElementsAre("video pays 2", "video finished"));
    watch(8);
    EXPECT_THAT(Heard(), ElementsAre("video failed"));
}

/// By a double tap, or because two features want one at once.
TEST_F(AdsTest, WhatIsAskedForBesideAnAdvertTakesNothingFromIt) {
    using Words = std::vector<std::string>;
    Begin();
    auto& network = Service<AdMediation>();
    auto& videos = Service<LegacyRewardedVideosAdType>();
    AdPlacement &shop = videos.CreateAdPlacement("shop", "shop"), &map = videos.CreateAdPlacement("map", "map");
    // Runs after the handler from Write, so each refusal gives two words: "video failed" and then
    // the tag of the place it was told to.
    videos.OnShowError.Add([this](AdPlacement& place, auto&) { heard.push_back(place.Tag); });
    Service<LegacyAdsManager>().AdFinished.Add([this] { heard.push_back("over"); });
    // Asks for the place that is under way twice and for two others once. Only the others hear a
    // refusal; the two requests for the running place are passed over in silence, or the game
    // would take its own advert for failed.
    const auto askForAll = [&] {
        for (AdPlacement* place : {video, &shop, video, &map})
            videos.ShowPlacement(*place);
        Frames(2);
        EXPECT_EQ(Heard(), (Words{"video failed", "shop", "video failed", "map"}));
    };

    network.AnswersByItself = false;
    askForAll();
    EXPECT_EQ(videos.State(), AdTypeState::AboutToShow) << "the first one hasn't opened yet";
    // The network reports the same failure twice. The first ends the show and is told; the second
    // finds nothing under way and must stay without effect.
    for (const Words& told : {Words{"over", "video failed", "chest"}, Words{}}) {
        network.RewardedVideoShowFailed({509, "No adverts"}, "");
        EXPECT_EQ(Heard(), told);
        EXPECT_EQ(videos.State(), AdTypeState::Idle);
    }

    network.AnswersByItself = true;
    // The refusals come while the advert is on the screen. Both ways of ending it must still reach
    // the place that opened it, with nothing added by the others.
    for (const bool isWatched : {true, false}) {
        videos.ShowPlacement(*video);
        Frame();
        askForAll();
        EXPECT_EQ(videos.State(), AdTypeState::Showing);
        display.close(isWatched);
        Frames(8);
        // Heard was emptied inside askForAll, so only the end of the shown advert is in the list
        // here.
        EXPECT_EQ(Heard(), isWatched ? (Words{"video pays 1", "over", "video finished"})
                                     : (Words{"over", "video failed", "chest"}));
        EXPECT_EQ(videos.State(), AdTypeState::Idle);
    }
}

TEST_F(AdsTest, ASkippedVideoIsToldThoughTheNextOneHasLoadedMeanwhile) {
    Begin(false);
    auto& videos = Service<LegacyRewardedVideosAdType>();
    videos.ShowPlacement(*video);
    Frame();
    // Asking for the next video must not change the state of the place that still shows. If it
    // became Loading or Ready, the end of the show could no longer be matched with it.
    videos.LoadPlacement(*video);
    EXPECT_EQ(video->State(), PlacementState::Showing);
    display.close(false);
    Frames(8);
    EXPECT_THAT(Heard(), ElementsAre("video failed"));
    EXPECT_EQ(videos.State(), AdTypeState::Idle);
}

/// Two adverts, the second as soon as whoever awaits the first goes on.
template <class AdService>
Task<> ShowTwo(AdRouter& ads) {
    // The second request runs inside the completion of the first, before the services have
    // finished telling about it. A name that is looked up too late would then be "second" in both
    // reports. The router is taken by reference and must outlive the task.
    co_await ads.LoadAndShow<AdService>("first");
    co_await ads.LoadAndShow<AdService>("second");
}

/// A banner shows by itself.
Task<> LoadTwoBanners(AdRouter& ads) {
    co_await ads.Load<IBannerAdService>("first");
    co_await ads.Load<IBannerAdService>("second");
}

TEST_F(AdsTest, AnAdvertIsReportedUnderItsOwnNameThoughTheNextOneBeginsAtOnce) {
    Begin(false);
    const auto told = [this](BaseLegacyAdType& type, Task<> (*showTwo)(AdRouter&)) {
        std::vector<std::string> reports;
        // Makes a handler that writes the place's tag and the given word, for example "first
        // begins". It refers to `reports`, so it must not be called after that list is gone.
        const auto note = [&reports](const char* what) {
            return [&reports, what](AdPlacement& place) { reports.push_back(place.Tag + what); };
        };
        type.CreateAdPlacement("first", "first");
        type.CreateAdPlacement("second", "second");
        // Held as local objects, because the advert type lives on after this lambda while
        // `reports` does not. Being declared after the list, they are destroyed before it.
        const Subscription subscriptions[] = {type.OnLoadCompleted.Subscribe(note(" loaded")),
                                              type.OnShowStarted.Subscribe(note(" begins")),
                                              type.OnShowFinished.Subscribe(note(" ends"))};
        const Task<> shown = showTwo(Service<AdRouter>());
        // One round for each advert: three frames to load and open it, then the player ends it.
        // For banners Finish has nothing to end.
        for (int i = 0; i < 2; ++i) {
            Frames(3);
            display.Finish();
        }
        EXPECT_TRUE(shown.IsCompleted());
        return reports;
    };
    // The second advert starts in the middle of the first one's reports, so the order isn't fixed,
    // but each report must come exactly once and under its own name.
    const auto eachOnce = testing::UnorderedElementsAre("first loaded", "first begins", "first ends", "second loaded",
                                                        "second begins", "second ends");
    EXPECT_THAT(told(Service<LegacyRewardedVideosAdType>(), ShowTwo<IRewardedAdService>), eachOnce);
    EXPECT_THAT(told(Service<LegacyInterstitialsAdType>(), ShowTwo<IInterstitialAdService>), eachOnce);
    EXPECT_THAT(told(Service<LegacyAudioAdType>(), ShowTwo<IAudioAdService>), eachOnce);
    // Banners have no end of their own here: the second one replaces the first, and no "ends" is
    // told.
    EXPECT_THAT(told(Service<LegacyBannersAdType>(), LoadTwoBanners),
                ElementsAre("first loaded", "first begins", "second loaded", "second begins"));
}

TEST_F(AdsTest, ALoadThatFailsAtOnceIsNotAskedForFromItsOwnReport) {
    display.isOnline = false;
    Begin();
    auto& videos = Service<LegacyRewardedVideosAdType>();
    // Asks again from inside the report of the failure. Without a line that fails at once too, so
    // accepting it would repeat without end. The single "video not loaded" shows that it is
    // refused.
    video->StateChanged.Add([&](AdPlacement& placement, PlacementState, PlacementState state) {
        if (state == PlacementState::NotReady)
            videos.LoadPlacement(placement);
    });
    videos.LoadPlacement(*video);
    EXPECT_THAT(Heard(), ElementsAre("video not loaded"));
}

TEST_F(AdsTest, LoadsTellWhyThereIsNothing) {
    Begin(false);
    auto& videos = Service<LegacyRewardedVideosAdType>();
    auto& network = Service<AdMediation>();
    EXPECT_EQ(video->State(), PlacementState::NotReady);
    TakeEvents();
    // The network still answers, but has no advert to give. That is an ordinary outcome: the place
    // falls back to NotReady and the event carries code and text.
    network.IsSoldOut = true;
    videos.LoadPlacement(*video);
    EXPECT_EQ(video->State(), PlacementState::Loading);
    Frame();
    EXPECT_EQ(video->State(), PlacementState::NotReady);
    EXPECT_THAT(TakeEvents().back(), testing::HasSubstr(R"("result":"error","error_message":"509 : No adverts)"));

    // When the load gives nothing, the task completes with an empty reward instead of failing, and
    // the network is never asked to show.
    const Task<AdReward> none = LoadAndShowAd(Service<IRewardedAdService>(), "chest");
    Frames(2);
    EXPECT_FALSE(none.Result());
    EXPECT_THAT(network.Calls, testing::Not(Contains(testing::StartsWith("showRewardedVideo"))));

    // An error that nobody expects fails the task, too.
    network.AnswersByItself = false;
    const Task<bool> load = Service<IRewardedAdService>().LoadRewardedAd("chest");
    network.RewardedVideoLoadFailed({6, "Campaign expired"});
    // Asserted, because the next line reads the error. Unlike "No adverts", this code makes the
    // load fail with an exception of its own type.
    ASSERT_TRUE(load.IsFaulted());
    EXPECT_EQ(ShortTypeNameOf(load.Error()), "IronSourceCampaignExpiredException");
}

TEST_F(AdsTest, ABannerShowsAsSoonAsItHasLoaded) {
    Begin();
    auto& banners = Service<LegacyBannersAdType>();
    AdPlacement& place = banners.CreateAdPlacement("level", "level");
    banners.LoadPlacement(place);
    // Loading is enough; nobody has called ShowPlacement.
    Frame();
    EXPECT_TRUE(display.hasBanner);
    EXPECT_EQ(banners.State(), AdTypeState::Showing);
    banners.Hide();
    EXPECT_FALSE(display.hasBanner);
    // Hiding keeps the loaded banner, so showing it again needs neither a load nor a frame.
    EXPECT_EQ(place.State(), PlacementState::Ready);
    banners.ShowPlacement(place);
    EXPECT_TRUE(display.hasBanner);

    // The settings belong to the type, not to the place, and take effect with the next load. The
    // call that reaches the network names size, fitting, position and place.
    banners.Params = {BannerAdSize::Large, BannerAdPosition::Top, true};
    banners.LoadPlacement(place);
    Frame();
    EXPECT_TRUE(display.isBannerLargeAtTop);
    EXPECT_THAT(Service<AdMediation>().Calls, Contains("loadBanner Large adaptive top level"));

    // There is room for one banner only. The new one shows and the earlier place goes back to
    // Ready, although nobody has hidden it.
    banners.LoadPlacement(banners.CreateAdPlacement("shop", "shop"));
    Frame();
    EXPECT_EQ(place.State(), PlacementState::Ready) << "the other one has taken its place";
    display.isOnline = false;
    banners.Hide();
    EXPECT_FALSE(display.hasBanner) << "also when the line was lost meanwhile";
}

TEST_F(AdsTest, ANetworkThatLoadsByItselfTellsWhenItHasNoneAndWhenItHasSomeAgain) {
    Begin();
    auto& network = Service<AdMediation>();
    // The network reports for all its videos at once, and the place follows at once, without a
    // frame and without a request from the game.
    network.RewardedVideoAvailability(false);
    EXPECT_EQ(video->State(), PlacementState::NotReady);
    network.RewardedVideoAvailability(true);
    EXPECT_EQ(video->State(), PlacementState::Ready);
}

TEST_F(AdsTest, EachLoadIsTold) {
    Begin();
    auto& interstitials = Service<LegacyInterstitialsAdType>();
    AdPlacement& pause = interstitials.CreateAdPlacement("pause", "pause");
    interstitials.OnLoadStarted.Add([this](auto& placement) { heard.push_back(placement.Tag + " loads"); });
    interstitials.OnLoadCompleted.Add([this](auto& placement) { heard.push_back(placement.Tag + " is there"); });
    // The second round finds the place loaded already. It must still report a beginning and an
    // end, or code that waits for the end would wait forever.
    for (int i = 0; i < 2; ++i) {
        interstitials.LoadPlacement(pause);
        Frame();
        EXPECT_THAT(Heard(), ElementsAre("pause loads", "pause is there"));
    }
}

TEST_F(AdsTest, TheOneAdvertThatIsShownIsGoneForAllPlaces) {
    Begin();
    auto& interstitials = Service<LegacyInterstitialsAdType>();
    AdPlacement &pause = interstitials.CreateAdPlacement("pause", "pause"),
                &end = interstitials.CreateAdPlacement("end", "end");
    // Both places are Ready thanks to the same single advert of the network.
    for (AdPlacement* place : {&pause, &end}) {
        interstitials.LoadPlacement(*place);
        Frame();
    }
    EXPECT_TRUE(pause.State() == PlacementState::Ready && end.State() == PlacementState::Ready);
    interstitials.ShowPlacement(end);
    Frame();
    display.close(true);
    // Showing it for "end" uses it up, so "pause" must lose its state too.
    EXPECT_EQ(pause.State(), PlacementState::NotReady) << "else nothing would load a new one";
}

TEST_F(AdsTest, AShowThatFailsGivesNoRewardEither) {
    Begin();
    auto& interstitials = Service<LegacyInterstitialsAdType>();
    AdPlacement& pause = interstitials.CreateAdPlacement("pause", "pause");
    interstitials.OnRewardError.Add([this](auto&, auto&) { heard.push_back("no reward"); });
    interstitials.OnShowError.Add([this](auto&, auto&) { heard.push_back("no show"); });
    interstitials.ShowPlacement(pause);
    // Called directly in place of the network, with a failure for "pause". The reward is refused
    // before the show is reported as failed, so a handler of the second event already knows about
    // the first.
    interstitials.OnInterstitialAdShowFinished({"", "pause", ""}, false, std::make_exception_ptr(Exception("lost")));
    EXPECT_THAT(Heard(), ElementsAre("no reward", "no show"));

    interstitials.ShowPlacement(pause);
    // This report carries no key, so it can be matched only with the place that is under way.
    interstitials.OnInterstitialAdShowFinished({}, true, nullptr);
    EXPECT_EQ(pause.State(), PlacementState::NotReady) << "what ends without a name is what shows";
}

TEST_F(AdsTest, ASurveyPaysThePlaceThatWasUsedLast) {
    Begin();
    auto& surveys = Service<LegacySurveyWallAdType>();
    // Two places of the game with the same survey wall behind them, so the id in a report isn't
    // enough to tell which one is meant.
    AdPlacement &popup = surveys.CreateAdPlacement("popup", "wall"),
                &store = surveys.CreateAdPlacement("store", "wall");
    std::string paid;
    surveys.OnRewardReceived.Add([&](AdPlacement& placement, auto&, float) { paid = placement.Tag; });
    EXPECT_EQ(surveys.State(), AdTypeState::Idle);
    // Loading counts as use as well: a reward that arrives before anything was shown goes to
    // "popup".
    surveys.LoadPlacement(popup);
    surveys.OnSurveyWallRewarded({"", "wall", ""}, nullptr, nullptr);
    EXPECT_EQ(paid, "popup") << "for a survey of an earlier run";
    // Drops the words of that reward, so the next check sees only the show of "store".
    Heard();
    surveys.ShowPlacement(store);
    Frame();
    display.close(true);
    EXPECT_THAT(Heard(), ElementsAre("survey pays 1", "survey finished"));
    EXPECT_EQ(paid, "store");
    EXPECT_EQ(surveys.State(), AdTypeState::Idle);

    surveys.ShowPlacement(store);
    Frame();
    surveys.ShowPlacement(popup); // refused
    Frames(2);
    // Cleared after the refused request, so that the "store" from the first show can't pass for
    // the answer to the second. A refused request must not count as the last use.
    paid.clear();
    display.close(true);
    EXPECT_EQ(paid, "store");
    EXPECT_EQ(store.State(), PlacementState::NotReady);
}

TEST_F(AdsTest, PlacesOfOneIdShareWhatLoadsAndHearEachOfItsOwnShow) {
    Begin(false);
    auto& videos = Service<LegacyRewardedVideosAdType>();
    AdPlacement &map = videos.CreateAdPlacement("map", "default"), &shop = videos.CreateAdPlacement("shop", "default");
    std::string paid;
    // Adds to the text instead of replacing it, so a reward that reached both places or came twice
    // would show, for example as "mapshop".
    videos.OnRewardReceived.Add([&](AdPlacement& placement, auto&, float) { paid += placement.Tag; });
    videos.LoadPlacement(map);
    videos.LoadPlacement(shop);
    Frames(2);
    EXPECT_EQ(map.State(), PlacementState::Ready);
    EXPECT_EQ(shop.State(), PlacementState::Ready);

    videos.ShowPlacement(map);
    Frame();
    // The other place of the same id loads while the first one shows. Neither the end nor the
    // reward may go astray to it.
    videos.LoadPlacement(shop);
    display.close(true);
    Frames(8);
    EXPECT_EQ(paid, "map");
    EXPECT_THAT(Heard(), ElementsAre("video pays 1", "video finished"));
    EXPECT_EQ(videos.State(), AdTypeState::Idle);
    // Giving up one place must not discard the advert that the other place of this id still counts
    // on.
    EXPECT_FALSE(videos.DestroyAdPlacement("map").empty());
    EXPECT_EQ(shop.State(), PlacementState::Ready);

    auto& banners = Service<LegacyBannersAdType>();
    for (const char* tag : {"board", "menu"}) {
        AdPlacement& banner = banners.CreateAdPlacement(tag, "default");
        banners.LoadPlacement(banner);
        Frames(2);
        EXPECT_EQ(banner.State(), PlacementState::Showing) << "it shows by itself";
    }
    // The banner of "menu" has taken over, so "board" can't be Showing any more, even though both
    // have one id.
    EXPECT_NE(banners.FindAdPlacement("board")->State(), PlacementState::Showing);
}

TEST_F(AdsTest, SurveysHaveTheirNetworksNamesAndTellWhatIsWrong) {
    struct : Object, TapResearch::ITapResearchPlacementConfigProvider {
        std::string GetPlacementIdentifier(AdType, const std::string& key) const override { return key + "-wall"; }
    } names;
    // Set before Begin, because BindMore binds the names only if there are any.
    surveyNames = &names;
    Begin();
    auto& network = Service<SurveyNetwork>();
    auto& surveys = Service<ISurveyWallService>();
    const Task<bool> load = surveys.LoadSurveyWall("shop");
    // The network speaks of "shop-wall", its own name, while the game goes on asking for "shop".
    // The service has to translate in both directions.
    network.PlacementReady({.Identifier = "shop-wall"});
    EXPECT_TRUE(load.Result() && surveys.IsSurveyWallLoaded("shop"));

    const Task<> show = surveys.ShowSurveyWall("shop");
    network.SurveyWallDismissed({"shop-wall", "No surveys", 520});
    // A wall that is dismissed with an error fails the task, with the network's text as the
    // message.
    EXPECT_EQ(MessageOf(show.Error()), "No surveys");

    network.PlacementExpired("shop-wall");
    EXPECT_FALSE(surveys.IsSurveyWallLoaded("shop"));
    const Task<bool> other = surveys.LoadSurveyWall("map");
    constexpr int kNotReady = -1;
    network.PlacementReady({"map-wall", "", kNotReady});
    // Being not ready is an answer, not a fault: the load completes with false.
    EXPECT_FALSE(other.Result());
}

TEST_F(AdsTest, AnAudioAdvertThatIsNotHeardToItsEndFailsOnce) {
    Begin();
    auto& audio = Service<LegacyAudioAdType>();
    AdPlacement& place = audio.CreateAdPlacement("map", "gift");
    audio.ShowPlacement(place);
    Frame();
    EXPECT_TRUE(audio.IsPlaying());
    audio.Pause();
    EXPECT_TRUE(audio.IsPaused());
    audio.Resume();
    // Stopping makes the display report AudioEnd::Stopped. Only AudioEnd::Finished counts as
    // heard, so the place fails, and only once although the stop comes from the game itself.
    audio.Stop();
    Frames(2);
    EXPECT_THAT(Heard(), ElementsAre("audio failed"));

    display.isOnline = false;
    audio.ShowPlacement(place);
    Frames(3);
    // Showing a place that has nothing loaded tries a load first, so without a line both steps are
    // told, and the type comes to rest.
    EXPECT_THAT(Heard(), ElementsAre("audio not loaded", "audio failed"));
    EXPECT_EQ(audio.State(), AdTypeState::Idle);

    display.isOnline = true;
    audio.ShowPlacement(place);
    Frame();
    display.endAudio(IAdDisplay::AudioEnd::Finished);
    // The word comes from a whole number, and audio adverts pay no amount of their own here, so a
    // success reads "pays 0".
    EXPECT_THAT(Heard(), ElementsAre("audio pays 0", "audio finished"));

    std::vector<PlacementState> states;
    place.StateChanged.Add([&](AdPlacement&, PlacementState, PlacementState state) { states.push_back(state); });
    audio.ShowPlacement(place);
    Frame();
    // The place goes straight from the request to playing, without passing through Loading or
    // NotReady in between.
    EXPECT_THAT(states, ElementsAre(PlacementState::AboutToShow, PlacementState::Showing));
    // Two errors, a stop and another error hit one playing advert. The first ends it; the rest
    // find nothing to end and must not be told.
    for (int i = 0; i < 2; ++i)
        Service<AudioAdNetwork>().Error("Timeout");
    audio.Stop();
    Service<AudioAdNetwork>().Error("Timeout"); // while nothing plays
    EXPECT_THAT(Heard(), ElementsAre("audio failed"));
}

TEST_F(AdsTest, NetworksHearWhatThePlayerAllows) {
    Begin();
    auto& consent = Service<IronSource::IronSourceManager>();
    consent.OnConsentUpdated({.DoNotTrackUser = true, .DoNotSellUserData = true, .UserIsUnderage = false});
    // The player's refusal is turned round on its way: DoNotTrackUser true becomes consent false,
    // while DoNotSellUserData is passed on as it is.
    EXPECT_THAT(Service<AdMediation>().Calls, Contains("setConsent false"));
    EXPECT_THAT(Service<AdMediation>().Calls, Contains("setMetaData do_not_sell true"));
    EXPECT_THAT(Service<AdMediation>().Calls, Contains("setMetaData is_child_directed false"));

    const auto isForFamilies = Contains("setMetaData Meta_Mixed_Audience true");
    this->consent.isForChildren = this->consent.asksAge = true;
    consent.OnConsentUpdated({});
    // `Calls` keeps growing during the test, so the check that something is missing has to come
    // before the update that adds it. An age gate means the game knows who is a child and needs no
    // mark for families.
    EXPECT_THAT(Service<AdMediation>().Calls, testing::Not(isForFamilies));
    this->consent.asksAge = false;
    consent.OnConsentUpdated({});
    EXPECT_THAT(Service<AdMediation>().Calls, isForFamilies);
}

TEST_F(AdsTest, AMediationWithoutAListOfTypesHasThemAll) {
    struct : IAdProviderListener {
        void OnAdProviderSetupFinished(const std::string&, AdType type) override { types.push_back(type); }
        std::vector<AdType> types;
    } listener;
    Begin();
    auto& manager = Service<IronSource::IronSourceManager>();
    EXPECT_EQ(manager.Settings.ToString(), "App Key: key\nAd Types: RewardedAd, Interstitial, OfferWall, Banner\n"
                                           "Auto Rewarded Ad Loading: True");
    manager.AddProviderListener(&listener);
    // An absent list stands for no restriction, unlike a list that is there and names four types.
    manager.Settings.AdTypes.reset();
    // Plays the end of the set-up once more, now for the listener and the changed settings. It
    // hears one report for each type.
    Service<AdMediation>().InitializationComplete();
    EXPECT_EQ(listener.types.size(), 7u);
}

TEST_F(AdsTest, TypesOfAdvertsCanBeLeftOutAndWaitForTheProgram) {
    // Read by the installer, so it has no effect after Begin.
    adTypes.Banners = adTypes.OfferWalls = adTypes.AutoEnable = false;
    Begin();
    // FindService gives null for a service that isn't installed, which is how the game learns that
    // a type was left out.
    EXPECT_FALSE(FindService<LegacyBannersAdType>() || FindService<LegacyOfferWallAdType>());
    const auto& videos = Service<LegacyRewardedVideosAdType>();
    // Without AutoEnable the types are built but stay unusable until the game starts them through
    // the manager.
    EXPECT_EQ(videos.State(), AdTypeState::Uninitialized);
    Service<LegacyAdsManager>().Initialize();
    EXPECT_EQ(videos.State(), AdTypeState::Idle);
}

TEST_F(AdsTest, ANetworkThatThisPlatformLacksLeavesTheOthersAtWork) {
    places.all = {{AdType::RewardedAd, "chest", "ironSource"}};
    // Binds nulls for the interfaces beside the real network, so each walk over all networks meets
    // an empty entry.
    more = {std::make_shared<MissingNetwork>()};
    Begin();
    // The calls have no result to check; the point is that collecting the services, asking for a
    // banner and pausing the audio all get past the empty entries.
    FindServices<IRewardedAdObserver>();
    FindServices<IAdRevenueObserver>();
    auto& ads = Service<AdRouter>();
    EXPECT_TRUE(ads.IsAdLoaded("chest"));
    EXPECT_FALSE(ads.IsBannerAdShowing());
    ads.PauseAudioAd();
}

TEST(AdObserver, TellsNobodyWhoWasRemovedInTheSameReport) {
    // Makes Tell callable from the test, which takes the part of the network.
    struct Network : AdObserver<IAdProviderListener> {
        using AdObserver::Tell;
    } network;
    struct Listener : IAdProviderListener {
        void OnAdProviderSetupFinished(const std::string&, AdType) override {
            ++told;
            remove();
        }
        int told = 0;
        std::function<void()> remove = [] {};
    } first, second;
    // The first listener removes the second while the report is on its way. The second must hear
    // nothing, since after the removal it may already be destroyed.
    first.remove = [&] { network.RemoveListener(&second); };
    network.AddListener(&first);
    network.AddListener(&second);
    network.Tell(&IAdProviderListener::OnAdProviderSetupFinished, std::string(), AdType::Banner);
    EXPECT_EQ(first.told, 1);
    EXPECT_EQ(second.told, 0);
}

TEST_F(AdsTest, TheSetUpHookNamesThePlayersSegmentAndEachImpressionIsReported) {
    Begin();
    // The name went to the network before the set-up and came back with it, so the whole round
    // trip works.
    EXPECT_EQ(segments.received, "champions");
    Service<LegacyRewardedVideosAdType>().ShowPlacement(*video);
    // Drops the events of the set-up and the request; the impression follows with the next frame.
    TakeEvents();
    Frame();
    EXPECT_THAT(Service<AdMediation>().Calls, Contains("showRewardedVideo chest-at-the-network"));
    // The network was asked for its own name, but the report carries the game's key "chest" and
    // the player's segment.
    EXPECT_THAT(TakeEvents(), Contains(testing::AllOf(testing::StartsWith("ads.realtime_revenue"),
                                                      testing::HasSubstr(R"("ad_placement":"chest")"),
                                                      testing::HasSubstr("champions"))));
}

TEST_F(AdsTest, ASpecialSurveyComesBeforeTheWall) {
    Begin();
    // Where the network has an event for the place, it is shown instead of the wall, and its
    // reward is 2 where the plain wall pays 1.
    Service<SurveyNetwork>().PlacementsWithEvents = {"wall"};
    auto& surveys = Service<LegacySurveyWallAdType>();
    surveys.ShowPlacement(surveys.CreateAdPlacement("popup", "wall"));
    Frame();
    EXPECT_THAT(Service<SurveyNetwork>().Calls, Contains("showEvent wall"));
    TakeEvents();
    display.close(true);
    EXPECT_THAT(Heard(), ElementsAre("survey pays 2", "survey finished"));
    EXPECT_THAT(TakeEvents(), Contains(testing::HasSubstr(R"("reward_amount":2,"currency_name":"demo")")));
}

TEST_F(AdsTest, RevenueIsWrittenAlikeEverywhere) {
    Begin();
    TakeEvents();
    // Comes straight from the network, without any show by the game. Such a small amount must be
    // written in plain digits, without an exponent and without losing any.
    Service<AdMediation>().ImpressionData(
        {.AdUnit = AdMediation::Unit::Interstitial, .Placement = "push_level_end", .Revenue = 0.00125});
    EXPECT_THAT(TakeEvents().at(0), testing::AllOf(testing::HasSubstr(R"("revenue":"0.00125","currency":"USD")"),
                                                   testing::HasSubstr(R"("ad_placement":"push_level_end")")));
}

TEST(AdImpressionData, IsWrittenWithALineForEachMember) {
    Legacy::AdImpressionData impression;
    impression.Platform = "mediation";
    impression.Revenue = 0.00125;
    impression.Placement = "chest";
    impression.UserLifetimeRevenue = 2.5;
    // Members without a value keep their line, with a space after the name, so the number of lines
    // is always the same.
    EXPECT_EQ(impression.ToString(), "Platform mediation\nSource \nUnitName \nInstanceName \nInstanceId \n"
                                     "Revenue 0.00125\nCurrency \nPrecision \nPlacement chest\nUserSegment \n"
                                     "UserLifetimeRevenue 2.5\n");
}

TEST_F(AdsTest, APlacementFindsItsNetwork) {
    // "pause" names a network that isn't installed, and "any" isn't configured at all. The two
    // must be told apart below.
    places.all = {{AdType::RewardedAd, "chest", "ironSource"}, {AdType::Interstitial, "pause", "nobody"}};
    Begin();
    auto& ads = Service<AdRouter>();
    // The caller names the type, so the router can choose a service even for a key it doesn't
    // know. With the key alone there is nothing to go by, and IsAdSupported says no.
    EXPECT_TRUE(ads.IsLoaded<IRewardedAdService>("any"));
    EXPECT_TRUE(ads.IsAdLoaded("chest"));
    EXPECT_FALSE(ads.IsAdSupported("any"));
    // Without a service, loading answers false, while a bare Show fails with an error. The message
    // tells whether the service or the type of the placement was missing.
    EXPECT_FALSE(ads.Load<IInterstitialAdService>("pause").Result());
    EXPECT_FALSE(ads.LoadAndShow<IInterstitialAdService>("pause").Result());
    EXPECT_EQ(MessageOf(ads.Show<IInterstitialAdService>("pause").Error()), "could not find any service");
    EXPECT_EQ(MessageOf(ads.ShowAd("pause", {}).Error()), "could not find service");
    EXPECT_EQ(MessageOf(ads.ShowAd("any", {}).Error()), "could not find placement type");

    const Task<bool> shown = LoadAndShowAd<IGenericAdService>(ads, "chest");
    Frame();
    display.close(true);
    // The task completes a frame after the video is closed.
    Frame();
    EXPECT_TRUE(shown.Result());
}

TEST_F(AdsTest, AnAudioAdvertPlaysAsItsPlacementOrItsCallerSays) {
    places.all = {{AdType::AudioAd, "gift", "", {}, {.Skippable = true}}};
    Begin();
    auto& ads = Service<AdRouter>();
    for (const bool decidesCaller : {false, true}) {
        // Show takes the settings of the placement, which can be skipped. PlayAudioAd brings the
        // caller's own, and they win even though they are left at their defaults.
        const Task<bool> heardOut = decidesCaller ? ads.PlayAudioAd({}, "gift") : ads.Show<IAudioAdService>("gift");
        Frame();
        EXPECT_EQ(display.canSkipAudio, !decidesCaller);
        ads.PauseAudioAd();
        EXPECT_EQ(Service<IAudioAdService>().AudioAdState(), AudioAdState::Paused);
        ads.ResumeAudioAd();
        display.endAudio(IAdDisplay::AudioEnd::Finished);
        Frames(2);
        EXPECT_TRUE(heardOut.Result());
    }
    const Task<bool> stopped = ads.PlayAudioAd({}, "gift");
    Frame();
    ads.StopAudioAd();
    // Stopping completes the task at once with false, not with an error, so whoever waits needs no
    // handler for it.
    EXPECT_FALSE(stopped.Result());
}

TEST_F(AdsTest, ConfiguredPlacementsStayLoaded) {
    // The first entry can't be loaded by any network. It must not keep the second from being
    // loaded.
    places.all = {{AdType::RewardedAd, "elsewhere", "nobody"}, {AdType::Interstitial, "pause", ""}};
    preloads = true;
    Begin();
    const auto& service = Service<IInterstitialAdService>();
    Frames(3);
    EXPECT_TRUE(service.IsInterstitialAdLoaded("pause"));
    const Task<bool> shown = Service<AdRouter>().ShowAd("pause", {});
    Frame();
    display.close(true);
    // The advert is used up, and nobody asks for a new one. The loading service notices by itself
    // and has the next ready a few frames later.
    EXPECT_FALSE(service.IsInterstitialAdLoaded("pause"));
    Frames(3);
    EXPECT_TRUE(service.IsInterstitialAdLoaded("pause"));
}

TEST_F(AdsTest, AConfiguredPlacementLoadsAsSoonAsItsNetworkIsReady) {
    // Three types share one key, so the loads must be kept apart by type as well.
    places.all = {
        {AdType::Interstitial, "pause", ""}, {AdType::RewardedAd, "pause", ""}, {AdType::Banner, "pause", ""}};
    preloads = true;
    isQuick = false;
    Begin(false);
    Frames(3);
    auto& network = Service<AdMediation>();
    // The mediation hasn't answered the set-up, so nothing may be asked of it yet. The placements
    // have to wait instead of being given up.
    EXPECT_THAT(network.Calls, testing::Not(Contains("loadInterstitial")));
    network.AnswersByItself = true;
    network.InitializationComplete();
    Frames(3);
    EXPECT_THAT(network.Calls,
                testing::IsSupersetOf({"loadInterstitial", "loadRewardedVideo", "loadBanner Standard top pause"}));
}

TEST_F(AdsTest, EveryConfiguredPlaceGetsReadyAlsoOneThatIsMadeLater) {
    // A number of frames that is longer than the pause between two regular checks, which are the
    // only thing that can find "late".
    constexpr int kUntilTheNextCheck = 1250;
    for (const char* place : {"pause", "end", "late"})
        for (const AdType type : {AdType::Interstitial, AdType::RewardedAd})
            places.all.push_back({type, place, ""});
    places.all.push_back({AdType::Banner, "level", ""});
    preloads = true;
    isQuick = false;
    Begin(false);
    BaseLegacyAdType* types[] = {&Service<LegacyInterstitialsAdType>(), &Service<LegacyRewardedVideosAdType>()};
    // FindAdPlacement's answer is used unchecked, so the place must have been created first.
    const auto expectReady = [&](const char* place) {
        for (BaseLegacyAdType* type : types)
            EXPECT_EQ(type->FindAdPlacement(place)->State(), PlacementState::Ready) << place;
    };
    for (BaseLegacyAdType* type : types)
        for (const char* place : {"pause", "end"})
            type->CreateAdPlacement(place, place);
    Service<AdMediation>().AnswersByItself = true;
    Service<AdMediation>().InitializationComplete();
    Frames(5);
    expectReady("pause");
    expectReady("end");

    // Its advert was configured from the start, but the place of the game is made only now, after
    // the loads were told. It has to catch up by the next check.
    for (BaseLegacyAdType* type : types)
        type->CreateAdPlacement("late", "late");
    EXPECT_TRUE(display.hasBanner);
    // Hidden by the game, not lost: the same check that makes "late" ready must leave the banner
    // alone.
    Service<LegacyBannersAdType>().Hide();
    Frames(kUntilTheNextCheck);
    expectReady("late");
    EXPECT_FALSE(display.hasBanner) << "the game has hidden it";
}

TEST_F(AdsTest, ADestroyedBannerStaysAwayUntilTheNextCheck) {
    places.all = {{AdType::Banner, "level", "", {BannerAdSize::Large}}, {AdType::RewardedAd, "chest", ""}};
    preloads = true;
    Begin();
    Frames(3);
    ASSERT_TRUE(display.hasBanner);
    auto& ads = Service<AdRouter>();
    EXPECT_TRUE(ads.IsBannerAdShowing());
    ads.DestroyBannerAd();
    // A whole video in between sets off new loads. They must not bring the destroyed banner back
    // along with them.
    Service<LegacyRewardedVideosAdType>().ShowPlacement(*video);
    Frame();
    display.close(true);
    Frames(5);
    EXPECT_FALSE(display.hasBanner || ads.IsBannerAdShowing());

    // The display keeps this flag when the banner goes, so it is reset to prove that the new load
    // sets it, with the size from the configuration.
    display.isBannerLargeAtTop = false;
    ads.Load<IBannerAdService>("level");
    Frame();
    EXPECT_TRUE(display.isBannerLargeAtTop);
}

TEST_F(AdsTest, AWallThatIsWaitedForByTwoIsCancelledByEither) {
    Begin();
    const CancellationSource patience;
    auto& surveys = Service<ISurveyWallService>();
    // Both wait for the same load of the same wall, but only the second brings a token. Cancelling
    // it ends the shared load and thereby the first task too.
    const Task<bool> first = surveys.LoadSurveyWall("later"),
                     second = surveys.LoadSurveyWall("later", patience.Token());
    patience.Cancel();
    EXPECT_TRUE(first.IsCancelled() && second.IsCancelled());
}

TEST_F(AdsTest, AWallOfOffersOpensOnceAtATime) {
    Begin();
    auto& network = Service<AdMediation>();
    auto& offers = Service<IOfferWallService>();
    EXPECT_EQ(MessageOf(offers.ShowOfferWall("shop").Error()), "offer wall not loaded");
    network.HasOffers = true;
    EXPECT_TRUE(offers.LoadOfferWall("shop").Result());
    const Task<> show = offers.ShowOfferWall("shop");
    // The first show hasn't ended, so another one is refused at once. The refusal leaves the first
    // untouched, and it completes when the network closes the wall.
    EXPECT_EQ(MessageOf(offers.ShowOfferWall("shop").Error()), "show already in progress");
    network.OfferWallOpened();
    network.OfferWallClosed();
    EXPECT_TRUE(show.IsCompleted());
    // After the end the wall can be asked for again. A failure reported by the network reaches the
    // task with the network's text.
    const Task<> failed = offers.ShowOfferWall("shop");
    network.OfferWallShowFailed({520, "No internet connection"});
    EXPECT_THAT(MessageOf(failed.Error()), testing::HasSubstr("No internet"));
}

TEST_F(AdsTest, AnOfferWallPaysInTheWordsOfItsNetwork) {
    Begin();
    auto& offers = Service<LegacyOfferWallAdType>();
    // Begin listens to videos, surveys and audio only, so this type has to be added by hand.
    Write(offers, "offer");
    offers.CreateAdPlacement("", "");
    TakeEvents();
    // The credit is a free set of values. The amount is a text here and is still read as the
    // number 3 for the game, while the event repeats each value with its own type.
    Service<AdMediation>().OfferWallCredited({{"amount", "3"}, {"credits", std::int64_t{3}}, {"isFinal", true}});
    EXPECT_THAT(Heard(), ElementsAre("offer pays 3"));
    offers.CreateAdPlacement("shop", "shop");
    for (const bool isAvailable : {true, false}) {
        Service<AdMediation>().OfferWallAvailability(isAvailable);
        // Offers belong to the network as a whole, so each place follows, with or without a show.
        for (const auto& [tag, place] : offers.AvailablePlacements())
            EXPECT_EQ(place.State(), isAvailable ? PlacementState::Ready : PlacementState::NotReady) << tag;
    }
    EXPECT_THAT(TakeEvents().at(0), testing::HasSubstr(R"("reward":{"amount":"3","credits":3,"isFinal":true})"));
    // A credit without any values is still a success, reported with an empty reward.
    Service<AdMediation>().OfferWallCredited({});
    EXPECT_THAT(TakeEvents().at(0), testing::HasSubstr(R"("result":"success","reward":{})"));
    Service<AdMediation>().OfferWallCreditsFailed({520, "No internet connection"});
    EXPECT_THAT(TakeEvents().at(0), testing::HasSubstr("520 : No internet connection"));
}

TEST_F(AdsTest, TheAudioNetworkSaysWhatItMisses) {
    Begin();
    auto& audio = Service<AudioMob::AudioMobManager>();
    EXPECT_FALSE(audio.TestMode());
    audio.ValidateIntegration();
    // The first check had nothing to say. Without the display it writes an error, which is
    // announced to the log just before the second call.
    Service<AudioAdNetwork>().SetDisplay(nullptr);
    const ExpectedLog fault("[AudioMobManager] Nobody has brought an IAdDisplay");
    audio.ValidateIntegration();
}

TEST_F(AdsTest, AGatewayWithoutNetworksWritesItsOwnEvents) {
    Begin();
    TakeEvents();
    // Called directly, as nothing in this program reports for a provider of this name. Time and
    // count are written as texts, and without a delegate the game's part is level 0.
    Service<LegacyAdsTracker>().TrackRequestResult({"rewardedvideo", "Empty"}, *video, true, "", 1200, 1);
    EXPECT_THAT(TakeEvents(), ElementsAre(testing::AllOf(
                                  testing::StartsWith(R"(ads_rewardedvideo.request_result {"ads_rewardedvideo":{)"
                                                      R"("result":"ok","error_message":null,"loading_time":"1200",)"
                                                      R"("session_impressions":"1",)"),
                                  testing::EndsWith(R"("provider_id":"Empty","placement":"chest"},)"
                                                    R"("game":{"basic":{"level":0}}})"))));

    const auto& tracker = Service<LegacyAdsTracker>();
    const AdProviderData provider{"interstitial", "Empty"};
    // Builds the expected line. Parameters of an event stand before the provider and must end with
    // a comma, as in "error_message":"lost", or the text won't match.
    const auto event = [](const std::string& name, const std::string& parameters = {}) {
        return "ads_interstitial." + name + R"( {"ads_interstitial":{)" + parameters +
               R"("provider_id":"Empty","placement":"chest"},"game":{"basic":{"level":0}}})";
    };
    tracker.TrackRequest(provider, *video);
    tracker.TrackImpression(provider, *video);
    tracker.TrackImpressionError(provider, *video, "lost");
    tracker.TrackClosed(provider, *video);
    tracker.TrackRewarded(provider, *video, {{"name", "coins"}});
    tracker.TrackRewardError(provider, *video, "late");
    EXPECT_THAT(TakeEvents(),
                ElementsAre(event("request"), event("impress"), event("impression_error", R"("error_message":"lost",)"),
                            event("closed"), event("rewarded", R"("name":"coins",)"),
                            event("rewarded", R"("result":"error","error_message":"late",)")));

    AdImpressionData impression;
    impression.Placement = "chest";
    impression.Revenue = 0.5;
    tracker.TrackRevenue(impression);
    EXPECT_THAT(TakeEvents(), ElementsAre(testing::AllOf(testing::StartsWith("ads.realtime_revenue"),
                                                         testing::HasSubstr(R"("revenue":0.5,"currency":null)"),
                                                         testing::HasSubstr(R"("ad_placement":"chest")"))));
}

/// In a program without networks, on pages that show nothing.
class MockAdsTest : public IntegrationTest {
protected:
    // The template in Begin names MockAdView, so the advert components have to be registered
    // before it is used.
    MockAdsTest() { RegisterAds(Registry::Current()); }
    ~MockAdsTest() override { End(); }

    void Begin() {
        auto ads = std::make_shared<AdsInstaller>();
        ads->Settings.PreloadEnabled = true;
        auto network = std::make_shared<MockAdsInstaller>();
        // Watch looks for the page by the name "MockAdvert" and for its MockAdView among the
        // children, so the text and the helper must be changed together.
        network->Settings.Advert =
            std::make_shared<Template>("advert", "object MockAdvert {\nobject view {\nMockAdView\n}\n}");
        network->Settings.Banner = std::make_shared<Template>("banner", "object MockBanner {\n}");
        Install({ads, network});
        Service<AdsLoadingService>().Load();
        Frames(3);
    }
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<IAdPlacementConfigProvider>().ToInstance(&places);
        container.Bind<Crash::ICrashReporter>().ToInstance(&crashes);
        // Without a delegate nothing is bound, and the events get along without data from the
        // game.
        if (delegate)
            container.Bind<IBrindleAdsTrackerDelegate>().ToInstance(delegate);
    }
    void Frames(int count) {
        while (count-- > 0)
            Frame();
    }
    /// Closes the page that shows, after all of its time.
    void Watch() {
        clock.SetTimeScale(0); // games pause under an advert
        Frames(2);
        SceneObject* page = World::Current().FindObject("MockAdvert");
        ASSERT_TRUE(page);
        auto* view = page->GetInChildren<MockAdView>();
        // Time is driven by hand: the calls go straight to the view, with the game's time scale at
        // 0, so the advert must count time that the pause doesn't stop.
        for (int i = 0; i < 400; ++i)
            view->OnUpdate();
        view->HideAd();
        clock.SetTimeScale(1);
        // Restored before these frames, in which the page is removed and the waiting task goes on.
        Frames(2);
        EXPECT_FALSE(World::Current().FindObject("MockAdvert")) << "the whole page goes";
    }

    Places places;
    Crash::EmptyCrashReporter crashes;
    IBrindleAdsTrackerDelegate* delegate = nullptr;
};

TEST_F(MockAdsTest, AdvertsOfEachTypeCanBeTried) {
    places.all = {{AdType::Interstitial, "pause", ""}, {AdType::Banner, "level", ""}};
    Begin();
    auto& ads = Service<AdRouter>();
    EXPECT_TRUE(ads.IsLoaded<IInterstitialAdService>("pause")) << "though nobody had asked for its service";

    const auto video = LoadAndShowAd(Service<IRewardedAdService>(), "chest");
    Watch();
    EXPECT_EQ((*video.Result())["name"], "mock");
    const auto interstitial = LoadAndShowAd(Service<IInterstitialAdService>(), "pause");
    Watch();
    EXPECT_TRUE(interstitial.Result());
    const auto survey = LoadAndShowAd(Service<ISurveyWallService>());
    Watch();
    EXPECT_TRUE(survey.Result());

    auto& audio = Service<IAudioAdService>();
    // Both are asked for before a frame runs. The first wins and the second fails, and so does a
    // third while the first is paused, without ending the pause.
    const auto first = audio.PlayAudioAd({}, "gift", {}), second = audio.PlayAudioAd({}, "other", {});
    Frames(2);
    EXPECT_EQ(MessageOf(second.Error()), "rewarded video already loading");
    audio.PauseAudioAd();
    const auto third = audio.PlayAudioAd({}, "other", {});
    Frames(2);
    EXPECT_EQ(MessageOf(third.Error()), "rewarded video already loading");
    EXPECT_EQ(audio.AudioAdState(), AudioAdState::Paused);
    audio.ResumeAudioAd();
    Watch();
    EXPECT_TRUE(first.Result());

    const auto stopped = audio.PlayAudioAd({}, "gift", {});
    Frames(2);
    audio.StopAudioAd();
    EXPECT_FALSE(stopped.Result());
}

TEST_F(MockAdsTest, TwoShowsShareTheOneBanner) {
    Begin();
    auto& banners = Service<IBannerAdService>();
    LoadAd(banners, "level", {}, {BannerAdSize::Default, BannerAdPosition::Bottom});
    Frames(2);
    // The second show joins the first instead of being refused. Both complete on the one banner,
    // and a single hide takes it away.
    const auto first = ShowAd(banners, "level"), second = ShowAd(banners, "level");
    Frames(2);
    EXPECT_TRUE(first.Result() && second.Result());
    banners.HideBannerAd();
    Frames(2);
    EXPECT_FALSE(World::Current().FindObject("MockBanner"));
}

TEST_F(MockAdsTest, ABannerShowsOnceItHasLoadedAndEventsHaveTheGamesData) {
    struct : Object, IBrindleAdsTrackerDelegate {
        std::optional<Json::JsonToken> GetGameData() const override { return Json::JsonToken{{"level", 12}}; }
    } game;
    delegate = &game;
    Begin();
    auto& banners = Service<IBannerAdService>();
    // The caller sets only the position; the size keeps its default. The task completes as soon as
    // the banner is up, not when it goes.
    const auto shown = LoadAndShowAd(banners, "level", {}, BannerAdParams{.Position = BannerAdPosition::Bottom});
    Frames(2);
    EXPECT_TRUE(shown.Result() && banners.IsBannerAdShowing());
    EXPECT_THAT(TakeEvents().back(), testing::EndsWith(R"("game":{"level":12}})"));
    // `game` is a local object that the services hold by address. They have to end before it does,
    // and the fixture's destructor would come too late for that.
    End();
}

TEST_F(MockAdsTest, ABannerCanShowFromTheReportThatItHasLoaded) {
    struct : IBannerAdListener {
        void OnBannerAdLoadStarted(const AdData&) override {}
        void OnBannerAdLoadFinished(const AdData& ad, bool, const AdError&) override {
            // Shows the banner from inside the report, when the load is only just being told. The
            // service must already count it as loaded by then. The task is kept so the test can
            // look at it later.
            shown = Service<IBannerAdService>().ShowBannerAd(ad.PlacementKey);
        }
        void OnBannerAdShowStarted(const AdData&) override {}
        void OnBannerAdDismissed(const AdData&, bool, const AdError&) override {}
        Task<> shown;
    } game;
    Begin();
    Service<IBannerAdObserver>().AddListener(&game);
    LoadAd(Service<IBannerAdService>(), "level");
    Frames(2);
    EXPECT_TRUE(game.shown.IsCompleted());
    EXPECT_TRUE(Service<IBannerAdService>().IsBannerAdShowing());

    // Removed first, so that in the second half only the setting can be what shows the banner.
    Service<IBannerAdObserver>().RemoveListener(&game);
    Service<IBannerAdService>().DestroyBannerAd();
    Service<MockAdsManager>().Settings.AutomaticShowBannerAfterLoading = true;
    LoadAd(Service<IBannerAdService>(), "level");
    Frames(2);
    EXPECT_TRUE(Service<IBannerAdService>().IsBannerAdShowing());
}

TEST_F(MockAdsTest, AnOfferWallFailsInEveryWayThatIsToBeTried) {
    struct : IOfferWallListener {
        void OnOfferWallLoadStarted(const AdData&) override {}
        void OnOfferWallLoadFinished(const AdData&, bool, const AdError& error) override { Note(error); }
        void OnOfferWallShowStarted(const AdData&) override {}
        void OnOfferWallShowFinished(const AdData&, const AdError&) override {}
        void OnOfferWallRewarded(const AdData&, const AdReward&, const AdError& error) override { Note(error); }
        // Keeps only the latest report, of a load or of a reward, so each check must come right
        // after the step it belongs to.
        void Note(const AdError& error) { last = error ? MessageOf(error) : "fine"; }
        std::string last;
    } told;
    Begin();
    auto& wall = Service<MockOfferWallService>();
    wall.AddListener(&told);
    // The reward then arrives within the frames that Watch runs, and `last` holds it when watch
    // returns.
    wall.RewardDelay = 0;
    const auto fault = [](const char* message) { return std::make_exception_ptr(Exception(message)); };

    // Puts the three outcomes of a load into words: the message of an error, "loaded" for true and
    // "none" for false.
    const auto load = [&] {
        const Task<bool> loaded = wall.LoadOfferWall("shop", {});
        Frames(2);
        return loaded.IsFaulted() ? MessageOf(loaded.Error()) : loaded.Result() ? "loaded" : "none";
    };
    wall.LoadFail = true;
    EXPECT_EQ(load(), "none");
    EXPECT_EQ(told.last, "failed to load");
    // LoadFail is still set, so this also shows that an exception goes first: the task fails with
    // it instead of answering false.
    wall.LoadException = fault("no line");
    EXPECT_EQ(load(), "no line");
    EXPECT_EQ(told.last, "no line");
    wall.LoadException = nullptr;
    wall.LoadFail = false;

    // Loads and watches one wall to its end. The show completes in each case, and only the
    // listeners learn what became of the reward.
    const auto watch = [&] {
        EXPECT_EQ(load(), "loaded");
        const Task<> shown = wall.ShowOfferWall("shop", {});
        Watch();
        EXPECT_TRUE(shown.IsCompleted());
        return told.last;
    };
    EXPECT_EQ(watch(), "fine");
    // The switches are not reset from here on, so each step also shows which one goes first: the
    // exception before the failure, and the failure before the missing reward.
    wall.Reward = nullptr;
    EXPECT_EQ(watch(), "mock reward is null");
    wall.RewardFail = true;
    EXPECT_EQ(watch(), "reward failed");
    wall.RewardException = fault("bank closed");
    EXPECT_EQ(watch(), "bank closed");
}

TEST_F(MockAdsTest, NothingShowsBeforeTheSetUp) {
    Begin();
    Service<MockAdsManager>().ServiceReady = false;
    // The show fails at once, before any page is opened and without a frame.
    EXPECT_EQ(MessageOf(Service<IRewardedAdService>().ShowRewardedAd("chest").Error()), "service not ready");
}

TEST(FbAudienceNetwork, HearsWhatThePlayerAllows) {
    using AdTracking::StatusType;
    HostRuntime phone;
    std::string told;
    JavaProxy& settings = phone.Class(FBAudienceNetwork::FbAudienceNetworkManager::SettingsClassName).Statics();
    settings.Method("setDataProcessingOptions",
                    [&](const JavaObjectPtr& options) { told += std::to_string(options->Call<int>("size")) + " "; });
    FBAudienceNetwork::FbAudienceNetworkManager manager;
    for (const StatusType status : {StatusType::NotDetermined, StatusType::Denied, StatusType::Authorized})
        manager.OnAdTrackingUpdated(status);
    EXPECT_EQ(told, "0 1 ");
}

// Starts are not counted: after two of them a single finish takes the state back. Loads in between
// leave it alone, and a banner never sets it.
TEST(CrashAdsGameStateNotifierTest, AnAdvertIsOnUntilTheLastOneIsOverWhateverLoadsMeanwhile) {
    struct : Crash::EmptyCrashReporter {
        void GameStateStart(Crash::CrashGameStateType, const Json::JsonToken&) override { isAdvertOn = true; }
        void GameStateEnd(Crash::CrashGameStateType) override { isAdvertOn = false; }
        bool isAdvertOn = false;
    } crashes;
    CrashAdsGameStateNotifier notifier;
    const Tests::TestServices services([&](auto& container) {
        // `container` has a deduced type here, so the word template is needed for the compiler to
        // read what follows as a template argument list.
        container.template Bind<Crash::ICrashReporter>().ToInstance(&crashes);
        container.Inject(notifier);
    });
    const AdTypeData ad{};
    notifier.OnAdLoadStarted(ad);
    notifier.OnAdLoadFinished(ad, nullptr);
    EXPECT_FALSE(crashes.isAdvertOn);
    // One advert can report its start more than once, and a finish for each must not be needed, or
    // the crash reporter would believe in an advert forever.
    for (int picture = 0; picture < 2; ++picture)
        notifier.OnAdShowStarted(ad);
    notifier.OnAdLoadStarted(ad);
    notifier.OnAdLoadFinished(ad, nullptr);
    EXPECT_TRUE(crashes.isAdvertOn);
    notifier.OnAdShowFinished(ad, nullptr);
    EXPECT_FALSE(crashes.isAdvertOn);
    notifier.OnAdShowStarted({.Data = {}, .Type = AdType::Banner});
    EXPECT_FALSE(crashes.isAdvertOn) << "it stays while a level is played";
}

TEST(FbAudienceNetwork, HearsOfChildrenOnlyWhereTheGameIsForThemAndAsksNoAge) {
    using namespace Login::LegalConsent;
    Consent game;
    HostRuntime phone;
    std::string told;
    phone.Class(FBAudienceNetwork::FbAudienceNetworkManager::SettingsClassName)
        .Statics()
        .Method("setMixedAudience", [&](bool isChild) { told += isChild ? "child " : "adult "; });
    const Tests::TestServices services([&](auto& container) {
        container.template Bind<ILegalConsentService>().ToInstance(&game);
        // Both interfaces lead to the same object, so one pair of flags decides both answers.
        container.template Bind<Login::IUserAgreementService>().ToInstance(&game);
        container.template Bind<ILegalConsentListener>()
            .template ToSingle<FBAudienceNetwork::FbAudienceNetworkManager>();
    });
    // Each pair is the game being for children and asking for the age. Only the last one, for
    // children without an age gate, passes anything on, which gives one "child" and one "adult"
    // from six updates.
    for (const auto& [isForChildren, asksAge] : {std::pair(false, false), {true, true}, {true, false}}) {
        game.isForChildren = isForChildren;
        game.asksAge = asksAge;
        for (const bool isChild : {true, false})
            Service<ILegalConsentListener>().OnConsentUpdated({.UserIsUnderage = isChild});
    }
    EXPECT_EQ(told, "child adult ");
}

} // namespace
