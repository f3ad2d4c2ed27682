// Adverts, the banners that slide in, reminders and the rating prompt.

#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/adverts/IShopAdsPopup.h"
#include "game/engagement/rating/GameAppRaterHelper.h"
#include "game/engagement/reminders/GameNotificationPopup.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/daily/DailyGoalsProgressModel.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/store/StoreTest.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "framework/integrations/rating/IAppRater.h"

#include "platform/ads/IAdDisplay.h"

namespace Lexmoor {
namespace {

// Opens adverts and the popups around them and takes a named picture of each. The tests first set
// up a map or a level at a fixed number, then ask a service for the advert or push the popup
// directly. Look leaves what it pictured open, so later steps have to close it, while LookAndClose
// makes room for the next popup. AdvertOffers ends the game in its own destructor, before its base
// fixtures are torn down.
class AdvertOffers : public Gallery<StoreTest> {
protected:
    ~AdvertOffers() override { End(); }
};

class Adverts : public Gallery<TutorialTest> {
protected:
    using VideoKind = Engine::IAdDisplay::VideoKind;

    static Engine::IAdDisplay& Display() { return Service<Engine::IAdDisplay>(); }
};

TEST_F(Adverts, Videos) {
    OpenMapAt(20);
    Display().ShowVideo(VideoKind::Rewarded, [](bool) {});
    Look("rewarded", 1);
    Play("wait DemoVideo/collect");
    Look("rewarded-at-the-end");
    Play("tap DemoVideo/collect\ngone DemoVideo");
    Display().ShowVideo(VideoKind::Interstitial, [](bool) {});
    Look("interstitial", 3);
    // The interstitial has to be gone before the survey is asked for; the 60 frames give it time
    // to leave.
    Play("key Escape\nframes 60");
    Display().ShowSurvey([](bool) {});
    Look("survey", 1);
}

TEST_F(Adverts, BelowTheBoard) {
    Tests::FakeSession session; // offline there are none
    // session is a local of the test body and dies before the fixture does, hence the explicit
    // End() below.
    GiveService<Connectivity::ISessionWatcher>(session);
    OpenLevel(80, {});
    Display().ShowBanner(Engine::IAdDisplay::BannerSize::Standard, false);
    Display().PlayAudio(true, [](auto) {});
    Look("banner-and-audio", 1);
    End(); // while the session is still there
}

TEST_F(AdvertOffers, Popups) {
    OpenMapAt(40);
    FakePurchases::ReportProducts();
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
    LookAndClose("leaving-the-shop");
    Service<IRemoveAdsReminder>().ShowPopup(TrackingOpenSource{});
    LookAndClose("without-adverts");
}

TEST_F(AdvertOffers, VideosComeLater) {
    // The popup is the one from Popups. What differs is the level, 15 instead of 40, a config
    // without surveys, and products that are not reported.
    GiveConfig(R"({"ads_v2": {"default": {"surveys_enabled": false}}})");
    OpenMapAt(15);
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
    LookAndClose("videos-come-later");
}

TEST_F(Adverts, Questions) {
    OpenMapAt(80);
    Service<GameNotificationPopupManager>().SpawnPopup({}, [] {});
    LookAndClose("may-we-remind");
    Service<GameAppRaterHelper>().TryDisplayRate({}, [] {});
    LookAndClose("rating");
    // The result is kept, though nothing reads it, so that it lives until the picture is taken.
    const auto answer = Service<Rating::IAppRaterPrompt>().Show(true, {});
    Look("rating-alert");
}

TEST_F(Adverts, ReminderQuestionOnAnotherDevice) {
    // The same question as in Questions, but for a save that already has the reward marked as
    // given.
    GivePlayer(R"({"game_notification": {"rewarded": true}})");
    OpenMapAt(80);
    Service<GameNotificationPopupManager>().SpawnPopup({}, [] {});
    Look("may-we-remind-here");
}

TEST_F(Adverts, Banners) {
    OpenMapAt(80);
    auto& banners = Service<IInGameNotificationManager>();
    banners.AddMessage(
        std::make_shared<AchievementGameNotificationMessage>(*Service<IAchievementsModel>().Achievements().front()));
    Look("achievement", 1);
    const auto& goal = Service<DailyGoalManager>().DailyGoalCollectionData().Goals.front();
    // Passing the goal's own Require keeps the message in step with whichever goal comes first in
    // the collection.
    banners.AddMessage(std::make_shared<DailyGoalGameNotificationMessage>(goal, goal->Require, 1));
    Look("daily-goal", 5);
}

} // namespace
} // namespace Lexmoor
