/*
 * Follows achievements from their configuration rows through progress, completion and claims to
 * the screen, the claim cell and the button that show them. A test gives rows, loads the game, and
 * adds progress through the model or the player's statistics. Goals that are reached wait to be
 * claimed, and a claim pays the reward once. Reopen shows what is kept across a restart, and
 * moving the clock shows daily resets, periods and cooldowns. Rows have to be given before Load.
 */
#include "game/contracts/tutorials/Tutorials.h"
#include "game/rewards/achievements/AchievementGuides.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/AchievementsModel.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/rewards/screen/AchievementsListScreenController.h"
#include "game/rewards/screen/CellParts.h"
#include "tests/game/rewards/RewardsTest.h"

#include "framework/core/utils/Format.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/Template.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "platform/ads/AdMediation.h"

namespace Tests {
namespace {

using enum AchievementType;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class AchievementsTest : public RewardsTest {
protected:
    // Level 6 is enough for both goals of a default row that counts levels. Daily goals are
    // switched off so that the lists hold achievements alone.
    AchievementsTest() {
        GivePlayerAtLevel(6);
        GiveConfig(R"({"daily_goals": null})");
    }

    /// Two goals, at 2 and at 5, unless `more` says otherwise.
    static std::string Row(const std::string& id, const std::string& type, const std::string& more = "{}") {
        // The goals are steps that add up: 2, then 2 + 3 = 5. There are more rewards than goals,
        // so a test may lengthen the goals without touching the rewards.
        AttrDic row = Json(
            R"({"enabled": true, "goals": [2, 3], "rewards": [{"gold": 10}, {"gold": 20}, {"gold": 30}, {"gold": 40}],
                               "tid_title": "achievement_wanderer", "tid_decription": "goal_combos"})");
        row.SetValue("id", id);
        row.SetValue("type", type);
        // The changes go in last and can replace any field. The loop's own variable keeps the
        // parsed document alive while it is walked.
        for (const AttrDic changes = Json(more); const auto& [key, value] : changes)
            row.Set(key, value);
        return Documents::ToJson(row);
    }
    void GiveRows(const std::string& rows) { GiveConfig(R"({"achievements": {"achievements": [)" + rows + "]}}"); }

    /// Of such a row, in quotes.
    static std::string Title(const std::string& rank) {
        return '"' + Localized("achievement_wanderer", Localized(rank)) + '"';
    }

