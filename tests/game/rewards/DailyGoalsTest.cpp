/*
 * Checks how daily goals are drawn, counted, paid out, renewed and explained. A test sets up its
 * player and goal table, calls Load, then feeds words, wins and used hints straight into the
 * progress model and compares counts by goal id. Moving the clock stands for days going by, and
 * Reopen shows what survives a restart. State is shared through the services of the loaded game,
 * so setup such as GiveGoals has to come before Load. Amounts of gold are totals: the player
 * starts with 100, so one claimed goal of 10 gives 110.
 */
#include "game/contracts/features/Features.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "tests/game/rewards/RewardsTest.h"

#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/ui/tutorials/ITutorialManager.h"

namespace Tests {
namespace {

using enum WordValidationResult;
using Counts = std::map<std::string, int>;

// Stands in for the real wheel service and counts the tickets it is told to give, so that a test
// can tell one ticket from several.
struct FakeWheel : Object, IFreeSpinningWheelTicketsManager {
    std::int64_t TimeLeftToNextFreeSpin() const override { return 0; }
    std::int64_t TimeLeftToFillUpWatchAdAvailable() const override { return 0; }
    void GiveTicket() override { ++Tickets; }
    int Tickets = 0;
};

// The player starts at level 12, above the unlock level of 10 that GiveGoals writes, so goals are
// open right after Load unless a test gives another player.
class DailyGoalsTest : public RewardsTest {
protected:
    DailyGoalsTest() { GivePlayerAtLevel(12); }

    /// Each goal is named after its type, needs 4, and pays 10 gold.
    void GiveGoals(const std::vector<std::string>& types, int perDay, int hours = 24,
                   const std::string& startTime = "06:00:00") {
        std::string rows;
        for (const std::string& type : types)
            rows += Format(
                R"({2}{{"id": "{0}", "type": "{0}", "require": 4, "duration": {1}, "enabled": true, "rewards": {{"gold": 10}},
                                   "extra_data": {{"wordLength": {3}}} }})",
                type, hours, rows.empty() ? "" : ",", type == "complete_x_letters_word" ? 4 : 0);
        GiveConfig(Format(R"({{"daily_goals": {{"daily_goals": [{0}], "globals": [
            {{"key": "enabled", "value": true}}, {{"key": "unlock_level", "value": 10}}, {{"key": "start_time", "value": "{2}"}},
            {{"key": "goals_per_day", "value": {1}}}, {{"key": "notification_milestone", "value": [0.5, 1]}}] }} }})",
                          rows, perDay, startTime));
    }

    static DailyGoalManager& Manager() { return Service<DailyGoalManager>(); }
    // Dereferences the model without a check, so call it only once goals are unlocked; below that
    // level Manager().Progress() is null.
    static DailyGoalsProgressModel& Goals() { return *Manager().Progress(); }
    // Keyed by id, so comparisons do not depend on the order in which the goals were drawn.
    static Counts Progress() {
        Counts counts;
        for (const GoalProgress& goal : Goals().CurrentPlayerProgress())
            counts[goal.Id()] = goal.Progress;
        return counts;
    }
    static void UseHints(int count) {
        while (count-- > 0)
            Goals().OnPowerUpUsed(ResourceType::POWER_UP_HINT);
    }
    // The 5 is the length of the longest word in the level. The level is read anew at each call,
    // so words entered after Win belong to the next level.
    static void Enter(WordValidationResult result, const std::string& word) {
        Goals().OnWordValidated(result, word, Player().CurrentLevel(), 5, GameType::SAGA_MAP);
    }
    static void Win() { Player().LevelCompleted(Player().CurrentLevel(), 3); }
    // The frames after the change of time let the running game notice it, as tests expect a
    // renewal without asking for one.
    void GoTo(int day, int hour) {
        SetTime(DateTime(2030, 5, day, hour));
        Play("frames 35");
    }
};

