/*
 * Follows a feeding event from its milestone arithmetic to its popup, card and end-of-level icon.
 * The first tests use a bare RedizMilestoneManager; those of CatTest run the game from a map,
 * where the introduction has to be closed or marked as shown before the main popup can be used.
 * Points are mostly written straight into Milestones: MilestonePoints is what was collected,
 * LastClaimedMilestoneGoal how far it has been paid. The popup or a press on the card then turns
 * the difference into prizes, which Owned reads back. Dates decide whether a run is open, over or
 * about to begin.
 */
#include "game/board/level/BaseBoardController.h"
#include "game/collections/CollectionTiles.h"
#include "game/collections/feed_the_cat/RedizPopupController.h"
#include "game/cosmetics/items/VanityItem.h"
#include "game/events/levels/EventLaunchManager.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/model/offers/OfferRecords.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioDevice.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/Figure.h"

#include <gmock/gmock.h>

using namespace Lexmoor;

namespace {

// A manager without the game around it: goals are totals, to be given in ascending order, and
// there are no rewards.
RedizMilestoneManager WithGoals(const std::vector<int>& goals) {
    RedizMilestoneManager manager;
    for (const int goal : goals)
        manager.Milestones.push_back({.Goal = goal, .Id = std::to_string(goal), .RewardVisualId = {}, .Reward = {}});
    return manager;
}

/// The clock begins on a Tuesday, when the cat is there.
class CatTest : public MapTest {
protected:
    // The 100 gold are the base of the sums below: the first meal pays 10 and makes 110, the
    // second 15 and makes 125.
    void Begin() {
        SwitchOn("rediz_feature");
        GivePlayer(R"({"resources": {"gold": 100}})");
        OpenMapAt(50);
        PlayFor(1);
    }
    void CloseIntroduction() {
        Play("wait PopupTutorial_RedizFeatureVariant\nframes 20\nkey Escape\nframes 20\nkey Escape");
        WaitForMap();
    }
    static RedizFeature& Cat() { return Service<RedizFeature>(); }
    /// All is claimed, and another round costs a video or 50 gold.
    void OfferAnotherRound() {
        Begin();
        // Without this the introduction would come instead of the main popup.
        Cat().ShowedTutorial = true;
        RedizMilestoneManager& milestones = Cat().Milestones;
        // Points and claims both stand at the last goal, so nothing is pending; one reset done
        // puts the next round at its price.
        milestones.MilestonePoints = milestones.LastClaimedMilestoneGoal = milestones.Milestones.back().Goal;
        milestones.CurrentAmountOfResetsDone = 1;
        Cat().OpenMainPopup("test");
        Play("wait FeatureRepeatPopup\nframes 60");
    }
};

} // namespace

// Goals are totals, but the active milestone is measured from the last claim on. With 27 points
// and 10 claimed it is 25 - 10 = 15 wide and has 27 - 10 = 17; with 25 claimed it is 20 wide and
// has 2. The third claim does nothing, as 27 is below 45.
TEST(RedizMilestones, AreClaimedInTheirOrder) {
    RedizMilestoneManager cat = WithGoals({10, 25, 45});
    std::vector<int> claimed;
    cat.MilestoneClaimed.Add([&](const RedizMilestone& milestone) { claimed.push_back(milestone.Goal); });
    cat.MilestonePoints = 27;
    cat.ClaimNextMilestone();
    EXPECT_EQ(cat.ActiveMilestoneGoalAmount(), 15);
    EXPECT_EQ(cat.ActiveMilestoneCurrentAmount(), 17);
    cat.ClaimNextMilestone();
    EXPECT_EQ(cat.CurrentAnimalIndex(), 1);
    EXPECT_EQ(cat.ActiveMilestoneGoalAmount(), 20);
    EXPECT_EQ(cat.ActiveMilestoneCurrentAmount(), 2);
    cat.ClaimNextMilestone();
    EXPECT_EQ(claimed, std::vector({10, 25}));
    cat.MilestonePoints = 45;
    EXPECT_FALSE(cat.NeedsMorePointsToClaimMilestones());
    cat.ClaimNextMilestone();
    EXPECT_EQ(claimed, std::vector({10, 25, 45}));
    EXPECT_EQ(cat.CurrentAnimalIndex(), 2) << "it is grown up, however few there are";
}