    static IAchievementsModel& Model() { return Service<IAchievementsModel>(); }
    static AchievementModel& Get(const std::string& id) { return *Model().GetAchievementById(id); }
    // Goes by type, so each achievement of that type that is counting moves on.
    static void Add(AchievementType type, int value) { Model().IncreaseAchievementProgress(type, value); }
    // In the model's order, which is itself part of what the tests check.
    static std::vector<std::string> Ids() {
        std::vector<std::string> ids;
        for (const auto& achievement : Model().Achievements())
            ids.push_back(achievement->Id);
        return ids;
    }
    static const AchievementsListController& List() {
        return *UI::Screens().TopScreen()->Object().GetInChildren<AchievementsListController>();
    }
    // Marks the explanation as seen beforehand, or it would lie over the screen and take the taps.
    static void OpenAsARegular() {
        Service<ITutorialPopupsHistory>().VisitPopup(AchievementsPopupTutorialController::kHistoryId);
        OpenAchievementsScreen("test");
    }
    // Time jumps without frames, so some frames follow in which the game can notice it.
    void Pass(double seconds) {
        Clock::Current().PassOutsideFrames(seconds);
        Play("frames 35");
    }
};

TEST_F(AchievementsTest, RowsThatCanNotCountAreDropped) {
    // One row for each reason to be dropped: switched off, for a newer version, without goals, not
    // an object, and past its end.
    GiveRows(Row("off", "combos", R"({"enabled": false})") + "," + Row("newer", "combos", R"({"min_version": "999"})") +
             "," + Row("no_goals", "combos", R"({"goals": []})") + ", 5," +
             Row("over", "combos", R"({"start_timestamp": 1, "end_timestamp": 2})") + "," +
             Row("one_reward", "combos", R"({"rewards": [{"gold": 1}], "start_timestamp": 1})"));
    Load();
    EXPECT_THAT(Ids(), ElementsAre("one_reward"));
    // There are two goals but one reward, and a goal without a reward is cut off. A start without
    // an end leaves the period open.
    EXPECT_EQ(Get("one_reward").GoalsTotal(), 1);
}

TEST_F(AchievementsTest, ARowThatCanNotBeReadCostsNoOther) {
    // The middle row has a negative amount, which throws while it is read. The error must stay
    // with that row.
    GiveRows(Row("first", "add_friend") + "," +
             Row("negative", "add_friend", R"({"rewards": [{"gold": -5}, {"gold": 5}]})") + "," +
             Row("last", "add_friend"));
    const ExpectedLog log("A row of achievements can't be read");
    Load();
    EXPECT_THAT(Ids(), UnorderedElementsAre("first", "last"));
    // Two friends reach the first goal, so the surviving rows are not just listed but also count.
    Add(ADD_FRIEND, 2);
    EXPECT_TRUE(Get("first").IsGoalToClaim());
}

TEST_F(AchievementsTest, StatisticsCompleteGoalsWhichPayOnceAndStayClaimed) {
    GiveRows(Row("first", "add_friend") + "," + Row("hints", "use_hint_powerup", R"({"display_order": 1})"));
    Load();
    // Five uses pass both goals, at 2 and at 5, so two banners are shown.
    for (int i = 0; i < 5; ++i)
        Player().PlayerStatistics.OnPowerUpUsed(ResourceType::POWER_UP_HINT);
    EXPECT_THAT(Ids(), ElementsAre("hints", "first"));
    EXPECT_EQ(Banners.Messages.size(), 2u);

    Get("hints").ClaimGoal("0", "hints");
    Reopen();
    // The claim was saved, so after the restart a second one is still refused.
    EXPECT_THROW(Get("hints").ClaimGoal("0", "hints"), GoalAlreadyClaimedException);
    // A goal fed by statistics asks for the total of 5, not for the step of 3.
    EXPECT_EQ(Get("hints").GetCurrentGoalProgress()->AmountRequired(), 5);
    Get("hints").ClaimGoal("1", "hints");
    // The two claims add 10 and 20 to the 100 gold the player had.
    EXPECT_EQ(Owned("gold"), 130);
    // Once everything is claimed, the achievement moves behind the one that is still open.
    EXPECT_THAT(Ids(), ElementsAre("first", "hints"));
    // The completion of the whole is reported before the claim that caused it.
    EXPECT_THAT(Analytics.NamesStartingWith("achievement."),
                ElementsAre("achievement.goal_completed", "achievement.goal_completed",
                            "achievement.goal_reward_claimed", "achievement.completed",
                            "achievement.goal_reward_claimed"));
    EXPECT_EQ(Analytics.Last("achievement.completed").dump(),
              R"({"achievements":{"achievement_id":"hints","achievement_type":"use_hint_powerup","level":6,)"
              R"("category":"achievement","total_goals":2}})");
}

TEST_F(AchievementsTest, EventsAreCountedAcrossGoalsAndRestarts) {
    GiveRows(Row("friends", "add_friend") + "," + Row("points", "event_collect"));
    Load();
    Add(ADD_FRIEND, 4);
    // Gold must not count for the second row; the two event points do, and reach its first goal.
    Player().Resources().Add("gold", 9);
    Player().Resources().Add("event_points", 2);
    Get("friends").ClaimGoal("0", "friends");
    Reopen();
    // Of 4 friends the first goal used 2, which leaves 2 of the 3 for the second. The overall
    // progress below is taken over both goals instead: 4 / 5 = 0.8.
    EXPECT_EQ(Get("friends").GetCurrentGoalProgress()->CurrentAmountToDisplay(), 2);
    EXPECT_EQ(Get("friends").GetCurrentGoalProgress()->AmountRequired(), 3);
    EXPECT_FLOAT_EQ(Get("friends").GetCurrentGoalProgress()->Progress(), 0.8f);
    EXPECT_EQ(Get("points").GetGoalsCompletedNum(), 1);
    Add(ADD_FRIEND, 1);
    // The second goal of friends and the first of points.
    EXPECT_EQ(Model().AchievementsToClaim(), 2);
}

TEST_F(AchievementsTest, SumsCountWhatThePlayerSees) {
    GiveRows(Row("friends", "add_friend") + "," + Row("invitations", "send_invitation"));
    Load();
    Add(ADD_FRIEND, 5);
    Get("friends").ClaimGoal("0", "friends");
    using Sums = AchievementsModelExtensions;
    EXPECT_EQ(Sums::GetValidAchievementsCount(Model()), 2);
    // Two achievements with two goals each. Five friends complete both goals of one of them, and
    // one of these is claimed so far.
    EXPECT_EQ(Sums::GetGoalsCount(Model()), 4);
    EXPECT_EQ(Sums::GetCompletedGoalsCount(Model()), 2);
    EXPECT_EQ(Sums::GetClaimedGoalsCount(Model()), 1);
    Get("friends").ClaimGoal("1", "friends");
    EXPECT_EQ(Sums::GetCompletedAchievementsCount(Model()), 1);
}

TEST_F(AchievementsTest, AGoalMayAskWhatThePlayerOwns) {
    Load();
    const std::int64_t owned = Owned("gold");
    // The amount owned at the start is passed as the base, so 50 more are needed, whatever the
    // player had before.
    const auto condition = GetResourceBalanceCondition(Player(), "saving", {{"gold", 50}}, owned);
    Player().Resources().Add("gold", 20);
    EXPECT_FALSE(condition->ValidateModel(Player()));
    EXPECT_EQ(condition->CurrentAmountToDisplay(), 20);
    // 20 / 50; the 30 below then make it exactly 50, which is enough.
    EXPECT_FLOAT_EQ(condition->Progress(), 0.4f);
    Player().Resources().Add("gold", 30);
    EXPECT_TRUE(condition->ValidateEvent(Player(), {}));
}

TEST_F(AchievementsTest, AGoalThatIsAddedLaterIsClaimedOnce) {
    // Saved when the achievement had one goal, already claimed and marked as completed. The row
    // now has two goals, and level 6 reaches both.
    GivePlayer(R"({"achievements": {"achievements": [{"achievement_id": "levels", "completed": true,
                                                      "goals": [{"goal_id": "0", "completed": true, "claimed": true}]}]}})");
    GiveRows(Row("levels", "game_saga"));
    Load();
    EXPECT_TRUE(Banners.Messages.empty()); // reached while loading
    // The new goal can be claimed despite the old mark, while the first stays claimed.
    Get("levels").ClaimGoal("1", "levels");
    Reopen();
    EXPECT_TRUE(Get("levels").Completed());
    EXPECT_EQ(Model().AchievementsToClaim(), 0);
}