TEST_F(DailyGoalsTest, ThreeOfTheBuiltInOnesAreDrawnFromTheLevelThatOpensThem) {
    GivePlayerAtLevel(9);
    Load();
    EXPECT_FALSE(Manager().Progress());
    // Takes the player from level 9 to 10, where the goals open without a restart.
    Win();
    EXPECT_THAT(Progress(), testing::AllOf(testing::SizeIs(3), testing::Each(testing::Pair(testing::_, 0))));

    // Goes through the whole table and not just the three drawn, since any of them may turn up for
    // a player. A key without a translation would show as one word with underscores, which the two
    // checks below catch.
    for (const auto& goal : Manager().DailyGoalCollectionData().Goals) {
        LocalizeTextKey description(goal->Desc);
        // The order matters: the required count is the first parameter of the text and the word
        // length the second.
        description.AddParamValue(goal->Require).AddParamValue(goal->ExtraData_WordLength);
        EXPECT_THAT(description.Localize(), testing::HasSubstr(" ")) << goal->Id;
        EXPECT_THAT(LocalizeTextKey(goal->TidTitle).Localize(), testing::Not(testing::HasSubstr("_"))) << goal->Id;
    }
}

// Traces six goals through two wins. Words are BÄRE, BÄREN, ELSE and HEATH, which makes 4; those
// of four letters are BÄRE and ELSE, which makes 2. HEAT is a bonus word, so it adds to neither,
// and its repeat adds nothing.
TEST_F(DailyGoalsTest, WordsAndLevelsCount) {
    GiveGoals({"complete_level", "complete_level_no_mistake", "complete_word", "complete_x_letters_word",
               "complete_bonus_word", "complete_longest_word_first"},
              9);
    Load();
    Goals().OnWordValidated(InBoard, "AGAIN", 3, 5, GameType::SAGA_MAP); // a level of the past
    // Level 12 is the current one, so it is the game type alone that keeps this word from
    // counting.
    Goals().OnWordValidated(InBoard, "QUIZ", 12, 4, GameType::TRIVIA);
    // Four letters but five bytes in UTF-8, so length has to be counted in characters for this to
    // match.
    Enter(InBoard, "BÄRE");
    Enter(InBoard, "BÄREN"); // the longest, but not the first
    Enter(TooShort, "B");
    Win();
    // The counts so far must come back from the saved state, as the final numbers span both
    // sessions.
    Reopen();
    Goals().OnWordValidated(InBoard, "ELSE", 5, 4, GameType::DAILY_PUZZLE); // counts, but says nothing of a level
    Goals().OnWordValidated(Invalid, "SLEE", 5, 4, GameType::DAILY_PUZZLE);
    Enter(InBonus, "HEAT");
    Enter(InBoardAlready, "HEAT");
    // The longest word, and the first found on the board of this level: the bonus word before it
    // does not take its place.
    Enter(InBoard, "HEATH");
    Win();
    EXPECT_EQ(Progress(), (Counts{{"complete_level", 2},
                                  {"complete_level_no_mistake", 1},
                                  {"complete_word", 4},
                                  {"complete_x_letters_word", 2},
                                  {"complete_bonus_word", 1},
                                  {"complete_longest_word_first", 1}}));
}

TEST_F(DailyGoalsTest, AGoalHasBannersPaysOnceAndIsRenewedTheNextMorning) {
    GiveGoals({"use_hint"}, 3);
    Load();
    // A goal of 24 hours drawn on 10 May ends at the start time of the next morning, not 24 hours
    // after it was drawn.
    EXPECT_EQ(Goals().GetEndTime("use_hint"), DateTime(2030, 5, 11, 6));
    {
        const ExpectedLog log("goalId does not exist");
        EXPECT_EQ(Goals().GetEndTime("combo"), DateTime());
    }
    // More hints than needed: the count stops at 4, and banners come at 2 and 4 only.
    UseHints(9);
    ASSERT_EQ(Banners.Messages.size(), 2u);
    EXPECT_EQ(static_cast<DailyGoalGameNotificationMessage&>(*Banners.Messages[0]).TargetProgress, 2);
    EXPECT_EQ(Goals().DailyGoalsPendingClaimCount(), 1);
    EXPECT_TRUE(Goals().GiveRewards("use_hint"));
    Reopen();
    // The claim is saved, so a restart does not let the same goal pay again.
    EXPECT_FALSE(Goals().GiveRewards("use_hint"));
    EXPECT_EQ(Owned("gold"), 110);
    EXPECT_EQ(Analytics.Last("achievement.goal_reward_claimed")["achievements"]["achievement_type"], "USE_HINT");

    int renewals = 0; // the open screen lists the goals anew
    const auto renewed = Goals().OnDailyGoalRenewed.Subscribe([&] { ++renewals; });
    // The date has changed but the start time of 06:00 has not come, so even an explicit check
    // must leave the finished goal alone.
    GoTo(11, 5);
    Goals().CheckNewDailyGoal();
    EXPECT_EQ(Progress(), (Counts{{"use_hint", 4}}));
    EXPECT_EQ(renewals, 0);
    GoTo(11, 7);
    EXPECT_EQ(Progress(), (Counts{{"use_hint", 0}}));
    EXPECT_EQ(renewals, 1);
}

