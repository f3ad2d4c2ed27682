// What comes to the help of a player on the board.

#include "game/board/level/BaseBoardController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Offers.h"
#include "game/features/bubble/HintBubbleController.h"
#include "game/features/chest/DelayedChestFeature.h"
#include "game/features/happy_hour/HappyHourFeature.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "tests/game/Fakes.h"
#include "tests/game/engagement/Banner.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/ui/canvas/Image.h"

using namespace Lexmoor;

namespace {

/// Videos that are always there, and mostly pay at once.
struct GenerousVideos : IRewardedAdsManager {
    bool IsRewardedVideoCapped(AdsSource) override { return false; }
    bool IsVideoLoaded(AdsSource) override { return true; }
    void LoadRewardedVideo(AdsSource) override {}
    // While State is IDLE the approval runs inside this very call, so a caller has its reward
    // before the function returns. The exchange empties OnRewardApproved first, so one approval
    // pays once, and a callback may set a new one without its being wiped afterwards. In another
    // state the callback stays stored, and the test has to call it itself.
    void PlayRewardedVideo(AdsSource) override {
        if (State == RewardState::IDLE)
            std::exchange(OnRewardApproved, {})();
    }
    int GetRemainingAds(AdsSource) override { return 1; }
    int GetMaxAds(AdsSource) override { return 0; }
    void RefillAds(AdsSource) override {}
    RewardState RewardedAdsState() const override { return State; }

    /// Any other lets the next video last.
    RewardState State = RewardState::IDLE;
};

class PowerUpFeatures : public MapTest {
protected:
    // Asks for the cost anew at each call, so a discount that starts or ends shows in the next
    // result. Tests keep an earlier result and compare it with a later one.
    static std::int64_t HintPrice() {
        return LXResourcesUtils::PowerUpCost(ResourceType::POWER_UP_HINT).CostPool["gold"];
    }

    // A member and not a local, so it outlives the test body and TearDown while the game may still
    // hold it as a service.
    GenerousVideos Videos;
};

} // namespace

TEST_F(PowerUpFeatures, CostLessInAHappyHour) {
    SetDate("2027-03-02T12:00"); // a Tuesday
    SwitchOn("feature_happy_hour");
    OpenMapAt(70);
    PlayFor(1);
    const std::int64_t price = HintPrice();
    auto& happyHour = Service<HappyHourFeature>();
    // The day is right, but the spot is tied to its place: the same call is refused at the start
    // of a level and accepted after one.
    EXPECT_FALSE(happyHour.TryShowPopup({}, OfferPopupSpotType::OnStartLevel, false));
    EXPECT_TRUE(happyHour.TryShowPopup({}, OfferPopupSpotType::OnAfterLevel, false));
    Play("wait HappyHourPopup\ntap HappyHourPopup/close\ngone HappyHourPopup");
    // Thirty percent off in whole numbers. Multiplying comes before dividing, since 7 / 10 alone
    // would be 0.
    EXPECT_EQ(HintPrice(), price * 7 / 10);
    EXPECT_FALSE(happyHour.TryShowPopup({}, OfferPopupSpotType::OnAfterLevel, true)) << "one at a time";
    // The running hour has to come back from what was saved: the price is still the lower one
    // after the game has opened again.
    Reopen();
    PlayFor(1);
    EXPECT_EQ(HintPrice(), price * 7 / 10);
    // These are seconds, thus half an hour away, on top of the time already played. That is enough
    // to end the discount, and the refusal below shows that a new hour does not follow at once.
    Play("background 1800");
    PlayFor(2);
    EXPECT_EQ(HintPrice(), price);
    EXPECT_FALSE(Service<HappyHourFeature>().TryShowPopup({}, OfferPopupSpotType::OnAfterLevel, true)) << "it rests";
}

TEST_F(PowerUpFeatures, AreOfferedForLessOnlyUntilTheHappyHourEnds) {
    SetDate("2027-03-02T12:00");
    SwitchOn("feature_happy_hour");
    OpenMapAt(70);
    PlayFor(1);
    EXPECT_TRUE(Service<HappyHourFeature>().TryShowPopup({}, OfferPopupSpotType::OnAfterLevel, false));
    Play("wait HappyHourPopup\nframes 30");
    // One minute past the half hour that the offer lasts. The popup is still open and has to close
    // by itself, for nothing taps it here.
    SetDate("2027-03-02T12:31");
    Play("gone HappyHourPopup");
}