TEST_F(AchievementsTest, ADailyOneCountsAgainRightAfterMidnight) {
    GiveRows(Row("daily", "add_friend", R"({"daily_reset": true})"));
    Load();
    Add(ADD_FRIEND, 5);
    Get("daily").ClaimGoal("0", "daily");
    // The half day crosses midnight while the game runs, so the reset must come without a restart.
    Pass(12 * 3600);
    EXPECT_EQ(Get("daily").GetGoalsCompletedNum(), 0);
    // One friend is not enough; had any of the old five been kept, this would complete the goal
    // again.
    Add(ADD_FRIEND, 1);
    EXPECT_FALSE(Get("daily").IsGoalToClaim());
    Add(ADD_FRIEND, 1);
    EXPECT_EQ(Get("daily").GetGoalsCompletedNum(), 1);
    // The claim from the day before is forgotten as well, so the reward can be earned anew.
    EXPECT_EQ(Get("daily").GetGoalsClaimedNum(), 0);
}

TEST_F(AchievementsTest, ADailyOneComesBackTheNextDayThoughTheClockWasAhead) {
    GiveRows(Row("daily", "add_friend", R"({"daily_reset": true})"));
    // The progress gets a date a month ahead of where the clock goes next.
    SetTime(DateTime(2030, 6, 10, 12));
    Load();
    Add(ADD_FRIEND, 5);
    SetTime(DateTime(2030, 5, 10, 12));
    Reopen();
    // Going back in time is not a new day, so nothing is reset yet.
    EXPECT_EQ(Get("daily").GetGoalsCompletedNum(), 2);
    SetTime(DateTime(2030, 5, 11, 12));
    Reopen();
    // The next day by the corrected clock does reset it. Waiting for the date stored in June would
    // have blocked the reset for a month.
    EXPECT_EQ(Get("daily").GetGoalsCompletedNum(), 0);
}