TEST(RedizMilestones, RepeatAsOftenAsTheTableSays) {
    RedizMilestoneManager cat = WithGoals({10});
    cat.Repetitions = {"free", "video"};
    // One entry for each repetition, indexed by the resets already done: the first is free, the
    // second costs a video or 50 gold. The third Repeat finds no entry and leaves the count at 2.
    cat.RepetitionsCosts = {{}, {{"gold", 50}}};
    cat.MilestonePoints = cat.LastClaimedMilestoneGoal = 10;
    EXPECT_FALSE(cat.IsWatchAdToPlay());
    cat.Repeat();
    EXPECT_EQ(cat.MilestonePoints, 0);
    EXPECT_TRUE(cat.IsWatchAdToPlay());
    EXPECT_EQ(cat.RepetitionCost()["gold"], 50);
    cat.Repeat();
    cat.Repeat();
    EXPECT_EQ(cat.CurrentAmountOfResetsDone, 2);
}

// Each milestone takes 100 on the bar, whatever its width: 27 is two full ones and 2 of the 20
// points up to 45, so 200 + 10. Points beyond the last goal stop at 300.
TEST(RedizMilestones, FillTheBarEvenly) {
    using Bar = RedizFeatureUIProgressComponentController;
    const auto milestones = WithGoals({10, 25, 45}).Milestones;
    EXPECT_EQ(Bar::CalculateProgressBarVisualProgressValue(27, milestones), 210);
    EXPECT_EQ(Bar::CalculateProgressBarVisualProgressValue(30, milestones), 225);
    EXPECT_EQ(Bar::CalculateProgressBarVisualProgressValue(99, milestones), 300);
}

TEST(CollectionTiles, HoldAShareOfTheBoard) {
    // The share of all tiles is rounded with halves going to the even number, raised to the
    // minimum and cut to the free tiles: 2.5 gives 2 and 3.5 gives 4, while 1.2 is raised to 3 and
    // cut to the 2 that are free.
    const struct {
        size_t all, free;
        float share;
        int atLeast, amount;
    } cases[] = {{30, 20, 0.1f, 2, 3}, {25, 20, 0.1f, 1, 2}, {35, 20, 0.1f, 1, 4}, {12, 2, 0.1f, 3, 2}};
    for (const auto& [all, free, share, atLeast, amount] : cases)
        EXPECT_EQ(CollectionTilesModifier::GetCollectibleAmount(all, free, share, atLeast), amount) << all;
}

/// Also on an events page that is open as it comes.
TEST_F(CatTest, ComesToWhoeverHasItsLevel) {
    SwitchOn("rediz_feature");
    // At level 45 the run is open but the card still names a level to reach; Begin uses 50, where
    // the feature can be played.
    OpenMapAt(45);
    PlayFor(1);
    EXPECT_TRUE(Cat().Schedule.IsScheduleRunning());
    EXPECT_EQ(Cat().CardState(), FeatureCardState::UnlockAt);
}

TEST_F(CatTest, ShowsItsTimeFromTheFirstFrame) {
    Begin();
    CloseIntroduction();
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup");
    EXPECT_NE(TextOf("header/time/value"), "0s");
}

TEST_F(CatTest, IsFedOnTheBoardAndPaysOnce) {
    Begin();
    Map().PlayNextLevel();
    WaitForWheel();
    EXPECT_GE(Cat().TilesModified, 3);

    Play("key Escape");
    WaitForMap();
    // One short of the first goal of 9, so that RewardPoint completes the meal.
    Cat().Milestones.MilestonePoints = 8;
    Cat().RewardPoint();
    Cat().ShowedTutorial = true;
    Cat().OpenMainPopup("test");
    // The gold is there before the box is collected, and reopening the game with the box
    // uncollected must not pay again.
    PlayUntil([] { return Owned("gold") == 110; });
    Play("wait RewardsAnimationPopupView\nframes 60");
    Reopen();
    PlayFor(1);
    EXPECT_EQ(Owned("gold"), 110);
    EXPECT_EQ(Cat().Milestones.LastClaimedMilestoneGoal, 9);
    EXPECT_EQ(Cat().Milestones.MilestonePoints, 9);
}