TEST_F(PowerUpFeatures, CostLessInAHappyHourThatAPreparedPlayerTries) {
    SetDate("2027-03-02T12:00");
    SwitchOn("feature_happy_hour");
    // The start is noon UTC on 2 March, the date set above, so the spot has only just begun. Its
    // 100000 seconds are 27 hours, 46 minutes and 40 seconds and end on 3 March at 15:46:40. It
    // therefore outlasts the reopening but not the jump to 4 March.
    GivePlayer(R"({"happy_hour": {"last_spots": [{"start_ts": 1803988800, "spot_id": -2147483647}],
        "test_spot": {"duration": 100000, "discount_percent": 50,
                      "items": ["hint_power_up", "definition_power_up"]}}})");
    OpenMapAt(70);
    ASSERT_TRUE(Service<HappyHourFeature>().RunningSpot());
    // The spot lists this power-up, too, and still gives no discount on it, so being listed is not
    // enough.
    EXPECT_EQ(Service<HappyHourFeature>().DiscountOf(ResourceType::POWER_UP_DEFINITION), 0) << "it keeps its price";
    const std::int64_t price = HintPrice();
    Reopen();
    EXPECT_EQ(HintPrice(), price);
    SetDate("2027-03-04T12:00");
    // Here the first price read was already the halved one, so the full price is twice as much.
    // This holds only while the full price is even: 75 could not come back from any whole half.
    EXPECT_EQ(HintPrice(), price * 2);
}

/// On Thursdays for a video.
TEST_F(PowerUpFeatures, CostLessUntilAVideosHourHasCountedDown) {
    constexpr const char* kEndsSoon = "GUIGameNotification/safe_area/happy_hour";
    Tests::FakeRewardedAds videos;
    // One object stands behind both interfaces, so the state set by Become and the approval given
    // later belong to the same video.
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(videos);
    // With no hints owned, the button has a price to show, which the loop at the end compares with
    // the real one.
    GivePlayer(R"({"resources": {"hint_power_up": 0}})");
    SetDate("2027-03-04T12:00");
    SwitchOn("feature_happy_hour");
    OpenMapAt(70);
    const std::int64_t price = HintPrice();
    videos.Become(PlacementState::Ready);
    EXPECT_TRUE(Service<HappyHourFeature>().TryShowPopup({}, OfferPopupSpotType::OnAfterLevel, false));
    Play("wait HappyHourPopup\nframes 30\ntap HappyHourPopup/watch");
    // The discount waits for this approval; tapping "watch" alone does not start it. The hour
    // therefore begins some seconds after 12:00.
    videos.Approve();
    WaitForWheel(); // the video leads on to the next level
    EXPECT_EQ(HintPrice(), price / 2);
    EXPECT_FALSE(IsShown(kEndsSoon));
    // About four minutes are left now, and the notice that was still hidden above has to appear.
    SetDate("2027-03-04T12:56");
    Play(std::string("wait ") + kEndsSoon);
    // The hour began a little after 12:00, so at 13:00 just those seconds remain. If it began at
    // 12:00:08, fewer than 8 would be left after the two frames.
    SetDate("2027-03-04T13:00");
    Play("frames 2");
    // atoi gives 0 for a text that does not start with a number, so the check for more than 0 also
    // catches an empty label.
    const int seconds = std::atoi(TextOf("hint_button/discount").c_str());
    EXPECT_GT(seconds, 0);
    EXPECT_LT(seconds, 60);
    // The comparison runs each time the condition is asked, also in the round in which the
    // discount disappears. A label that lagged behind the real price would fail there.
    PlayUntil([] {
        EXPECT_EQ(TextOf("hint_button/price/amount"), std::to_string(HintPrice()));
        return !IsShown("hint_button/discount");
    });
    EXPECT_EQ(HintPrice(), price);
    // The videos object is a local and is destroyed before the fixture is, so the game has to end
    // while it still exists.
    End();
}