// Finished but unclaimed use_hint keeps its 4 after the day changes, while unfinished
// complete_word drops from 1 to 0. Claiming frees the place, and use_hint is drawn afresh at once,
// being the one type not in use.
TEST_F(DailyGoalsTest, AnUnclaimedGoalOutlastsItsDayAndIsReplacedWhenClaimed) {
    GiveGoals({"use_hint", "complete_word"}, 2);
    Load();
    UseHints(4);
    Enter(InBoard, "MOOR");
    GoTo(11, 7);
    // Repeated restarts must neither drop the waiting goal nor add a second copy of it.
    for (int start = 1; start <= 3; ++start) {
        EXPECT_EQ(Progress(), (Counts{{"use_hint", 4}, {"complete_word", 0}})) << start;
        EXPECT_EQ(Goals().DailyGoalsPendingClaimCount(), 1) << start;
        Reopen();
    }
    EXPECT_TRUE(Goals().GiveRewards("use_hint"));
    EXPECT_EQ(Progress(), (Counts{{"use_hint", 0}, {"complete_word", 0}}));
    EXPECT_EQ(Owned("gold"), 110);
}

TEST_F(DailyGoalsTest, WithoutAReplacementAClaimedGoalJustGoes) {
    GiveGoals({"complete_word"}, 2);
    Load();
    auto& table = Service<DailyGoalCollectionDataModel>();
    // A copy, because the table holds pointers: changing the id through the original would rename
    // complete_word itself.
    auto retired = std::make_shared<DailyGoalDataModel>(*table.Goals[0]);
    retired->Id = "retired";
    retired->Enable = false;
    table.Goals.push_back(retired);
    // The saved start lies long before the day of the test, so the check below renews. Progress of
    // an id that the table does not know is dropped, while the disabled goal stays because it is
    // finished and unclaimed.
    Manager().Parse(
        Json(R"({"daily_goal_progress": {"start_time": 86400, "progress": {"retired": 4, "unknown": 1}}})"));
    Goals().CheckNewDailyGoal();
    EXPECT_EQ(Progress(), (Counts{{"retired", 4}, {"complete_word", 0}}));
    EXPECT_TRUE(Goals().GiveRewards("retired"));
    // Two goals a day are allowed, but complete_word is already there and the retired one is
    // disabled, so nothing fills the gap.
    EXPECT_EQ(Progress(), (Counts{{"complete_word", 0}}));
}

// The goal lasts 2 hours, yet late on the same day it is still the claimed one. Otherwise a player
// could earn the reward several times a day.
TEST_F(DailyGoalsTest, GoalsShorterThanADayAreNotDrawnAgainAndAgain) {
    GiveGoals({"use_hint"}, 1, 2);
    Load();
    UseHints(4);
    Goals().GiveRewards("use_hint");
    GoTo(10, 20);
    EXPECT_TRUE(Goals().FindGoal("use_hint")->ClaimedRewards);
}