/// The first opening of a session has yet to load the figure. This one has no sound for its joy.
TEST_F(CatTest, RejoicesBeforeItGivesAnythingAlsoWhenItHasJustCome) {
    GiveConfig(R"({"rediz_feature": {"schedule": {"sounds_kid": ["cat_purr_kitten"]}}})");
    Begin();
    const Tests::ExpectedLog log("Sound not found for Rediz Event animation.");
    const int opened = Service<OfferPopupSpotPlayerData>().DailyEventOpen;
    Cat().Milestones.MilestonePoints = 9;
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup");
    const Figure* cat = nullptr;
    // The figure is missing until it has loaded, so it is looked up in each frame. If the box came
    // first, the second condition would end the wait and the check after 1.5 seconds would fail.
    PlayUntil([&cat] {
        cat = FindByPath("RedizFeaturePopup/scene/cat").at(0)->GetInChildren<Figure>();
        return (cat && cat->Clip() == "happy") || IsShown("RewardsAnimationPopupView");
    });
    PlayFor(1.5);
    EXPECT_FALSE(IsShown("RewardsAnimationPopupView"));
    Play("wait RewardsAnimationPopupView/collect\nframes 30\ntap RewardsAnimationPopupView/collect\n"
         "gone RewardsAnimationPopupView\nframes 30");
    EXPECT_EQ(Owned("gold"), 110);
    EXPECT_EQ(Service<OfferPopupSpotPlayerData>().DailyEventOpen, opened + 1) << "an offer may come with it";
}

TEST_F(CatTest, BringsAnOfferOnlyAfterTheMealThatWaitedForIt) {
    Begin();
    CloseIntroduction();
    // A reference to the live counter, of which before keeps a copy. The count has to stand still
    // while the box is open and rise by one when it is gone.
    const int& offers = Service<OfferPopupSpotPlayerData>().DailyEventOpen;
    const int before = offers;
    Cat().Milestones.MilestonePoints = 9;
    Cat().OpenMainPopup("test");
    Play("wait RewardsAnimationPopupView/collect\nframes 30");
    EXPECT_EQ(offers, before);
    Play("tap RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView\nframes 30");
    EXPECT_EQ(offers, before + 1);
}

/// Without a server, and in a run with three meals, of which the second gives nothing.
TEST_F(CatTest, ShowsWhatItsRunHas) {
    GiveConfig(R"({"rediz_feature": {
        "milestones": [{"id": "meal_1", "goal": 9, "reward_visual_id": "1", "reward": {"gold": 10}},
                       {"id": "meal_2", "goal": 21, "reward_visual_id": "1", "reward": {}},
                       {"id": "meal_3", "goal": 36, "reward_visual_id": "2", "reward": {"gold": 20}}],
        "schedule": {"milestones": ["meal_1", "meal_2", "meal_3"], "collection_is_active": false}}})");
    Begin();
    CloseIntroduction();
    Cat().Milestones.MilestonePoints = 8;
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup\nframes 30");
    const auto picture = [](const std::string& path) {
        return FindByPath(path).at(0)->Get<Image>()->GetSprite()->GetTexture()->Name();
    };
    EXPECT_EQ(picture("scene/bowl"), "rediz_event_food_container_3") << "nearly full";
    EXPECT_TRUE(IsShown("meal/reward"));
    EXPECT_TRUE(IsShown("steps/step3"));
    EXPECT_FALSE(IsShown("steps/step4"));
    // Marked as claimed by hand, so the ninth point opens no box but moves the popup on to meal_2,
    // which has no reward to show.
    Cat().Milestones.LastClaimedMilestoneGoal = 9;
    Cat().RewardPoint();
    EXPECT_FALSE(IsShown("meal/reward"));
}

TEST_F(CatTest, GivesOneBoxAfterAnotherScreenHasHiddenIt) {
    Begin();
    CloseIntroduction();
    Cat().Milestones.MilestonePoints = 9;
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup\nframes 5");
    // Covers the popup five frames in, before its box has come; on return the claim must go on
    // once and not start a second time.
    PushAlone("SettingsPopup");
    Play("wait SettingsPopup\nframes 5\nkey Escape\nwait RewardsAnimationPopupView\nframes 20");
    EXPECT_EQ(UI::Screens().StackSize(), 3u) << "the menu, the cat and a box";
    EXPECT_EQ(Owned("gold"), 110);
}

