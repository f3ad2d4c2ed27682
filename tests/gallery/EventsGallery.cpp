// The page of events, and the timed features.

#include "game/board/level/BaseBoardController.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/catch_the_key/CatchTheKeyFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "game/features/bubble/HintBubbleController.h"
#include "game/features/chest/DelayedChestFeature.h"
#include "game/features/core/FeatureRepetition.h"
#include "game/features/gacha/GachaPoolPopup.h"
#include "game/features/happy_hour/HappyHourFeature.h"
#include "game/features/popups/AnnouncementPopupFeature.h"
#include "game/features/popups/RewardPopupSpotFeature.h"
#include "game/model/levels/LevelModel.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/Fakes.h"
#include "tests/game/SwipeStep.h"
#include "tests/game/map/MapTest.h"

namespace Lexmoor {
namespace {

/// The row of an announcement, whether the game ships it or not.
std::string News(const std::string& id) {
    // Each use closes one key and begins its value: for "looks", the pieces around it join into
    // "title_tid": "news_looks_title". The id goes in as it is, so it must not contain quotes.
    const std::string text = "_tid\": \"news_" + id + "_";
    return R"({"enabled": true, "show_close": true, "frequency": "only_once", "id": ")" + id +
           R"(", "popup_visual": ")" + id + R"(", "title)" + text + R"(title", "header)" + text +
           R"(header", "description)" + text + R"(description", "button)" + text + R"(button"})";
}

/// The clock begins on a Tuesday: the cat is there.
class Events : public Gallery<MapTest> {
protected:
    Events() {
        // The tutorial of the events page counts as seen, so that a tap on the tab leads straight
        // to the page.
        GivePlayer(
            R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    }
    // Videos is a member of this class and is gone before the base fixture's destructor runs, so
    // the game has to end here.
    ~Events() override { End(); }

    void Begin(int level, const std::string& feature) {
        SwitchOn(feature);
        OpenMapAt(level);
        PlayFor(1);
    }
    /// On a Friday. A new event opens by itself.
    void BeginBingo(int level = 60) {
        // Bingo opens its tutorial and then its main screen; both are closed here, so that a test
        // starts from the map with its own state.
        SetDate("2027-03-05T12:00");
        Begin(level, "feature_bingo");
        Play("wait PopupTutorial_FeatureVariant\ntap ok\ngone PopupTutorial_FeatureVariant\n"
             "frames 20\nkey Escape\ngone BingoMainScreen");
    }
    void WinNextLevel() {
        Map().PlayNextLevel();
        WaitForWheel();
        // HasLevel is asked first, because the last word can end the level and there would be no
        // board left to ask.
        while (Scene().HasLevel() && Scene().Board().RemainingWords() > 0)
            Play(Tests::SwipeStep(Scene().Board().OpenWords().front()->Word) + "\nframes 40");
        Play("wait next_button");
    }

    Tests::FakeRewardedAds Videos;
};

TEST_F(Events, Locked) {
    // Only the first tutorial is finished and the map is at level 20, too early for events.
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial"]}})");
    OpenMapAt(20);
    Play("tap events_tab\nwait events");
    Look("locked");
}

TEST_F(Events, Cat) {
    Begin(50, "rediz_feature");
    auto& cat = Service<RedizFeature>();
    // A new event opens by itself.
    Play("wait PopupTutorial_RedizFeatureVariant");
    Look("tutorial", 1);
    Play("tap ok\ngone PopupTutorial_RedizFeatureVariant");
    // The fields are written directly, so nothing on screen follows until MilestonesPointsUpdate
    // is called. The pictures go through 29 points, then 36, then 75 with all of them claimed.
    cat.Milestones.LastClaimedMilestoneGoal = 21;
    cat.Milestones.MilestonePoints = 29;
    cat.Milestones.MilestonesPointsUpdate();
    Look("eating");
    cat.Milestones.MilestonePoints = 36;
    cat.Milestones.MilestonesPointsUpdate();
    Look("full");
    cat.Milestones.LastClaimedMilestoneGoal = cat.Milestones.MilestonePoints = 75;
    cat.Milestones.MilestonesPointsUpdate();
    Look("grown");
    // No update call this time: the popup is closed, and the card on the events page is opened
    // with the new numbers.
    cat.Milestones.LastClaimedMilestoneGoal = 9;
    cat.Milestones.MilestonePoints = 15;
    Play("key Escape\ngone RedizFeaturePopup\ntap events_tab\nwait EventFeatureCard");
    Look("page");
}

