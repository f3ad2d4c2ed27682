/*
 * Checks goals from their configuration through events and saved state to the claimed reward. The
 * fixture binds a condition that is met by a named event or by the player's name, and a bus on
 * which the goals register their handlers. A test loads a player, raises events on the bus and
 * watches the GoalCompleted notices, the progress, the claims and the handlers left behind.
 * Configuration must come before the player is loaded, since saved goals are matched with
 * configured ones.
 */
#include "game/model/goals/GoalsModel.h"
#include "tests/game/model/ModelTest.h"

using namespace Lexmoor;
using testing::ElementsAre;

namespace {

/// Met by the event of its name.
struct Happens : IModelCondition {
    explicit Happens(std::string name) : event(std::move(name)) {}
    bool Matches(const std::string& name, const Attr&) const override { return name == event; }
    int RequiredRepetitions() const override { return 1; }
    // Compares the data and not the event's name. Bus::Raise passes the name as data too, so both
    // checks agree.
    bool ValidateEvent(PlayerModel&, const Attr& eventData) override { return eventData.ToString() == event; }
    // Lets a condition be met by the player's state without any event, here when the player is
    // called like the event.
    bool ValidateModel(PlayerModel& player) override { return player.Name() == event; }

    std::string event;
};

struct HappensParser : Object, IChildParser<ModelConditionPtr> {
    std::string Name() const override { return "happens"; }
    // This condition has no children to parse, so it does not need the family.
    void SetParent(FamilyParser<ModelConditionPtr>&) override {}
    ModelConditionPtr Parse(const Attr& data) override { return std::make_shared<Happens>(data.ToString()); }
};

struct Bus : Object, IScriptEventProcessor {
    void RegisterHandler(std::shared_ptr<const IScriptCondition> condition, Handler handler) override {
        handlers.emplace_back(condition, handler);
    }
    bool UnregisterHandler(const Handler& handler) override {
        return std::erase_if(handlers, [&](const auto& entry) { return entry.second == handler; }) > 0;
    }
    void Raise(const std::string& name) {
        // Walks over a copy, because a handler may unregister itself or others while it runs,
        // which would invalidate the iteration. A handler removed midway is therefore still called
        // in this round.
        for (const auto& [condition, handler] : std::vector(handlers))
            if (condition->Matches(name, {}))
                handler(name, AttrValue(name));
    }

    std::vector<std::pair<std::shared_ptr<const IScriptCondition>, Handler>> handlers;
};

class GoalsTest : public Tests::ModelTest {
protected:
    void BindMore(Container& container) override {
        container.Bind<IChildParser<ModelConditionPtr>>().ToSingle<HappensParser>();
        container.Bind<IScriptEventProcessor>().ToInstance(&bus);
    }
    void SetUp() override {
        ModelTest::SetUp();
        const std::string aAndB = R"([{"type": "happens", "value": "a"}, {"type": "happens", "value": "b"}])";
        // "both" needs a and b once each, while "thrice" counts any of the two up to 3.
        Configure(R"({"goals": [
            {"id": "both", "reward": {"rewards": {"gold": 5}}, "conditions": [{"type": "and", "value": {"conditions": )" +
                  aAndB + R"(}}]},
            {"id": "thrice", "conditions": [{"type": "or", "value": {"repetitions": 3, "conditions": )" +
                  aAndB + "}}]}]}");
        // Added before any player is loaded, because a saved goal can be completed during the
        // load.
        Goals().GoalCompleted.Add([this](GoalModel& goal) { completed.push_back(goal.Id); });
    }
    static GoalsModel& Goals() { return Player().Goals(); }

    Bus bus;
    std::vector<std::string> completed;
};

} // namespace

TEST_F(GoalsTest, EventsAddUpToAGoalThatIsClaimedOnce) {
    LoadPlayer("{}");
    // The second load must replace the handlers of the first. If both sets stayed, each event
    // would count twice.
    LoadPlayer("{}");
    // A goal that no event has touched yet is not found. After the first event it exists and is
    // merely not completed.
    EXPECT_THROW(Goals().ClaimGoal("both", "first"), GoalNotFoundException);
    bus.Raise("a");
    EXPECT_THROW(Goals().ClaimGoal("both", "first"), GoalNotCompletedException);
    bus.Raise("b");
    EXPECT_THAT(completed, ElementsAre("both"));
    // The events a and b each count once, which makes 2 of 3.
    EXPECT_FLOAT_EQ(Goals().GetGoalProgress(Goals().GetGoalById("thrice").get()), 2 / 3.f);

    EXPECT_EQ(Goals().GetCurrentGoal()->Id, "both");
    Goals().ClaimGoal("both", "first");
    EXPECT_THROW(Goals().ClaimGoal("both", "first"), GoalAlreadyClaimedException);
    // One line for two claims: the refused second claim pays nothing.
    EXPECT_THAT(tracking.lines, ElementsAre("gold 5 achievements/first both/"));
    EXPECT_EQ(Goals().GetCurrentGoal()->Id, "thrice");

    // The third event completes "thrice". With no goal left to wait for, the bus holds no
    // handlers.
    bus.Raise("b");
    EXPECT_THAT(completed, ElementsAre("both", "thrice"));
    EXPECT_TRUE(bus.handlers.empty());
}

TEST_F(GoalsTest, SavedGoalsGoOnAndThePlayersStateCounts) {
    // "gone" is no longer configured and is dropped. "thrice" was saved at 2, and the player's
    // name "a" adds the third while loading. "both" was completed before and is not announced
    // again.
    LoadPlayer(R"({"name": "a", "goals": [{"id": "gone"}, {"id": "both", "completed": true},
                                          {"id": "thrice", "repetitions_validated": [2]}]})");
    EXPECT_THAT(completed, ElementsAre("thrice"));
    EXPECT_EQ(Text(GoalsModelParser::Serialize(Goals())),
              R"([{"id":"both","completed":true,"claimed":false,"repetitions_validated":[0]},)"
              R"({"id":"thrice","completed":true,"claimed":false,"repetitions_validated":[3]}])");
}

TEST_F(GoalsTest, AGoalIsCompletedOnceThoughTwoOfItsConditionsMeetTheEvent) {
    // The first a meets the plain condition and brings the other to 1 of 2. The second completes
    // the goal while the plain condition matches the same event, and still there is one notice.
    Configure(R"({"goals": [{"id": "late", "conditions": [
        {"type": "or", "value": {"repetitions": 2, "conditions": [{"type": "happens", "value": "a"}]}},
        {"type": "happens", "value": "a"}]}]})");
    LoadPlayer("{}");
    bus.Raise("a");
    bus.Raise("a");
    EXPECT_THAT(completed, ElementsAre("late"));
}

TEST_F(GoalsTest, AContainerHoldsNoRepetitions) {
    // The "or" that carries the repetitions sits inside an "and". Counts are accepted on an
    // outermost condition, as in SetUp, but nested ones make the configuration fail.
    EXPECT_THROW(Configure(R"({"goals": [{"conditions": [{"type": "and", "value": {"conditions": [
                                  {"type": "or", "value": {"repetitions": 2}}]}}]}]})"),
                 Exception);
}