TEST_F(CatTest, IsQuietWhileAnotherScreenHidesIt) {
    Begin();
    CloseIntroduction();
    // SDL reads the variable when its audio starts, so it has to be set before the device is made;
    // the dummy driver needs no hardware.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const AudioDevice loudspeaker;
    const auto isHeard = [sounds = Cat().Run().SoundsAnimationIds[0]] {
        return std::ranges::any_of(sounds, &Audio::IsPlaying);
    };
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup\nframes 60");
    PushAlone("SettingsPopup");
    for (int frames = 0; frames < 600; ++frames) {
        Frame({});
        ASSERT_FALSE(isHeard()) << frames;
    }
    Play("key Escape\ngone SettingsPopup");
    // Hearing one again shows that the silence came from the screen above and not from a lack of
    // sounds.
    PlayUntil(isHeard);
}

/// The window was minimized in that moment.
TEST_F(CatTest, CanBeLeftAlsoWhenAnotherWeekBeginsWhileItRejoices) {
    Begin();
    CloseIntroduction();
    Cat().Milestones.MilestonePoints = 9;
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup");
    // The same weekday a week later lies in another run, so the meal being celebrated belongs to
    // one that is over.
    LetDaysPass(7);
    PlayFor(2);
    Play("key Escape\ngone RedizFeaturePopup");
}

/// The cat's next visit, which is on its way from then on, brings meals. On its eve its card is to be seen.
TEST_F(CatTest, GivesTheTileThatItsCardHasPromisedWhenItHasGone) {
    SetDate("2027-01-20T12:00");
    Begin();
    CloseIntroduction();
    // Enough for two tiles. The run ends as Thursday begins; the first tile is collected at that
    // moment, the second on Sunday, the eve of the next run, and each press gives one.
    Cat().Milestones.MilestonePoints = 21;
    for (const auto& [date, tile] :
         {std::pair{"2027-01-21T00:00", "tile_mackerel"}, {"2027-01-24T12:00", "tile_wool"}}) {
        SetDate(date);
        PlayFor(1);
        EXPECT_EQ(Cat().CardState(), FeatureCardState::CollectInactive) << date;
        Cat().OnPressCard();
        EXPECT_EQ(Owned(tile), 1);
    }
    EXPECT_EQ(Cat().CardState(), FeatureCardState::Preview);
    EXPECT_FALSE(Cat().CollectionModeIsActive()) << "the next one's";
}

TEST_F(CatTest, PromisesMealsOnceItsTilesAreWon) {
    SetDate("2027-01-20T12:00");
    Begin();
    Cat().ShowedTutorial = true;
    RedizMilestoneManager& milestones = Cat().Milestones;
    milestones.MilestonePoints = milestones.LastClaimedMilestoneGoal = milestones.Milestones.back().Goal;
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup\nframes 30\ntap card/main");
    // The rewards of the meals: the first two are the 10 and 15 gold that a round of meals pays
    // elsewhere, so the tiles are out of the list.
    const char* const amounts[] = {"+10", "+15", "+20", "+30", "+1"};
    for (int step = 1; step <= 5; ++step)
        EXPECT_EQ(TextOf("milestones/steps/step" + std::to_string(step)), amounts[step - 1]);
}

/// The last visit's progress is kept until the next one begins.
TEST_F(CatTest, SpeaksOfItsNextVisitOnTheEve) {
    SetDate("2027-02-09T12:00");
    Begin();
    CloseIntroduction();
    RedizMilestoneManager& milestones = Cat().Milestones;
    milestones.MilestonePoints = milestones.LastClaimedMilestoneGoal = milestones.Milestones.back().Goal;
    milestones.CurrentAmountOfResetsDone = 1;
    // Sunday, a day before the run of Monday 15 February, which gives tiles; the points of the
    // last run are still stored.
    SetDate("2027-02-14T12:00");
    PlayFor(1);
    ASSERT_EQ(Cat().CardState(), FeatureCardState::Preview);
    EXPECT_TRUE(Cat().CollectionModeIsActive());
    Cat().OpenMainPopup("test");
    Play("wait RedizFeaturePopup\nframes 30");
    EXPECT_FALSE(IsShown("RedizFeaturePopup/collection"));
    EXPECT_FALSE(IsShown("scene/bowl")) << "which the last one has emptied";
    // With the five tiles owned the coming run has nothing to collect, so it turns to meals.
    for (const char* tile : {"tile_mackerel", "tile_wool", "tile_paw", "tile_tabby", "tile_moonlit"})
        Player().Resources().Set(tile, 1);
    Reopen();
    PlayFor(1);
    EXPECT_FALSE(Cat().CollectionModeIsActive()) << "there is none to win";
}