TEST_F(Events, RepeatOffer) {
    Begin(50, "rediz_feature");
    auto& cat = Service<RedizFeature>();
    // Everything is claimed and one reset is done, so opening the cat again leads to the offer to
    // repeat. The tutorial is marked as shown to keep it from coming first.
    cat.Milestones.LastClaimedMilestoneGoal = cat.Milestones.MilestonePoints = 75;
    cat.Milestones.CurrentAmountOfResetsDone = 1;
    cat.ShowedTutorial = true;
    cat.OpenMainPopup("test");
    Play("wait FeatureRepeatPopup");
    Look("repeat", 1);
}

TEST_F(Events, Bingo) {
    // One fake stands behind all three interfaces, so a single call to Become changes what each of
    // them reports.
    GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(Videos);
    BeginBingo();
    auto& bingo = Service<BingoFeature>();
    bingo.Progress().BallsAmount = 12;
    Play("tap events_tab\nwait EventFeatureCard");
    Look("page", 1);
    bingo.OpenMainPopup("test");
    Play("wait BingoMainScreen");
    Look("collecting", 1);
    // 28 balls fill the cage. Writing the number is not enough; BallsAmountUpdate makes the open
    // screen follow.
    bingo.Progress().BallsAmount = 28;
    bingo.Balls.BallsAmountUpdate();
    Look("full", 1);
    Play("tap card/start\ntap first/select");
    Look("cards", 1);
    Play("tap selection/play\nframes 1000");
    Look("playing");
    bingo.Balls.AddExtraBalls(0);
    Play("wait BingoPayOrVideoPopup");
    // The video becomes ready only while the popup is already open, so the picture shows that the
    // popup takes notice.
    Videos.Become(PlacementState::Ready);
    Look("more balls", 2);
}

TEST_F(Events, BingoWithTwoCards) {
    BeginBingo();
    auto& bingo = Service<BingoFeature>();
    bingo.Progress().BallsAmount = 28;
    bingo.Progress().SelectedCardsIds = {0, 3};
    bingo.OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap selection/play\nframes 1500");
    Look("two cards");
    // Taken by value, since marking numbers works on the same cards. Every number of card 3 is
    // marked, which wins whatever the card holds.
    const auto card = bingo.Cards.CardsList()[3];
    for (const int number : card)
        bingo.Cards.SelectedNumber(number, 3);
    Play("wait BingoSuccessAnimationPopup\nframes 100");
    Look("won", 1);
}

TEST_F(Events, BingoAfterALevel) {
    BeginBingo(61);
    // One short of the 28 that fill the cage, so the level won next completes it.
    Service<BingoFeature>().Progress().BallsAmount = 27;
    WinNextLevel();
    Look("full cage", 3);
}

TEST_F(Events, BingoIsAnnouncedAfterALevel) {
    // The day before the Friday on which BeginBingo starts, so that bingo is announced but not yet
    // open.
    SetDate("2027-03-04T12:00");
    Begin(61, "feature_bingo");
    WinNextLevel();
    Look("preview", 1);
}