TEST_F(PowerUpFeatures, AreReportedWhenATableWithoutItsHappyHourComes) {
    SetDate("2027-03-02T12:00");
    SwitchOn("feature_happy_hour");
    // The spot began ten seconds before the noon set above, so it is running when the map opens.
    GivePlayer(R"({"happy_hour": {"last_spots": [{"start_ts": 1803988790, "spot_id": 1}]}})");
    OpenMapAt(70);
    PlayFor(2);
    auto& happyHour = Service<HappyHourFeature>();
    ASSERT_TRUE(happyHour.RunningSpot());
    // Declared before the new table is handed over and kept to the end of the scope, so it covers
    // both InitWithConfig and the frames after it.
    const Tests::ExpectedLog log("Stopping Happy Hour without valid spot for Id: 1");
    happyHour.InitWithConfig(Json(R"({
        "globals": {"enabled": true, "minimum_level": 66, "minimum_version": "", "booster_countdown_enabled": false,
            "booster_countdown_time": 0, "end_message_countdown_enabled": false, "end_message_countdown_time": 0},
        "popup_globals": {"background": "", "default_icon": "", "predownload_assets": false},
        "spots": [], "popup_icons": []})"));
    PlayFor(2);
}

TEST_F(PowerUpFeatures, ComeInABubble) {
    GiveService<IRewardedAdsManager>(Videos);
    SwitchOn("feature_hint_bubble");
    OpenMapAt(70);
    Map().PlayNextLevel();
    WaitForWheel();
    auto& bubbles = Service<IHintBubbleSpawnController>();
    ASSERT_TRUE(bubbles.TrySpawnBubble(Scene()));
    // Escape leaves the board while the bubble is out. Its visuals must hide before the board is
    // gone, and a bubble lost this way does not hold up the next, as the second spawn shows.
    Play("frames 30\nkey Escape\nframes 3\nwait HintBubble\nhidden HintBubble/visuals\ngone board");
    WaitForMap();
    Map().PlayNextLevel();
    WaitForWheel();
    ASSERT_TRUE(bubbles.TrySpawnBubble(Scene()));
    PlayFor(5);
    // The videos are idle, so "watch" is paid at once. Only after this does the next spawn have to
    // wait.
    Play("tap HintBubble\nwait HintBubbleInfoPopup\ntap watch\ngone HintBubbleInfoPopup");
    PlayUntil([] { return FindByPath("HintBubble").empty(); });
    EXPECT_FALSE(bubbles.TrySpawnBubble(Scene())) << "the next one takes its time";
}

TEST_F(PowerUpFeatures, ComeInTheirTimeThoughTheClockWasAhead) {
    GiveService<IRewardedAdsManager>(Videos);
    SetDate("2027-03-02T12:00"); // a Tuesday, a month before what was noted
    for (const char* feature : {"feature_hint_bubble", "feature_happy_hour", "feature_delayed_chest"})
        SwitchOn(feature);
    // All three times are noon UTC on 2 April, 31 days after the date set above. Taken literally,
    // they would hold each feature back for a month.
    GivePlayer(R"({"bubble_hint": {"last_spawn_ts": 1806667200}, "delayed_chest": {"last_appear_ts": 1806667200},
                   "happy_hour": {"last_spots": [{"start_ts": 1806667200, "spot_id": 1}]}})");
    OpenMapAt(70);
    auto& happyHour = Service<HappyHourFeature>();
    EXPECT_TRUE(happyHour.RunningSpot());
    // A time in the future counts as if it were now: what remains is one full wait of 600 seconds
    // and not 31 days more.
    EXPECT_EQ(Service<DelayedChestFeature>().RemainingWaitSeconds(), 600);
    // A day and a minute later the old spot must be over and the bubble must be free to come, long
    // before the noted April date.
    SetDate("2027-03-03T12:01");
    PlayFor(2);
    EXPECT_FALSE(happyHour.RunningSpot());
    EXPECT_TRUE(Service<IHintBubbleSpawnController>().TryPreload());
}