TEST_F(AchievementsTest, ATimedOneCountsAndShowsOnlyInItsTime) {
    const auto now = DateUtils::NowServerTimestamp();
    // Doubled braces are literal ones for Format. The period opens in 100 seconds and lasts for
    // another 100.
    const std::string times = Format(R"({{"start_timestamp": {0}, "end_timestamp": {1}}})", now + 100, now + 200);
    GiveRows(Row("timed", "add_friend", times) + "," + Row("reached_before", "game_saga", times));
    Load();
    Add(ADD_FRIEND, 2);
    // Neither the friends added early nor the level reached long ago may be claimed before the
    // period opens.
    EXPECT_EQ(Model().AchievementsToClaim(), 0);
    Pass(100);
    OpenAsARegular();
    Play("tap AchievementCell/badge/timer\nexpect \"" + Localized(" achievement_temporal_popup_title") +
         "\"\nframes 30\nkey Escape\nframes 30");
    EXPECT_EQ(List().Count(), 2);
    // The screen is still open when the period ends, so its list has to empty itself.
    Pass(100);
    EXPECT_TRUE(Ids().empty());
    EXPECT_EQ(List().Count(), 0);
}

TEST_F(AchievementsTest, OneRestsNoLongerThoughTheClockWasAhead) {
    GivePlayer(R"({"achievements": {"achievements": [
        {"achievement_id": "videos", "last_goal_progress_increase_timestamp": 4000000000}]}})");
    GiveRows(Row("videos", "video_ads", R"({"in_progress_cooldown": {"cooldown": 600, "max_consecutive": 2}})"));
    Load();
    // The stored time lies far in the future. The rest is limited to the configured 600 seconds
    // rather than reaching up to that time.
    EXPECT_LE(Get("videos").InProgressCooldownSecondsLeft(), 600);
}

TEST_F(AchievementsTest, TheGuidePlaysVideosUntilItsCooldown) {
    GiveVideos();
    GiveRows(
        Row("videos", "video_ads", R"({"goals": [5], "in_progress_cooldown": {"cooldown": 600, "max_consecutive": 2},
                                            "call_to_action_button": {"loading_tid": "achievement_done"}})"));
    Load();
    OpenAsARegular();
    // No video is ready at first, so the guide shows that it is loading.
    Play("wait guide/loading");
    Ads.Become(PlacementState::Ready);
    // Each round plays one video and approves it, which counts as one step. The second reaches the
    // limit of two in a row and starts the cooldown.
    for (const char* steps : {"expect guide/label 0/5\ntap guide", "expect guide/label 1/5\nframes 61\ntap guide"}) {
        Play(steps);
        Ads.Approve();
    }
    // During the cooldown a tap explains the wait and plays nothing.
    Play("expect guide/label \"" + Localized("achievement_guide_button_cooldown") + " 09:59\"\ntap guide\nexpect \"" +
         Localized("achievement_cooldown_title") + "\"\nframes 30\nkey Escape");
    // Progress during the cooldown is not counted, as the 2/5 after it shows.
    Add(VIDEO_ADS, 1);
    EXPECT_EQ(Ads.Plays, 2);

    Pass(600);
    Play("expect guide/label 2/5");
    // With the adverts capped the guide tells the player so and goes inactive.
    Ads.IsCapped = true;
    Play("tap guide\nexpect \"" + Localized("achievement_video_ads_no_ads_description") + "\"");
    EXPECT_EQ(Service<AchievementsGuideManager>().GuideOf(VIDEO_ADS)->GuideState(), AchievementGuide::State::INACTIVE);
}

/// By the adverts' real way.
TEST_F(AchievementsTest, TheGuideComesBackWhenThereAreVideosAgain) {
    // The session has to be given before loading, as the videos are requested by the actual
    // mediation here.
    GiveService<Connectivity::ISessionWatcher>(Session);
    GiveRows(Row("videos", "video_ads", R"({"call_to_action_button": {"icon": ""}})"));
    Load();
    auto& network = Service<Engine::AdMediation>();
    // Set before the screen opens, so the guide finds nothing to offer.
    network.IsSoldOut = true;
    OpenAsARegular();
    PlayFor(5);
    const AchievementGuide& guide = *Service<AchievementsGuideManager>().GuideOf(VIDEO_ADS);
    EXPECT_EQ(guide.GuideState(), AchievementGuide::State::INACTIVE);
    network.IsSoldOut = false;
    // The same guide must recover by itself, with the screen left open.
    PlayFor(15);
    EXPECT_EQ(guide.GuideState(), AchievementGuide::State::READY_TO_ACTIVATE);
}

