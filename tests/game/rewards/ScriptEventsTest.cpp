/*
 * Checks the event bus, the conditions that match its events, and the scripts that run on it. A
 * script raises the name of its current step on the bus, then moves forward or backward when an
 * event meets the condition of that step. Most tests record the names heard on the bus and compare
 * their exact order, which shows when a step was entered and whether it was entered twice. The
 * last test runs a script through the services of a loaded game.
 */
#include "game/rewards/script/Script.h"
#include "game/rewards/script/ScriptEventsInstaller.h"
#include "tests/game/rewards/RewardsTest.h"

namespace Tests {
namespace {

using Documents::FromJson;
using testing::ElementsAre;

class ScriptEventsTest : public testing::Test {
protected:
    ScriptEventsTest() {
        // Registered before any script exists, so an outer event is noted ahead of those that a
        // script raises in answer to it.
        Bus.RegisterHandler([this](const std::string& name, const Attr&) { Heard.push_back(name); });
    }

    ScriptEventProcessor Bus;
    std::vector<std::string> Heard;
};

TEST(ScriptConditions, MatchNamesAndArguments) {
    // Each is tried on the name "a/b/c" with the arguments {"value": 1}. Case is ignored, "*"
    // covers one part between slashes and "**" covers the rest. An empty "and" holds and an empty
    // "or" does not.
    const std::pair<const char*, bool> cases[] = {
        {R"({"type": "name", "value": "A/*/c"})", true},
        {R"({"type": "name", "value": "a/*"})", false},
        {R"({"type": "name", "value": "a/**"})", true},
        {R"({"type": "args", "value": {"value": 1}})", true},
        {R"({"type": "args", "value": 1})", false},
        {R"({"type": "and", "value": []})", true},
        {R"({"type": "or", "value": []})", false},
        {R"({"type": "and", "value": [{"type": "all"}, {}, {"type": "fixed", "value": false}]})", false},
        {R"({"type": "or", "value": [{"type": "none"}, {"type": "not", "value": {"type": "none"}}]})", true},
    };
    for (const auto& [condition, matches] : cases)
        EXPECT_EQ(ParseScriptCondition(FromJson(condition))->Matches("a/b/c", FromJson(R"({"value": 1})")), matches)
            << condition;
    // The same condition parses in the "and" case above; it is only the Configuration family that
    // refuses it.
    EXPECT_THROW(ParseScriptCondition(FromJson(R"({"type": "all"})"), ScriptConditionFamily::Configuration),
                 InvalidOperationException);
}

TEST_F(ScriptEventsTest, ObjectsComeBackUnderTheNameOfTheirSerializer) {
    struct Ping : Object {};
    int pongs = 0;
    // Kept in a variable because the same handler is handed over again to unregister it.
    const ScriptEventProcessor::ArgumentsHandler onPong = [&](const Attr&) { ++pongs; };
    Bus.RegisterHandler("pong", onPong);
    // Three outcomes for one name: a parser that returns null leaves the event as "ping", an
    // object without a serializer is heard under an empty name, and with the serializer it is
    // heard as "pong", which also reaches onPong.
    Bus.RegisterParser({"ping", [](const Attr&) { return EventObject(); }});
    Bus.Process("ping");
    Bus.RegisterParser({"ping", [](const Attr&) { return std::make_shared<Ping>(); }});
    Bus.Process("ping");
    Bus.RegisterSerializer({"pong", [](const Object&) { return Attr(); }});
    Bus.Process("ping");
    EXPECT_TRUE(Bus.UnregisterArgumentsHandler(onPong));
    // Still heard by the general handler, but no longer counted, so pongs stays at 1.
    Bus.Process("pong");
    EXPECT_THAT(Heard, ElementsAre("ping", "", "pong", "pong"));
    EXPECT_EQ(pongs, 1);
}

TEST_F(ScriptEventsTest, AScriptGoesForwardAndBack) {
    Script script(Bus, ScriptModel::Parse(FromJson(R"([
        {"name": "hello", "forward": {"type": "name", "value": "hello"}},
        {"name": "ask", "forward": {"type": "name", "value": "yes"}, "backward": {"type": "name", "value": "no"}},
        {"name": "bye"}])")));
    // Run raises "hello", which meets the first step's own condition and leads on to "ask". "no"
    // goes back, and "hello" is raised again, this time inside "no", so the step waits for one
    // from outside. "yes" then leads to "bye", which has no condition and ends at once with an
    // empty event name, hence the final "()".
    bool isOver = false;
    std::string steps;
    script.StepStarted.Add([&] { steps += "("; });
    script.StepFinished.Add([&](Script::Decision, const std::string& event, const Attr&) { steps += event + ")"; });
    script.Run([&] { isOver = true; });
    // A script that is under way refuses a second Run.
    EXPECT_THROW(script.Run(), InvalidOperationException);
    Bus.Process("no");
    EXPECT_EQ(script.CurrentStepNum(), 0); // raised inside another event, its own is not heard
    Bus.Process("hello");
    Bus.Process("yes");
    EXPECT_TRUE(isOver);
    EXPECT_EQ(steps, "(hello)(no)(hello)(yes)()");
    EXPECT_THAT(Heard, ElementsAre("hello", "ask", "no", "hello", "hello", "ask", "yes", "bye"));
}

TEST_F(ScriptEventsTest, AScriptCanBeResetOrEndedFromWhereverItIsHeard) {
    Script script(Bus, ScriptModel::Parse(FromJson(R"([{"name": "first"}, {"name": "second"}])")));
    for (const char* place : {"at the start", "by its event", "at the end"}) {
        // Resets in one chosen place per pass. The handlers below refer to this local, so
        // `hearing` has to be unregistered before the pass ends.
        const auto reset = [&, place](const char* here) {
            if (std::string_view(here) == place)
                script.Reset();
        };
        const auto started = script.StepStarted.Subscribe([&] { reset("at the start"); });
        const auto ended = script.StepFinished.Subscribe([&](auto&&...) { reset("at the end"); });
        const IScriptEventProcessor::Handler hearing = [&](const std::string&, const Attr&) { reset("by its event"); };
        Bus.RegisterHandler(hearing);
        // A reset script must not report completion, so reaching this callback is the failure.
        script.Run([&] { ADD_FAILURE() << place; });
        EXPECT_EQ(script.CurrentStepNum(), -1) << place;
        EXPECT_TRUE(Bus.UnregisterHandler(hearing));
        EXPECT_FALSE(Bus.UnregisterHandler(hearing));
    }
    // A reset at the start comes before the event is raised, so only the other two passes are
    // heard, each with "first". "second" is never reached. The exchange empties the list for the
    // next half.
    EXPECT_THAT(std::exchange(Heard, {}), ElementsAre("first", "first"));

    // Finishes the step from inside its own event. The step has no condition and would end by
    // itself as well, yet the script must advance only once.
    const ScriptEventProcessor::ArgumentsHandler skip = [&](const Attr&) { script.Finish(Script::Decision::Forward); };
    Bus.RegisterHandler("first", skip);
    std::string ends;
    // Restarting from the completion callback replaces the callback that is still running, and it
    // must stay usable until it returns. The inner run completes within the outer one, so "second
    // " is added before "first ".
    script.Run([&] {
        const std::string mine = "first ";
        script.Reset();
        script.Run([&] { ends += "second "; });
        ends += mine;
    });
    EXPECT_EQ(ends, "second first ");
    EXPECT_THAT(Heard, ElementsAre("first", "second", "first", "second"));
}

TEST_F(ScriptEventsTest, AnEventIsNamedInThreeWays) {
    for (const char* form : {R"("gain")", R"(["gain", 5])", R"({"name": "gain", "args": 5})"}) {
        const EventObject event = Bus.Parse(FromJson(form));
        EXPECT_EQ(As<const ScriptEvent>(event.get())->Name, "gain") << form;
        // Only the bare string starts with a quote, and it carries no arguments; the other two
        // forms both give 5.
        EXPECT_EQ(As<const ScriptEvent>(event.get())->Arguments.ToString(), form[0] == '"' ? "" : "5") << form;
    }
}

TEST(ScriptsConfig, RefusesAScriptWithAConditionThatItLacks) {
    ScriptsConfig config;
    // Each script is a list of steps, so the config holds a list of lists.
    config.Parse(FromJson(R"({"scripts": [[{"name": "ask", "forward": {"type": "name", "value": "yes"}}]]})").AsDic());
    ASSERT_EQ(config.Scripts.size(), 1u);
    EXPECT_EQ(config.Scripts[0].Steps.at(0).Name, "ask");
    EXPECT_THROW(config.Parse(FromJson(R"({"scripts": [[{"name": "ask", "forward": {"type": "all"}}]]})").AsDic()),
                 InvalidOperationException);
}

TEST_F(RewardsTest, TheBusRunsScriptsThatWaitAndLog) {
    Load();
    const ExpectedLog late("late - ");
    Service<ScriptEventProcessor>().Process("action.base.run_script", FromJson(R"([
        {"name": "action.log", "args": "unheard"},
        {"name": "action.wait", "args": {"secs": 1, "action": {"name": "action.log", "args": {"type": "error", "msg": "late"}}}}])"));
    // A frame takes 0.016 seconds, so 50 frames are 0.8 seconds, short of the wait of 1 second; 20
    // more make 1.12.
    Play("frames 50");
    EXPECT_EQ(late.Count(), 0);
    Play("frames 20");
}

} // namespace
} // namespace Tests
