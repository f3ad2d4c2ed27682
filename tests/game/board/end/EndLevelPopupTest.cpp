/*
 * Plays a board from its last swipe through the end popup to the next level or the map, and checks
 * what the player owns, what the bars show and what a new start finds. Services and globals are
 * given first; then Open brings the board, GiveStars sets a starting balance, Win swipes the
 * level's words and returns once the popup is on the stack, and Play runs a script of taps and
 * waits. Rewards and the way onward come from the ModeWithPopups object that the fixture puts into
 * the board's handlers.
 */
#include "game/board/end/EndLevelNeighbours.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/hud/TopBarView.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/board/end/EndLevelTest.h"
#include "tests/support/Warnings.h"

#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr auto kStars = ResourceType::STAR_POINTS;
constexpr auto kPoints = ResourceType::TRAVEL_POINTS;
constexpr auto kGold = ResourceType::GOLD;
constexpr const char* kOpenTheBox = "tap RewardsAnimationPopupView/open\ntap RewardsAnimationPopupView/collect\n";

/// With effects, and without.
class StarPopupTest : public EndLevelTest, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Effects, StarPopupTest, testing::Bool());

TEST_P(StarPopupTest, PointsBecomeStarsAndTheNextLevelComesOnce) {
    Open();
    Player().Settings.VisualEffectsEnabled = GetParam();
    GiveStars(150);
    Win();
    // Taken before the popup pays out: the same number must turn up in the player's resources
    // while the board's own count falls to 0.
    const std::int64_t points = Points();
    EXPECT_EQ(Player().HighestLevelNotCompleted(), kLevel + 1);
    Play("key Escape\nexpect \"" + Localized("level_complete_subtitle", 50) + "\"\nwait next_button");
    EXPECT_EQ(Owned(kPoints), points);
    EXPECT_EQ(Points(), 0);
    EXPECT_EQ(Owned(kStars), 153);
    // At 3 stars a level the box of level 40 stands at 120 stars and that of 55 at 165, so 153
    // stars show as 153 - 120 = 33 of 165 - 120 = 45.
    EXPECT_EQ(TextOf("star_bar/count"), "33/45") << "from the box of level 40 to that of level 55";
    EXPECT_EQ(TextOf("chapter_bar/count"), "10/20");

    // Only the first of these three calls may count: a second one would skip a level, and GoHome
    // would leave the board.
    Popup()->OnNextLevel();
    Popup()->OnNextLevel();
    Popup()->GoHome();
    WaitForWheel();
    EXPECT_EQ(Board().Level().Level, kLevel + 1);
    Play("tap top_bar/home\nwait MoreButtonPopup");
}

class WheelsButton : public Component, public IEndLevelSpinningWheelButton {
    void SetEndLevelSource() override {}
    bool ShowButtonAtEndLevel() const override { return true; }
    void OnAnimationFinished() override {}
};

struct WheelsButtonSource : Object, IEndLevelWidgetSource {
    EndLevelPlace Place() const override { return EndLevelPlace::SPINNING_WHEEL; }
    std::shared_ptr<Template> EndLevelWidget(const BaseBoardController&) const override {
        return std::make_shared<Template>("wheels", "use wheels \"widgets/square-button\" {\nWheelsButton\n}");
    }
};

TEST_F(EndLevelTest, TheWheelsButtonTakesTapsOnceItCanBeSeen) {
    static WheelsButtonSource source;
    GiveService<IEndLevelWidgetSource>(source);
    Open();
    Registry::Current().Add<WheelsButton>("WheelsButton");
    Win();
    Play("frames 30");
    // It looks the button up anew at each call, and at(0) throws if there is none, so a missing
    // button can't pass for one without an obstacle.
    const auto obstacle = [] { return ObstacleTo(*FindByPath("right_icons/wheels").at(0)); };
    EXPECT_NE(obstacle(), "");
    Play("wait next_button\nframes 60");
    EXPECT_EQ(obstacle(), "");
}

TEST_F(EndLevelTest, ATapLightsTheStarsAtOnceAndTheBackKeyGoesHome) {
    Open();
    Win();
    Play("frames 40\ntap EndLevelStarPopup/skip\nframes 130");
    EXPECT_TRUE(Popup()->AlreadyComplete());
    EXPECT_TRUE(IsShown("star_bar") && IsShown("chapter_bar"));
    // Once everything is shown the back key leaves the board; in the first test it comes too early
    // for that.
    Play("key Escape");
    PlayUntil([this] { return !IsOnBoard(); });
}