TEST_F(PowerUpFeatures, WaitInAChest) {
    GiveService<IRewardedAdsManager>(Videos);
    SwitchOn("feature_delayed_chest");
    GivePlayer(R"({"resources": {"gold": 100}})");
    OpenMapAt(70);
    Map().PlayNextLevel();
    WaitForWheel();
    using enum DelayedChestFeature::ChestState;
    auto& chest = Service<DelayedChestFeature>();
    // Gives the number of the word that brought a chest: if the 25th call is the first to return
    // true, the result is 25. The loop stops at 100 without asking again, so 100 means that 99
    // words brought nothing.
    const auto findWords = [&chest] {
        int words = 1;
        while (words < 100 && !chest.OnWordFound())
            ++words;
        return words;
    };
    EXPECT_EQ(findWords(), 25);
    EXPECT_EQ(chest.GetChestState(), ChestLocked);
    PlayFor(2);
    EXPECT_FALSE(chest.OnWordFound()) << "one at a time";

    // Longer than the wait of 600 seconds, so the locked chest has opened by the time the game
    // returns.
    Play("background 700");
    PlayFor(1);
    EXPECT_EQ(chest.GetChestState(), ChestUnlocked);
    chest.GiveReward({}, false);
    // The 100 gold given at the start and 50 out of the chest.
    EXPECT_EQ(Owned("gold"), 150);
    PlayFor(1);
    EXPECT_EQ(findWords(), 100) << "the next one takes its time";
    Play("background 15000");
    // The reference to the chest is used again after the restart, so the feature has to remain the
    // same object throughout.
    Service<AppEvents::IRestarter>().RestartGame();
    PlayFor(1);
    EXPECT_EQ(findWords(), 25) << "after so long the game starts anew";
    // That is 25 hours, more than an unclaimed chest stays.
    Play("background 90000");
    Service<AppEvents::IRestarter>().RestartGame();
    PlayFor(1);
    EXPECT_EQ(chest.GetChestState(), NoChest) << "nobody came for it";
}

/// "Next" goes on in the same board screen.
TEST_F(PowerUpFeatures, ComeToWhoeverReachesTheirLevelWhilePlayingOn) {
    SetDate("2027-03-04T12:00"); // the key's day
    for (const std::string feature : {"feature_delayed_chest", "feature_catch_the_key", "feature_wordrow"}) {
        SwitchOn(feature);
        // For the last name this builds {"feature_wordrow": {"globals": {"minimum_level": 50}}}.
        // Play starts at 49, so each feature is reached by winning one level.
        GiveConfig("{\"" + feature + R"(": {"globals": {"minimum_level": 50}}})");
    }
    OpenMapAt(49);
    PlayFor(1);
    Map().PlayNextLevel();
    WaitForWheel();
    EXPECT_FALSE(IsShown("WordRowWidget"));
    Scene().Board().LevelWin();
    Play("wait next_button\nframes 60\ntap next_button\nwait CatchTheKeyStartPopup\nframes 30\ntap ok\n"
         "gone CatchTheKeyStartPopup\nwait CatchTheKeyButton\nwait WordRowWidget");
    // Raises the signal for the first open word each time, so 25 finds are counted without 25
    // swipes. At least one word must stay open, since front() of an empty list is undefined.
    for (int words = 0; words < 25; ++words)
        Scene().Board().OnWordFoundSignal(*Scene().Board().OpenWords().front());
    Play("wait DelayedChestButton");
}

/// The word that brings it may bring an achievement, too.
TEST_F(PowerUpFeatures, ShowTheFirstChestWithoutABannerOverIt) {
    GiveService<IRewardedAdsManager>(Videos);
    SwitchOn("feature_delayed_chest");
    OpenMapAt(70);
    Map().PlayNextLevel();
    WaitForWheel();
    PlayFor(1);
    // Goes on until the feature itself reports a chest, so the number of words needed is not fixed
    // here. It would not end if the feature were off.
    while (Service<DelayedChestFeature>().GetChestState() == DelayedChestFeature::ChestState::NoChest)
        Scene().Board().OnWordFoundSignal(*Scene().Board().OpenWords().front());
    PlayUntil([] { return IsShown("TravelingBall"); });
    const auto flying = FindByPath("TravelingBall/visual").at(0)->GetAllInChildren<Image>();
    EXPECT_TRUE(std::ranges::any_of(flying, [](const Image* part) { return part->GetSprite() != nullptr; }));
    // Asked for while the ball is still flying. The banner has to wait until the reward popup has
    // been confirmed, and must then still come.
    ShowBanner();
    Play("wait ConfirmationRewardPopup\nframes 60");
    EXPECT_FALSE(IsShown(kBanner));
    Play("tap ConfirmationRewardPopup/confirm\ngone ConfirmationRewardPopup");
    PlayUntil([] { return IsShown(kBanner); });
}