TEST_F(AchievementsTest, TheScreenPaysAChainLongerThanItsRanksAndHasNoButtonWithoutAGuide) {
    // Four goals, each one step after the other. The button is configured, but this type has no
    // guide, so it stays hidden.
    GiveRows(Row("long", "add_friend", R"({"goals": [1, 1, 1, 1], "call_to_action_button": {"icon": ""}})"));
    Load();
    OpenAsARegular();
    Play("expect AchievementCell/middle/title " + Title("achievement_rookie") + "\nwait middle/bar\nhidden guide");
    Add(ADD_FRIEND, 4);
    // Each claim brings up the next reward; the popup has to be gone before the next tap can reach
    // the cell.
    for (const std::string amount : {"10", "20", "30", "40"})
        Play("tap right/claim\nexpect +" + amount + "\ngone RewardFeedbackPopup");
    Play("wait right/tick\nexpect AchievementCell/middle/title " + Title("achievement_legend") +
         "\ntap header/back\ngone "
         "AchievementsScreen");
    // The four rewards make 100, added to the 100 the player had.
    EXPECT_EQ(Owned("gold"), 200);
    EXPECT_EQ(Analytics.Last("achievement.open")["achievements"]["source"], "test");
}

TEST_F(AchievementsTest, TheScreenOpensAndClosesWithNothingToList) {
    GiveRows("");
    Load();
    OpenAsARegular();
    Play("frames 60");
    EXPECT_FALSE(IsShown("AchievementCell"));
    Play("tap header/back\ngone AchievementsScreen");
}

TEST_F(AchievementsTest, TheScreenExplainsItselfOnceAndWhenAsked) {
    Load();
    // Opened directly, because OpenAsARegular would mark the explanation as seen.
    OpenAchievementsScreen("test");
    Play("tap ok\ngone ok\ntap header/back\ngone AchievementsScreen");
    OpenAchievementsScreen("test");
    Play("wait AchievementsScreen\nframes 30");
    EXPECT_FALSE(IsShown("ok"));
    Play("tap header/info\nwait ok");
}

TEST_F(AchievementsTest, ALessonMayWaitUntilTheyAreOpen) {
    Load();
    // Made by its registered name, as a tutorial asset would make it.
    const auto component = DataAssetRegistry::Current().Make("IsAchievementTutorialComponent");
    auto* waiting = As<Tutorial::ITutorialComponent>(component.get());
    waiting->Start();
    const auto showAScreen = [this] {
        OpenAsARegular();
        Play("wait AchievementsScreen\nframes 30\nkey Escape\ngone AchievementsScreen");
    };
    // Below the level at which achievements open, seeing the screen must not end the lesson.
    Player().LanguagesProgressionData.GetLanguageStoredData("en").Level = 1;
    showAScreen();
    EXPECT_FALSE(waiting->Completed());
    Player().LanguagesProgressionData.GetLanguageStoredData("en").Level = 6;
    // The level alone does not end it either: the screen has to be opened once it is reached.
    EXPECT_FALSE(waiting->Completed());
    showAScreen();
    EXPECT_TRUE(waiting->Completed());
}

TEST_F(AchievementsTest, APartOfACellShowsItsStateAndWhetherItRests) {
    GiveRows(Row("friends", "add_friend", R"({"goals": [2]})") + "," +
             Row("videos", "video_ads", R"({"in_progress_cooldown": {"cooldown": 600, "max_consecutive": 2}})"));
    Load();
    Template parts("parts", R"(
object parts {
    object picture {
        Image
        AchievementsListCellVisualStateImage { inProgress: "icons/trophy", pendingClaim: "icons/person" }
    }
    object resting { AchievementsListCellVisualStateActive { resetTypes: Cooldown } }
})");
    const SceneObject& made = parts.Instantiate();
    const auto show = [&](const std::string& id) {
        // Inactive parts are visited too, because one that has hidden itself could otherwise not
        // be shown again.
        for (auto* part : made.GetAllInChildren<IAchievementsCellPart>(Search::WithInactive))
            part->Show({.Achievement = Model().GetAchievementById(id)});
    };
    const Image& picture = *made.GetInChildren<Image>();
    const SceneObject& resting = *FindByPath("parts/resting").at(0);

    show("friends");
    EXPECT_EQ(picture.GetSprite(), Resources::Require<Sprite>("icons/trophy"));
    EXPECT_FALSE(resting.IsActive());
    Add(ADD_FRIEND, 2);
    show("friends");
    EXPECT_EQ(picture.GetSprite(), Resources::Require<Sprite>("icons/person"));
    Get("friends").ClaimGoal("0", "friends");
    show("friends");
    // The template names no picture for a claimed goal, so the image is switched off; the next
    // achievement has to switch it on again.
    EXPECT_FALSE(picture.IsEnabled());
    show("videos");
    EXPECT_TRUE(picture.IsEnabled());
    // The achievement with a cooldown shows this part even before any progress was made.
    EXPECT_TRUE(resting.IsActive());
}