TEST_F(CatTest, HasACardThatShinesUntilThePlayerLeavesThePage) {
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    SetDate("2027-02-14T12:00");
    Begin();
    const auto shines = [this] {
        Play("frames 2");
        return FindByPath("EventFeatureCard").at(0)->Get<StandardEventCardController>()->HasAlert();
    };
    EventsScreenManager::OpenEventsScreen();
    Settle();
    EXPECT_FALSE(shines());
    SetDate("2027-02-15T00:00");
    PlayFor(1);
    EXPECT_TRUE(shines());
    Service<EventsScreenManager>().OnScheduleStarted(); // another event begins: the page makes its cards again
    EXPECT_TRUE(shines());

    UI::Screens().PopAll();
    // Leaving the page and returning is what puts the light out; a rebuilt page alone must not.
    EventsScreenManager::OpenEventsScreen();
    Settle();
    EXPECT_FALSE(shines());
}

/// The week of the tiles has gone, whose first meal takes less than the next one's.
TEST_F(CatTest, KeepsItsPrizeAlsoBeforeAWeekWithHigherGoals) {
    GiveConfig(R"({"rediz_feature": {"milestones": [
        {"id": "meal_1", "goal": 30, "reward_visual_id": "1", "reward": {"gold": 10}},
        {"id": "tile_1", "goal": 9, "reward_visual_id": "1", "reward": {"tile_mackerel": 1, "gold": 20}}]}})");
    SetDate("2027-01-20T12:00");
    Begin();
    ASSERT_TRUE(Cat().CollectionModeIsActive());
    // Nine points pay for the tile but not for the meal at 30, so judging the old run by the next
    // one's goals would lose the prize.
    Cat().Milestones.MilestonePoints = 9;
    SetDate("2027-01-21T00:00");
    PlayFor(1);
    EXPECT_EQ(Cat().CardState(), FeatureCardState::CollectInactive);
    Cat().OnPressCard();
    EXPECT_EQ(Owned("tile_mackerel"), 1);
    SetDate("2027-01-24T12:00");
    PlayFor(1);
    EXPECT_EQ(Cat().Milestones.NextMilestone()->Goal, 30) << "the next one's";
}

/// The next one gives tiles, of which none has been won. This one's bar has a picture of its own.
TEST_F(CatTest, GivesWhatIsLeftAndSaysGoodbyeWhenItsTimeEndsMeanwhile) {
    // The fakes are locals, so End has to stop the game before they go out of scope.
    Tests::FakeSession session;
    Tests::FakeConnectivity connectivity;
    GiveService<Connectivity::ISessionWatcher>(session);
    GiveService<Connectivity::IConnectivityWatcher>(connectivity);
    GiveConfig(R"({"rediz_feature": {"schedule": {"milestone_progress_fill": "rediz_event_progress_bar_bg"}}})");
    SetDate("2027-02-10T12:00");
    Begin();
    Cat().ShowedTutorial = true;
    // Covers two goals. The first box is open when midnight ends the run, and the second has to be
    // claimed from the card: 100 + 10 + 15 = 125.
    Cat().Milestones.MilestonePoints = 30;
    Cat().OpenMainPopup("test");
    Play("wait RewardsAnimationPopupView/collect\nframes 30");
    EXPECT_EQ(FindByPath("meal/bar/slider/track/fill").at(0)->Get<Image>()->GetColor(), kWhite);
    SetDate("2027-02-11T00:00");
    const std::string collect = "wait RewardsAnimationPopupView/collect\nframes 30\n"
                                "tap RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView\nframes 30\n";
    Play("frames 60\n" + collect + "tap card/main\n" + collect);
    EXPECT_EQ(Owned("gold"), 125);
    EXPECT_FALSE(IsShown("RedizFeaturePopup/collection"));
    EXPECT_EQ(TextOf("card/message_title"), Localized("rediz_event_over_title"));
    Play("tap card/main\ngone RedizFeaturePopup");
    End();
}