TEST_F(EndLevelTest, WhatFollowsWaitsForTheScreenThatThePlayerHasOpened) {
    Open();
    Win();
    Play("frames 40");
    // The popup must not run to its end unseen beneath this screen, however long it stays. Closing
    // it lets the sequence go on to the next button.
    PushAlone(StandInScreen::kTemplate);
    PlayFor(10);
    EXPECT_FALSE(Popup()->AlreadyComplete());
    Play("key Escape\nwait next_button");
}

TEST_F(EndLevelTest, AMistakeCostsAStar) {
    Open();
    GiveStars(150);
    Swipe("STOP");
    Swipe("TOP");
    Swipe("TPS");
    Swipe("POT");
    Play("wait next_button");
    EXPECT_GT(Owned(kStars), 150);
    EXPECT_LT(Owned(kStars), 153);
}

TEST_F(EndLevelTest, ARepeatedLevelEarnsNothing) {
    Open(kLevel - 5);
    // With 164 the player is one star short of the 165 for the box of level 55, so even a single
    // star wrongly earned would reach it.
    GiveStars(164);
    Win();
    Play("wait medal\nwait next_button");
    EXPECT_EQ(Owned(kStars), 164);
    EXPECT_EQ(Owned(kPoints), 0);
}

TEST_F(EndLevelTest, WithoutARewardAheadThereIsNoStarBarAndALastLevelLeadsToTheMap) {
    Open();
    // Level 60 has the last box, at 3 * 60 = 180 stars, so with 180 nothing lies ahead for the bar
    // to show.
    GiveStars(180);
    // CanPlayNextLevel now answers no, so the popup leaves for the map by itself, without a tap.
    Popups().GoesOn = false;
    Win();
    Play("wait chapter_bar\nhidden star_bar");
    PlayUntil([this] { return !IsOnBoard(); });
    EXPECT_EQ(Owned(kStars), 183);
}

// AwayDuringStars comes back to the same popup. ClosedDuringStars and ClosedBeforeOpening go to
// the background and then start anew. KilledAfterATimedSave starts anew after a save made while
// playing, without going to the background.
enum class Break { None, AwayDuringStars, ClosedDuringStars, ClosedBeforeOpening, KilledAfterATimedSave };

/// With stars and without, and how the player's attention ends.
class BoxTest : public EndLevelTest, public testing::WithParamInterface<std::tuple<bool, Break>> {};
INSTANTIATE_TEST_SUITE_P(Ends, BoxTest,
                         testing::Combine(testing::Bool(),
                                          testing::Values(Break::None, Break::AwayDuringStars, Break::ClosedDuringStars,
                                                          Break::ClosedBeforeOpening, Break::KilledAfterATimedSave)));

TEST_P(BoxTest, ABoxPaysOnce) {
    const auto [hasStars, pause] = GetParam();
    GiveGlobals(hasStars ? R"({"star_widget": true})" : R"({"star_widget": false})");
    GivePlayerAtLevel(55);
    Open(55);
    // 163 + 3 = 166 passes the 165 of the box at level 55. Without stars it is the level itself
    // that earns the box.
    GiveStars(163);
    const std::int64_t gold = Owned(kGold);
    Win();
    const std::int64_t points = Points();

    if (pause == Break::ClosedBeforeOpening)
        Play("wait RewardsAnimationPopupView/open");
    if (pause == Break::KilledAfterATimedSave)
        Service<IGameSaver>().SaveLocalGameInBackground();
    else if (pause != Break::None)
        Play("background 1");
    // After a new start no one taps the box, yet the gold below is the same: the reward must
    // already be in the save by then, and opening the box must not add it a second time.
    if (pause != Break::None && pause != Break::AwayDuringStars)
        StartGame();
    else
        Play(std::string(kOpenTheBox) + "wait next_button");

    EXPECT_EQ(Owned(kGold), gold + 40);
    EXPECT_EQ(Owned(kPoints), points);
    EXPECT_EQ(Owned(kStars), hasStars ? 166 : 163);
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 56);
}

TEST_F(EndLevelTest, AKillLosesNoWonLevel) {
    Open();
    Win();
    const std::int64_t points = Points();
    StartGame();
    // The new start does not yet count the win. But the board of that level, pushed again, goes on
    // to the popup without a single swipe, so nothing has to be played twice.
    EXPECT_EQ(Player().HighestLevelNotCompleted(), kLevel);

    Push(kLevel);
    UseRealPopups();
    Play("wait next_button");
    StartGame();
    EXPECT_EQ(Player().HighestLevelNotCompleted(), kLevel + 1);
    EXPECT_EQ(Owned(kPoints), points);
}