// Starts with two claims waiting, one from the daily goal and one from the row that does not
// reset. The daily achievement has no progress yet.
class ClaimsTest : public AchievementsTest {
protected:
    ClaimsTest() {
        GiveRows(Row("always", "add_friend") + "," + Row("daily", "send_invitation", R"({"daily_reset": true})"));
        // Replaces the null of the base class, so it has to come after that constructor and before
        // Load. A single goal is configured for the day, which makes the choice certain.
        GiveConfig(R"({"daily_goals": {
            "globals": [{"key": "enabled", "value": true}, {"key": "unlock_level", "value": 1},
                        {"key": "start_time", "value": "00:00:00"}, {"key": "goals_per_day", "value": 1}],
            "daily_goals": [{"id": "hint", "type": "use_hint", "require": 1, "duration": 24, "enabled": true,
                             "rewards": {"gold": 7}, "title": "daily_goal_lantern", "desc": "goal_hints"}]}})");
        Load();
        Add(ADD_FRIEND, 2);
        Service<DailyGoalManager>().Progress()->OnPowerUpUsed(ResourceType::POWER_UP_HINT);
    }

    // Placed below the top screen, so that it is found and tapped like a part of that screen.
    static SceneObject& Put(const std::string& path) {
        return Resources::Require<Template>(path)->Instantiate(&UI::Screens().TopScreen()->Object());
    }
};

TEST_F(ClaimsTest, TheClaimCellOffersDailyGoalsFirstAndThenHides) {
    SceneObject& cell = Put("AchievementsClaimCell");
    cell.Get<AchievementsClaimCellController>()->Init();
    Play("expect middle/title \"" + Localized("daily_goal_lantern") +
         "\"\ntap right/claim\nexpect +7\ngone RewardFeedbackPopup\n"
         "expect middle/title " +
         Title("achievement_rookie") + "\ntap right/claim\nexpect +10");
    EXPECT_FALSE(cell.IsActive());
    EXPECT_EQ(Owned("gold"), 117);
}

TEST_F(ClaimsTest, WhatEndsAtMidnightIsNoLongerOffered) {
    // Both waiting claims are taken first, so the invitations added below are the one reason for
    // the cell to show.
    Service<DailyGoalManager>().Progress()->GiveRewards("hint");
    Get("always").ClaimGoal("0", "always");
    Add(SEND_INVITATION, 2);
    SceneObject& cell = Put("AchievementsClaimCell");
    cell.Get<AchievementsClaimCellController>()->Init();
    EXPECT_TRUE(cell.IsActive());
    Pass(12 * 3600);
    // The reset at midnight takes the unclaimed goal away, and the cell must follow without being
    // set up again.
    EXPECT_FALSE(cell.IsActive());
}

TEST_F(ClaimsTest, TheButtonCountsClaimsAndADoubleTapShowsOnePopup) {
    Put("AchievementsButton").SetName("button_under_test");
    Play("expect button_under_test/badge 2\ntap button_under_test\nwait DailyGoalCell");
    std::vector<std::string> rows;
    for (const auto& item : List().Items())
        rows.push_back(item.Achievement ? item.Achievement->Id : item.DailyGoal ? item.DailyGoal->Id : "-");
    EXPECT_THAT(rows, ElementsAre("-", "hint", "daily", "-", "always"));

    int popups = 0;
    // The subscription is held in a variable for as long as the popups are counted.
    const auto counting = UI::Screens().CreatedScreen().Subscribe([&](UIScreen&) { ++popups; });
    auto* reward = FindByPath("DailyGoalCell").at(0)->Get<AchievementsListCellRewardController>();
    reward->Claim();
    // The second call comes before any frame has run, as with a fast double tap. It may neither
    // pay again nor open another popup.
    reward->Claim();
    Play("wait DailyGoalCell/right/tick\nwait RewardFeedbackPopup\ngone RewardFeedbackPopup\nframes 10");
    EXPECT_EQ(popups, 1);
    EXPECT_EQ(Owned("gold"), 107);
    Play("key Escape\nexpect button_under_test/badge 1");
    EXPECT_TRUE(Player().ShowedAchievementsAlert);

    OpenAchievementsScreen("banner"); // over the button, which stays
    Play("wait AchievementsScreen\nframes 30");
    // Claimed while another screen covers the button, whose badge must be right when it comes
    // back.
    Get("always").ClaimGoal("0", "always");
    Play("key Escape\nhidden button_under_test/badge");
}

} // namespace
} // namespace Tests