TEST_F(DailyGoalsTest, GoOnWithTheirCountsAndClaimsWhenTheClockWentBackOverMidnight) {
    GiveGoals({"use_hint", "complete_level"}, 2);
    Load();
    GoTo(20, 12);
    UseHints(4);
    Goals().GiveRewards("use_hint");
    Win();
    // Nine days back. The counts and the claim stay, and the day is now reckoned from here: the
    // 12th brings new goals although it is earlier than the 20th.
    GoTo(11, 12);
    Win();
    EXPECT_EQ(Progress(), (Counts{{"use_hint", 4}, {"complete_level", 2}}));
    EXPECT_FALSE(Goals().GiveRewards("use_hint"));
    GoTo(12, 12);
    EXPECT_EQ(Progress(), (Counts{{"use_hint", 0}, {"complete_level", 0}})) << "the next day has its own";
}

TEST_F(DailyGoalsTest, AreExplainedWhereTheyAreClaimed) {
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial"]}})");
    GiveGoals({"use_hint", "complete_level"}, 2);
    Load();
    UseHints(4);
    OpenAchievementsScreen("test");
    // The first tap goes through the tutorial to the claim button and really claims, hence the 10
    // gold; the other two dismiss its explanations.
    Play("wait GUITutorial/claim\nframes 30\ntap GUITutorial/claim\nwait got_it\nframes 30\ntap got_it\nframes 40\ntap "
         "got_it\ngone GUITutorial");
    EXPECT_EQ(Owned("gold"), 110);
    PlayUntil([] { return UI::Screens().StackSize() == 3; }); // the menu and an empty one lie below
    for (const char* lesson : {"dailygoal_complete_open_popup_tutorial", "achievements_popup_intro_tutorial"})
        EXPECT_TRUE(Service<Tutorial::ITutorialManager>().HasCompletedTutorial(lesson)) << lesson;
}

// A claim made outside the achievements screen must also end the lesson about claiming, whether or
// not another goal is waiting when the screen opens.
TEST_F(DailyGoalsTest, WhoeverHasClaimedOneElsewhereIsNotToldTo) {
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "achievements_popup_intro_tutorial"]}})");
    GiveGoals({"use_hint", "complete_level"}, 2);
    Load();
    UseHints(4);
    UI::OpenScreen("Tutorials/PopupTutorialScoreVariant"); // it stands for the level's end
    Play("tap got_it\ngone PopupTutorialScoreVariant");
    Goals().GiveRewards("use_hint");
    for (const int waiting : {0, 1}) {
        ASSERT_EQ(Goals().DailyGoalsPendingClaimCount(), waiting);
        OpenAchievementsScreen("test");
        Play("wait AchievementsScreen\nframes 120");
        EXPECT_FALSE(IsShown("GUITutorial")) << waiting;
        Play("key Escape\ngone AchievementsScreen");
        // Four wins finish complete_level, so the second round of the loop starts with one goal
        // waiting.
        for (int level = 0; level < 4; ++level)
            Win();
    }
}

// Enabled alone is not enough. The three tables lack a start time, lack an unlock level, or have a
// time that can not be read. An unlock level of 1 is well below the player's, so the level is not
// what turns them off.
TEST_F(DailyGoalsTest, ATableWithoutLevelOrTimeIsOff) {
    Load();
    for (const std::string global :
         {R"({"key": "unlock_level", "value": 1})", R"({"key": "start_time", "value": "00:00:00"})",
          R"({"key": "unlock_level", "value": 1}, {"key": "start_time", "value": "dawn"})"}) {
        Service<DailyGoalCollectionDataModel>().Parse(
            Json(R"({"daily_goals": {"globals": [{"key": "enabled", "value": true}, )" + global + "]}}"));
        EXPECT_FALSE(Manager().IsActive()) << global;
    }
}

TEST_F(DailyGoalsTest, TheWheelTicketComesOnceForEachNewDay) {
    FakeWheel wheel;
    GiveService<IFreeSpinningWheelTicketsManager>(wheel);
    Load();
    EXPECT_EQ(wheel.Tickets, 0);
    // Three days later brings one ticket, not three, and further restarts on the same day bring
    // none.
    GoTo(13, 12);
    Reopen();
    Reopen();
    EXPECT_EQ(wheel.Tickets, 1);
    // The wheel is a local that dies with this function, before the fixture does, so the game that
    // refers to it has to end first.
    End();
}

} // namespace
} // namespace Tests