TEST_F(EndLevelTest, WithoutStarsTheChapterCarriesItsBoxes) {
    GiveGlobals(R"({"star_widget": false})");
    Open();
    Player().Settings.VisualEffectsEnabled = false;
    Win();
    Play("expect chapter_bar/count \"" + Localized("level_complete_progress_v2_plural", 10, 20) +
         "\"\nwait next_button");
    // The chapter from 41 to 60 has its boxes at 55 and 60; the one at 40 belongs to the chapter
    // before.
    EXPECT_EQ(FindByPath("chapter_bar/rewards").at(0)->ChildCount(), 2u);
    Play("tap next_button");
    WaitForWheel();

    // Emptied only now, for the second win: without a box in the chapter the popup complains and
    // hides the bar, but still lets the player go home.
    Popups().Rewards.clear();
    const Tests::ExpectedLog complaint("At least we should have one reward per chapter");
    Win();
    Play("wait next_button\nhidden chapter_bar\ntap home_button");
    PlayUntil([this] { return !IsOnBoard(); });
}

TEST_F(EndLevelTest, OnlyTheBoxAtAChaptersEndSaysSo) {
    GiveGlobals(R"({"star_widget": false})");
    GivePlayerAtLevel(59);
    Popups().Rewards = {{59, 40}, {60, 75}};
    Open(59);
    Win();
    Play("wait RewardsAnimationPopupView/open");
    EXPECT_EQ(TextOf("RewardsAnimationPopupView/title"), Localized("reward_between_level_title"));
    Play(std::string(kOpenTheBox) + "wait next_button\nframes 30\ntap next_button");
    WaitForWheel();
    Win();
    Play("wait RewardsAnimationPopupView/open");
    EXPECT_EQ(TextOf("RewardsAnimationPopupView/title"), Localized("reward_chapter_title"));
}

TEST_F(EndLevelTest, AChapterWhoseLastLevelHasNoBoxIsComplainedOf) {
    GiveGlobals(R"({"star_widget": false})");
    Popups().Rewards = {{55, 40}};
    Open();
    const Tests::ExpectedLog complaint(
        "Last level of the chapter 60 should have a reward. Last reward found at level 55");
    Win();
    Play("wait next_button");
    EXPECT_EQ(FindByPath("chapter_bar/rewards").at(0)->ChildCount(), 1u);
}

TEST_F(EndLevelTest, AnAchievementIsClaimedInThePopupAndStaysClaimed) {
    GiveConfig(R"({"achievements": {"achievements": [{
        "id": "wanderer", "type": "game_saga", "enabled": true, "achievement_icon": "goals/signpost",
        "tid_title": "achievement_wanderer", "tid_decription": "goal_reach_level",
        "goals": [10, 15], "rewards": [{"gold": 25}, {"gold": 50}]}]}})");
    // Winning level 9 brings the player to level 10, the first of the two goals, which pays 25
    // gold.
    GivePlayerAtLevel(9);
    Open(9);
    const auto toClaim = [] { return Service<IAchievementsModel>().AchievementsToClaim(); };
    ASSERT_EQ(toClaim(), 0);
    Win();
    Play("wait achievements/claim\nframes 40");
    const int before = toClaim();
    const std::int64_t gold = Owned(kGold);
    Play("tap achievements/claim\nwait RewardFeedbackPopup\ngone RewardFeedbackPopup\nbackground 1");
    StartGame();
    EXPECT_EQ(toClaim(), before - 1);
    EXPECT_EQ(Owned(kGold), gold + 25);
}

TEST_F(EndLevelTest, TheBonusWordsRewardIsOfferedAfterTheLevel) {
    Open();
    // A reward costs 5 words: the popup shows 5 of 5 although there are 7, and 7 - 5 = 2 stay for
    // the next one.
    LXResourcesUtils::SetResource(Player(), ResourceType::BONUS_WORD, 7);
    const std::int64_t gold = Owned(kGold), reward = Player().BonusWordsRewardAmount();
    Win();
    Play("expect BonusWordsPopup/count \"" + Localized("bonus_words_amount_collected", 5, 5) +
         "\"\nhidden BonusWordsPopup/close\nframes 30\ntap "
         "BonusWordsPopup/collect\n"
         "tap RewardsAnimationPopupView/collect\ngone BonusWordsPopup\ntap next_button");
    WaitForWheel();
    EXPECT_EQ(Owned(kGold), gold + reward);
    EXPECT_EQ(Owned(ResourceType::BONUS_WORD), 2);
    EXPECT_EQ(Player().BonusWordsProgression, 1);
}