/// The excursion's levels have numbers of their own, which the campaign has left behind.
TEST_F(CatTest, IsFedOnceInEachLevelOfAnExcursion) {
    SetDate("2026-12-30T12:00");
    Begin();
    CloseIntroduction();
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200\ntap EventMap/play");
    WaitForWheel();
    EXPECT_GT(Cat().TilesModified, 0);
    Scene().Board().LevelWin();
    Play("wait next_button");
    // The same level again after its win: its fish were given, so none are laid.
    Scene().ReplayCurrentLevel();
    EXPECT_EQ(Cat().TilesModified, 0);
}

TEST_F(CatTest, ShowsAtALevelsEndWhatTheNextRoundTakes) {
    Begin();
    CloseIntroduction();
    Cat().Milestones.LastClaimedMilestoneGoal = 54;
    // Only the last meal, from 54 to 75, is open, so one claim empties the icon.
    Cat().Milestones.MilestonePoints = 75;
    Map().PlayNextLevel();
    WaitForWheel();
    Scene().Board().LevelWin();
    const std::string icon = "RedizFeatureEndLevelIcon/button";
    Play("wait " + icon + "/claim\nframes 30\ntap " + icon +
         "\nwait RewardsAnimationPopupView/collect\nframes 30\ntap RewardsAnimationPopupView/collect\n"
         "gone RewardsAnimationPopupView\nframes 30\nkey Escape\nwait " +
         icon);
    for (const char* sign : {"/claim", "/alert", "/bar"})
        EXPECT_FALSE(IsShown(icon + sign)) << "all is claimed";
    Cat().Milestones.Repeat();
    EXPECT_EQ(TextOf(icon + "/bar"), "0/9");
}

TEST_F(CatTest, PaysWhatWasLeftWhenItHasGone) {
    Begin();
    // Enough for the first two meals; each press on the card pays one, and a third press has
    // nothing to give.
    Cat().Milestones.MilestonePoints = 30;
    PlayFor(1);
    // 260000 seconds are a little over three days, from Tuesday to Friday, when the run is over.
    Play("background 260000"); // three days
    PlayFor(2);
    EXPECT_FALSE(Cat().Schedule.IsScheduleRunning());
    Reopen();
    WaitForMap();
    PlayFor(1);
    EXPECT_EQ(Cat().CardState(), FeatureCardState::CollectInactive);
    Cat().OnPressCard();
    EXPECT_EQ(Owned("gold"), 110);
    Cat().OnPressCard();
    EXPECT_EQ(Owned("gold"), 125);
    Cat().OnPressCard();
    EXPECT_EQ(Owned("gold"), 125);
    EXPECT_EQ(Cat().CardState(), FeatureCardState::Finished);
}

TEST_F(CatTest, GivesThePiecesThatItsBoxShows) {
    SwitchOn("feature_gacha");
    Begin();
    Cat().ShowedTutorial = true;
    // The reward stands for pieces still to be drawn: two gacha_tiles become two pieces, whatever
    // their names, and none of the gacha_tiles are kept.
    Cat().Milestones.Milestones.front().Reward = {{"gacha_tiles", 2}};
    Cat().Milestones.MilestonePoints = 9;
    Cat().OpenMainPopup("test");
    Play("wait RewardsAnimationPopupView");
    std::int64_t pieces = 0;
    for (const auto& [name, amount] : Player().Resources())
        pieces += name.ends_with(VanityItem::kPieceSuffix) ? amount : 0;
    EXPECT_EQ(pieces, 2);
    EXPECT_EQ(Owned("gacha_tiles"), 0);
}

TEST_F(CatTest, IsFedAgainFromTheMomentThatIsPaidFor) {
    OfferAnotherRound();
    Play("expect FeatureRepeatPopup/description \"" + Localized("rediz_repeat_description") + "\"");
    // Clicked directly and checked without another frame: the price is taken and the points are
    // cleared at once.
    FindByPath("FeatureRepeatPopup/buy").at(0)->Get<Button>()->clicked();
    EXPECT_EQ(Owned("gold"), 50);
    EXPECT_EQ(Cat().Milestones.MilestonePoints, 0);
}