/// It lands before the word's letters do.
TEST_F(PowerUpFeatures, ExplainAFirstChestThatCameWithTheLastWordInTheNextLevel) {
    SwitchOn("feature_delayed_chest");
    OpenMapAt(71); // there is a box behind level 70
    Map().PlayNextLevel();
    WaitForWheel();
    PlayFor(1);
    // Counts words up front so that the last word of this level is the 25th. With 8 words on the
    // board, 17 are reported here and the 8 swipes bring the rest. With 25 or more on the board
    // the chest would come too early.
    for (int before = 25 - Scene().Board().RemainingWords(); before > 0; --before)
        Service<DelayedChestFeature>().OnWordFound();
    while (Scene().Board().RemainingWords() > 0) {
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        Play("frames 40");
    }
    Play("wait next_button\nframes 60\ntap next_button\nwait ConfirmationRewardPopup\nframes 60\n"
         "tap ConfirmationRewardPopup/confirm\ngone ConfirmationRewardPopup");
    Reopen();
    WaitForMap();
    Map().PlayNextLevel();
    WaitForWheel();
    PlayFor(2);
    EXPECT_FALSE(IsShown("ConfirmationRewardPopup")) << "it has been read";
}

/// A chest that is still locked.
class ChestOnBoard : public PowerUpFeatures {
protected:
    // The chest appeared 100 seconds before noon, so with a wait of 600 seconds it opens at
    // 12:08:20. It is still locked when the tests begin and open at 12:10. Player, date and
    // services are in place before the map opens, since the game reads them from there on.
    void SetUp() override {
        GiveService<IRewardedAdsManager>(Videos);
        SwitchOn("feature_delayed_chest");
        SetDate("2027-03-02T12:00");
        GivePlayer(R"({"resources": {"gold": 100}, "delayed_chest": {"last_appear_ts": 1803988700, "chests_spawned": 1,
            "ads_watched": 1, "next_reward": {"gold": 50}, "next_reward_visual_id": "2"}})");
        OpenMapAt(70);
        Map().PlayNextLevel();
        WaitForWheel();
        PlayFor(1);
    }
};

TEST_F(ChestOnBoard, GoesWhenNobodyComesForIt) {
    SetDate("2027-03-02T12:10");
    PlayFor(2);
    EXPECT_TRUE(IsShown("DelayedChestButton/claim"));
    // Two days later, still unclaimed, the open chest has to leave the board.
    SetDate("2027-03-04T12:00");
    PlayFor(2);
    EXPECT_FALSE(IsShown("DelayedChestButton"));
}

TEST_F(ChestOnBoard, LetsOthersComeWhenThereIsNothingInIt) {
    // Replaces the chest from SetUp by one with the same times but no next_reward, so claiming it
    // finds nothing to give.
    Service<DelayedChestFeature>().Parse(
        Json(R"({"delayed_chest": {"last_appear_ts": 1803988700, "chests_spawned": 1, "ads_watched": 1}})"));
    SetDate("2027-03-02T12:10");
    PlayFor(2);
    const Tests::ExpectedLog nothing("expected at least 1 but found 0"), given("Resources were empty");
    Play("tap DelayedChestButton\nframes 5");
    bool comes = false;
    // The callback runs only if the empty chest no longer blocks the queue of popups. It returns
    // false because it shows nothing itself.
    Scene().TryAddExternalPopup([&comes](ScreenCallback) {
        comes = true;
        return false;
    });
    EXPECT_TRUE(comes);
}

TEST_F(ChestOnBoard, OpensAlsoWhenItsTimeEndedDuringItsVideo) {
    // Keeps the video from paying at once, so the approval stays stored until the test calls it
    // below.
    Videos.State = IRewardedAdsManager::RewardState::SHOWING;
    Play("tap DelayedChestButton");
    // On this date an unclaimed chest disappears, as seen above. One whose video is already
    // playing must still pay its 50 gold on top of the 100.
    SetDate("2027-03-04T12:00");
    PlayFor(2);
    Videos.State = IRewardedAdsManager::RewardState::IDLE;
    std::exchange(Videos.OnRewardApproved, {})();
    EXPECT_EQ(Owned("gold"), 150);
}
