/*
 * Parses conditions and steps, and runs the steps one at a time. A step is announced, starts to
 * listen if it has a forward condition, raises its event and then waits for one that leads on or
 * back. Finish ends the step, reports it and starts the neighbouring one, until the index passes
 * the last step and the callback runs. The step's life hangs on _eventRaised: while the pointer is
 * set the step runs, and a weak copy tells code that has called out whether it is still the same
 * step.
 */
#include "game/rewards/script/Script.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/StringUtils.h"

namespace Lexmoor {
namespace {

using Test = std::function<bool(const std::string& name, const Attr& arguments)>;

class Condition : public IScriptCondition {
public:
    explicit Condition(Test test) : _test(std::move(test)) {}
    bool Matches(const std::string& name, const Attr& arguments) const override { return _test(name, arguments); }

private:
    Test _test;
};

Test Fixed(bool result) {
    return [result](const std::string&, const Attr&) { return result; };
}

/// Gives `decisive` as soon as one of the conditions does. Empty entries are left out.
Test FirstThatGives(bool decisive, const Attr& list, ScriptConditionFamily family) {
    std::vector<ScriptConditionPtr> conditions;
    for (const Attr& entry : list.AsList())
        if (auto condition = ParseScriptCondition(entry, family))
            conditions.push_back(std::move(condition));
    return [decisive, conditions](const std::string& name, const Attr& arguments) {
        for (const auto& condition : conditions)
            if (condition->Matches(name, arguments) == decisive)
                return decisive;
        // Nothing was decisive: "and" gives true and "or" false, which is also what they give for
        // an empty list.
        return !decisive;
    };
}

Test ParseTest(const std::string& type, const Attr& value, ScriptConditionFamily family) {
    if (type == "fixed")
        return Fixed(value.AsValue().ToBool());
    if (family == ScriptConditionFamily::Basic && (type == "all" || type == "none"))
        return Fixed(type == "all");
    if (type == "name")
        return [pattern = value.ToString()](const std::string& name, const Attr&) {
            // An event without a name fails even the pattern "*". Such events do come, from
            // objects that no serializer could name.
            return !name.empty() && StringUtils::GlobMatch(pattern, name);
        };
    if (type == "args")
        return [expected = value.Clone()](const std::string& name, const Attr& arguments) {
            // Compares the arguments as a whole and takes the event's name into account only in
            // that it must have one.
            return !name.empty() && arguments == expected;
        };
    if (type == "and" || type == "or")
        return FirstThatGives(type == "or", value, family);
    if (type == "not")
        return [inner = ParseScriptCondition(value, family)](const std::string& name, const Attr& arguments) {
            // Negating nothing is true. As the inner "name" and "args" tests fail for a nameless
            // event, their negation holds for it.
            return !inner || !inner->Matches(name, arguments);
        };
    throw InvalidOperationException("No parser for type '" + type + "' found.");
}

} // namespace

ScriptConditionPtr ParseScriptCondition(const Attr& data, ScriptConditionFamily family) {
    const AttrDic condition = data.AsDic();
    // Callers give the null a meaning of their own: lists skip it, "not" turns it into true, and a
    // step without a forward condition doesn't wait.
    if (condition.Count() == 0)
        return nullptr;
    return std::make_shared<Condition>(ParseTest(condition.GetValue("type").ToString(), condition["value"], family));
}

ScriptModel ScriptModel::Parse(const Attr& data, ScriptConditionFamily family) {
    ScriptModel script;
    // Data that isn't a list makes a script without steps, which calls back as soon as it is run.
    for (const Attr& element : data.IsList() ? data.AsList() : AttrList()) {
        const AttrDic step = element.AsDic();
        script.Steps.push_back({step.GetValue("name").ToString(), step["args"].Clone(),
                                ParseScriptCondition(step["forward"], family),
                                ParseScriptCondition(step["backward"], family)});
    }
    return script;
}

void Script::Run(Callback<> finished) {
    if (IsRunning())
        throw InvalidOperationException("Already running.");
    _finished = std::move(finished);
    // Goes from -1 to 0 at the start. A finished script of 3 steps goes from 3 to 4, is still
    // finished, and so just calls back.
    ++_currentStepNum;
    RunCurrentStep();
}

// Doesn't call the finished callback. The step ends first, so nothing it left on the bus acts on
// the new index.
void Script::Reset() {
    EndStep();
    _currentStepNum = -1;
}

// Whoever hears of a step may end it, or reset the script and run it anew.
void Script::RunCurrentStep() {
    if (!IsRunning()) {
        // Calls a copy, since the callback may run the script anew and so replace _finished while
        // it is being executed.
        Callback<>{_finished}();
        return;
    }
    _eventRaised = std::make_shared<bool>(false);
    const std::weak_ptr<bool> running = _eventRaised;
    StepStarted();
    if (running.expired())
        return;
    // A copy, so that the name and arguments handed to Process stay alive even if a handler
    // destroys the script.
    const ScriptStepModel step = _steps[static_cast<size_t>(_currentStepNum)];
    if (step.Forward) {
        // The bus may call a listener for a while after it was removed.
        _listener = [this, running](const std::string& name, const Attr& arguments) {
            if (!running.expired())
                OnEvent(name, arguments);
        };
        // Registered before the event is raised, so an answer given while it is still being
        // processed isn't missed.
        _processor.RegisterHandler(_listener);
    }
    _processor.Process(step.Name, step.Arguments);
    if (running.expired())
        return;
    // Until now only the forward condition could end the step. This keeps the step's own event,
    // which its listener hears too, from leading back when the backward condition is as wide as
    // "*".
    if (step.Forward)
        *_eventRaised = true;
    else
        Finish(Decision::Forward);
}

void Script::OnEvent(const std::string& name, const Attr& arguments) {
    const ScriptStepModel& step = _steps[static_cast<size_t>(_currentStepNum)];
    // Forward is tried first, so an event that fits both conditions leads on.
    if (step.Forward->Matches(name, arguments))
        Finish(Decision::Forward, name, arguments);
    else if (*_eventRaised && step.Backward && step.Backward->Matches(name, arguments))
        Finish(Decision::Backward, name, arguments);
}

void Script::Finish(Decision decision, const std::string& name, const Attr& arguments) {
    if (!_eventRaised)
        return;
    // Ended before it is reported, so a handler that calls Finish again finds no running step and
    // changes nothing.
    EndStep();
    StepFinished(decision, name, arguments);
    if (!IsRunning() || _eventRaised)
        return; // it was reset, and perhaps run anew
    // Going back from step 0 stays at 0 and raises its event again. Going forward from step 2 of 3
    // gives 3, where RunCurrentStep calls back.
    _currentStepNum = std::max(0, _currentStepNum + (decision == Decision::Forward ? 1 : -1));
    RunCurrentStep();
}

void Script::EndStep() {
    // Clearing the pointer expires the weak copies, which silences a late listener. A second call
    // finds it null and does nothing.
    if (std::exchange(_eventRaised, nullptr))
        _processor.UnregisterHandler(_listener);
}

} // namespace Lexmoor