TEST_F(Events, Key) {
    SetDate("2027-03-04T12:00");
    Begin(60, "feature_catch_the_key");
    Map().PlayNextLevel();
    Play("wait CatchTheKeyStartPopup");
    Look("start", 1);
    // The start popup has to be gone before points are given, as the next picture is of the board.
    Play("tap ok\ngone CatchTheKeyStartPopup");
    auto& key = Service<CatchTheKeyFeature>();
    key.RewardPoint(false);
    key.RewardPoint(true);
    Look("board", 1);
    Play("tap CatchTheKeyButton\nwait CatchTheKeyEventPopup\nframes 120");
    Look("proverb", 1);
    Service<CatchTheKeyFeature>().ShowTutorial();
    Play("wait TutorialSlides");
    LookAndClose("explained");
    Play("tap CatchTheKeyEventPopup/close\ngone CatchTheKeyEventPopup");
    // The popup was closed before the language changes, so it is built anew in Arabic when it
    // opens again.
    Speak("ar");
    Play("tap CatchTheKeyButton\nwait CatchTheKeyEventPopup\nframes 60");
    Look("in Arabic", 1);
}

TEST_F(Events, HappyHour) {
    SetDate("2027-03-02T12:00");
    Begin(70, "feature_happy_hour");
    // Asked for directly, as if a level had just been finished.
    Service<HappyHourFeature>().TryShowPopup({}, OfferPopupSpotType::OnAfterLevel, false);
    Play("wait HappyHourPopup");
    Look("offer", 1);
    Play("tap HappyHourPopup/close\ngone HappyHourPopup");
    Map().PlayNextLevel();
    WaitForWheel();
    Look("board", 1);
    // The message needs a running spot, because the pointer is dereferenced; happy hour must
    // therefore have started by now.
    Service<IInGameNotificationManager>().AddMessage(
        std::make_shared<HappyHourNotificationMessage>(*Service<HappyHourFeature>().RunningSpot()));
    Look("ends-soon", 1);
}

TEST_F(Events, Chest) {
    GiveService<IRewardedAdsManager>(Videos);
    Begin(70, "feature_delayed_chest");
    Map().PlayNextLevel();
    WaitForWheel();
    PlayFor(1);
    // Reports the same open word as found until a chest turns up. No tile is filled by a swipe, so
    // the level does not have to be long enough.
    while (Service<DelayedChestFeature>().GetChestState() == DelayedChestFeature::ChestState::NoChest)
        Scene().Board().OnWordFoundSignal(*Scene().Board().OpenWords().front());
    Play("wait ConfirmationRewardPopup");
    LookAndClose("first");
    Look("locked", 1);
    // Must come before the tap, so that the popup can offer a video.
    Videos.Become(PlacementState::Ready);
    Play("tap DelayedChestButton\nwait ConfirmationRewardAdPopup");
    LookAndClose("for a video");
    // The time in the background outlasts the chest's lock.
    Play("background 700");
    PlayFor(1);
    Look("open", 1);
}

TEST_F(Events, SmallPopups) {
    for (const char* feature : {"feature_announcement_popup", "feature_reward_popup_spot", "feature_gacha"})
        SwitchOn(feature);
    // The order matters: the first announcement comes up by itself after loading. Both are shown
    // only once, so the call further down gets the second.
    GiveConfig(R"({"feature_announcement_popup": {"announcements": [)" + News("events") + ", " + News("looks") + "]}}");
    GivePlayerAtLevel(90);
    Load();
    Play("wait AnnouncementPopup"); // by itself
    LookAndClose("events");
    Service<IAnnouncementPopupFeature>().TryShowAnnouncementPopup({}, false);
    Play("wait AnnouncementPopup");
    LookAndClose("looks");
    GachaPoolEntryListPopupController::Show("gacha_tiles");
    Play("wait GachaPoolEntryListPopup");
    LookAndClose("gacha");
    Service<IRewardPopupSpotFeature>().TryShowRewardPopup({}, OfferPopupSpotType::OnAfterLevel, false);
    Play("wait RewardPopup");
    LookAndClose("gift");
    // Videos is not given to the game in this test, so the bubble's popup appears without a video
    // to offer.
    PushPopup<HintBubbleInfoPopupController>(
        HintBubbleInfoPopupController::kTemplate,
        [](HintBubbleInfoPopupController& popup) { popup.Init(ResourceType::POWER_UP_HINT); });
    Play("wait HintBubbleInfoPopup");
    Look("bubble-without-video", 1);
}

} // namespace
} // namespace Lexmoor