TEST_F(CatTest, KeepsItsOfferWhileTheBackKeyClosesTheShopAboveIt) {
    OfferAnotherRound();
    // Ten gold cannot pay the 50, so buying opens the shop. The last Escape comes after it has
    // gone and must not close the offer.
    Player().Resources().Set("gold", 10);
    FindByPath("FeatureRepeatPopup/buy").at(0)->Get<Button>()->clicked();
    Play("wait StoreScreen\nframes 30\nkey Escape\nframes 30\nkey Escape\ngone StoreScreen\nframes 30\n"
         "key Escape\nframes 30");
    EXPECT_TRUE(IsShown("FeatureRepeatPopup"));
}

TEST_F(CatTest, OffersTheNextRoundAlsoToWhoeverHasSkippedItsVideo) {
    Tests::FakeRewardedAds videos;
    Tests::FakeSession session;
    Tests::FakeConnectivity connectivity;
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(videos);
    GiveService<Connectivity::ISessionWatcher>(session);
    GiveService<Connectivity::IConnectivityWatcher>(connectivity);
    OfferAnotherRound();
    videos.Become(PlacementState::Ready);
    Play("tap FeatureRepeatPopup/watch_too");
    // The failed video must leave the button usable: the second tap plays again without a new
    // Ready.
    videos.OnError();
    Play("tap FeatureRepeatPopup/watch_too");
    EXPECT_EQ(videos.Plays, 2);
    End();
}

TEST_F(CatTest, OffersTheNextRoundForAVideoAloneWhereItHasNoPrice) {
    Tests::FakeRewardedAds videos;
    Tests::FakeSession session;
    Tests::FakeConnectivity connectivity;
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(videos);
    GiveService<Connectivity::ISessionWatcher>(session);
    GiveService<Connectivity::IConnectivityWatcher>(connectivity);
    // Without a price there is no buy button, and the video is offered by watch rather than
    // watch_too; the approved video raises the resets from 1 to 2.
    GiveConfig(R"({"rediz_feature": {"globals": {"repetitions_costs": []}}})");
    OfferAnotherRound();
    EXPECT_FALSE(IsShown("FeatureRepeatPopup/buy"));
    videos.Become(PlacementState::Ready);
    Play("tap FeatureRepeatPopup/watch");
    videos.Approve();
    Play("gone FeatureRepeatPopup");
    EXPECT_EQ(Cat().Milestones.CurrentAmountOfResetsDone, 2);
    End();
}

TEST_F(CatTest, TakesItsOfferAndNothingElseWithItWhenItGoes) {
    OfferAnotherRound();
    SetDate("2027-02-01T00:00");
    PlayFor(2);
    EXPECT_FALSE(IsShown("FeatureRepeatPopup"));
    EXPECT_EQ(Owned("gold"), 100);
}

/// In the week in which the cat gives tiles, two of the prizes differ.
TEST_F(CatTest, GivesMealsToWhoeverHasAllItsTiles) {
    SetDate("2027-01-19T12:00");
    GivePlayer(R"({"resources": {"tile_mackerel": 1, "tile_wool": 1, "tile_paw": 1, "tile_tabby": 1}})");
    Begin();
    EXPECT_TRUE(Cat().CollectionModeIsActive());
    // Reaching the last goal makes all the prizes pending, and the loop claims them in order. A
    // tile already owned stays at 1 instead of becoming 2.
    Cat().Milestones.MilestonePoints = Cat().Milestones.Milestones.back().Goal;
    while (Cat().Milestones.PendingMilestone())
        Cat().Milestones.ClaimNextMilestone();
    EXPECT_EQ(Owned("tile_moonlit"), 1);
    EXPECT_EQ(Owned("tile_mackerel"), 1) << "it is theirs already";
    Reopen();
    PlayFor(1);
    EXPECT_TRUE(Cat().CollectionModeIsActive()) << "it has just been completed";

    // Four weeks after the first run, again a week of tiles; as all five are owned, meals are
    // served.
    SetDate("2027-02-16T12:00");
    PlayFor(1);
    EXPECT_FALSE(Cat().CollectionModeIsActive());
    EXPECT_EQ(Cat().Milestones.NextMilestone()->Reward["gold"], 10);
    // With nothing left to claim the mode must not fall back to tiles when the game reopens.
    Cat().Milestones.MilestonePoints = Cat().Milestones.LastClaimedMilestoneGoal = 75;
    Reopen();
    PlayFor(1);
    EXPECT_FALSE(Cat().CollectionModeIsActive()) << "also after the last meal";
}