TEST_F(EndLevelTest, TheBoardsPopupsListBonusWordsAndLeadHome) {
    Open();
    Play("tap top_bar/home\nhidden MoreButtonPopup/dictionary\nframes 30\nkey Escape\ngone MoreButtonPopup");
    // SPOT fits the letters but is none of the level's own words, so it counts as a bonus word, 1
    // of 5. Only now does the home popup offer the dictionary, which was hidden before.
    Swipe("SPOT");
    Play("frames 60\ntap top_bar/bonus_words\nexpect BonusWordsPopup/cells \"SPOT\"\nexpect \"" +
         Localized("bonus_words_amount_collected", 1, 5) +
         "\"\nframes 30\n"
         "tap BonusWordsPopup/close\ngone BonusWordsPopup");
    Play("tap top_bar/home\nframes 30\ntap MoreButtonPopup/dictionary\nframes 10");
    EXPECT_EQ(UI::Screens().TopScreen()->Get<StandInScreen>()->Words, std::vector<std::string>{"SPOT"});
}

TEST_F(EndLevelTest, ATapWhileAWordArrivesOpensOneBonusWordsPopup) {
    Open();
    Button& button = Board().TopBar().BonusWordsButton();
    button.clicked();
    button.clicked();
    Play("wait BonusWordsPopup\nframes 30");
    EXPECT_EQ(FindByPath("BonusWordsPopup").size(), 1u);
    Play("tap BonusWordsPopup/close\ngone BonusWordsPopup\nframes 5\ntap top_bar/home\nwait MoreButtonPopup");
}

class FakeInterstitials : public Object, public IInterstitialAdsManager {
public:
    AdPermission CanVideoBePlayed(AdsSource, InterstitialAdSpot, bool) override { return {}; }
    void LoadVideo(AdsSource) override {}
    bool PlayVideo(AdsSource, InterstitialAdSpot spot, ScreenCallback) override {
        return spot == InterstitialAdSpot::EndLevelBefore;
    }
    void OnLevelEnded(AdsSource) override {}
    AdTypeState InterstitialAdState() const override { return _state; }
    // _state already has its new value when the change is reported, and exchange hands on the old
    // one. The second argument is the parameter, so the order of evaluation does not matter.
    void Become(AdTypeState state) { OnVideoAdsStateUpdate(std::exchange(_state, state), state); }

private:
    AdTypeState _state = AdTypeState::Idle;
};

struct WithAdverts {
    FakeInterstitials Adverts;
    Tests::FakeRewardedAds AdsGlobals;
};

// WithAdverts is the first base, so both fakes are built before the fixture's game and destroyed
// after it, and the services given by reference stay valid.
class AdvertTest : protected WithAdverts, public EndLevelTest {
protected:
    void SetUp() override {
        AdsGlobals.MinLevel = 2; // every global: also the seconds to wait
        GiveService<IInterstitialAdsManager>(Adverts);
        GiveService<IAdsGlobals>(AdsGlobals);
        Open();
        GiveStars(150);
        Win();
        Play("wait EndLevelStarPopup/spinner");
    }
};

TEST_F(AdvertTest, TheSequenceWaitsForAnAdvert) {
    Adverts.Become(AdTypeState::Showing);
    // 4 seconds are longer than the 2 of the globals, so it is the showing advert that holds the
    // sequence, not the wait for one.
    PlayFor(4);
    EXPECT_EQ(Owned(kStars), 150);
    Adverts.Become(AdTypeState::Idle);
    Play("wait next_button");
    EXPECT_EQ(Owned(kStars), 153);
}

TEST_F(AdvertTest, AnAdvertThatComesTooLateDoesNotStartTheSequenceAgain) {
    const Tests::ExpectedLog timeOut("Tried to play a videoAd in End Level Popup but failed");
    // 3 seconds are past the limit of 2: the popup gives up and logs it. A sequence started again
    // by the late advert would end at 156 stars.
    PlayFor(3);
    Adverts.Become(AdTypeState::Showing);
    Adverts.Become(AdTypeState::Idle);
    Play("wait next_button\nframes 120");
    EXPECT_EQ(Owned(kStars), 153);
}

} // namespace
} // namespace Lexmoor
