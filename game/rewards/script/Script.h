#pragma once

// Steps that each raise an event and then wait for one that leads on, or back:
//
//     [{"name": "ask", "args": 1, "forward": {"type": "name", "value": "answer.*"}, "backward": {"type": "none"}}]
//
// Conditions are "fixed", "name" (a pattern), "args", "and", "or", "not", and outside the configuration "all" and
// "none".

#include "game/rewards/script/ScriptEventProcessor.h"

namespace Lexmoor {

using ScriptConditionPtr = std::shared_ptr<const IScriptCondition>;

enum class ScriptConditionFamily { Basic, Configuration };

/// None for no data. A type that the family lacks is an `InvalidOperationException`.
ScriptConditionPtr ParseScriptCondition(const Attr& data, ScriptConditionFamily family = ScriptConditionFamily::Basic);

struct ScriptStepModel {
    std::string Name;
    Attr Arguments;
    /// Without one the step is over as soon as its event is raised.
    ScriptConditionPtr Forward;
    ScriptConditionPtr Backward;
};

struct ScriptModel {
    static ScriptModel Parse(const Attr& data, ScriptConditionFamily family = ScriptConditionFamily::Basic);

    std::vector<ScriptStepModel> Steps;
};

class Script {
public:
    enum class Decision { Forward, Backward };

    Script(ScriptEventProcessor& processor, ScriptModel model)
        : _processor(processor), _steps(std::move(model.Steps)) {}
    Script(const Script&) = delete;
    ~Script() { Reset(); }

    Event<> StepStarted;
    /// With the event that decided it.
    Event<Decision, const std::string&, const Attr&> StepFinished;

    /// One that has finished only calls back, until it is reset.
    void Run(Callback<> finished = {});
    /// Ends the running step as if this event had come.
    void Finish(Decision decision, const std::string& name = {}, const Attr& arguments = {});
    void Reset();

    /// -1 before the start.
    int CurrentStepNum() const { return _currentStepNum; }
    int StepsCount() const { return static_cast<int>(_steps.size()); }
    bool IsRunning() const { return _currentStepNum >= 0 && !IsFinished(); }
    bool IsFinished() const { return _currentStepNum >= StepsCount(); }

private:
    void RunCurrentStep();
    void OnEvent(const std::string& name, const Attr& arguments);
    void EndStep();

    ScriptEventProcessor& _processor;
    std::vector<ScriptStepModel> _steps;
    int _currentStepNum = -1;
    Callback<> _finished;

    IScriptEventProcessor::Handler _listener;
    /// Lives as long as the step runs, and says whether its own event is over.
    std::shared_ptr<bool> _eventRaised;
};

} // namespace Lexmoor
