/*
 * Joins a step's configuration to the run of its action. The owner calls Start, then Update until
 * Completed holds, then Reset; destroying the step resets it too.
 */
#pragma once

#include "framework/ui/tutorials/ComponentRun.h"
#include "framework/ui/tutorials/ITutorial.h"

namespace Brindle::Tutorial {

struct TutorialStepConfig;

class TutorialStep : public ITutorialStep {
public:
    /// The configuration outlives the step.
    explicit TutorialStep(const TutorialStepConfig& config) : _config(config) {}
    ~TutorialStep() override;
    // A copy would refer to the same action and reset its own run when destroyed.
    TutorialStep(const TutorialStep&) = delete;

    const std::string& Name() const override;
    bool IsCheckpoint() const override;
    // Null when the step has no action.
    ITutorialComponent* Action() const override;

    void Start();
    /// Also when there is nothing to do.
    bool Completed() const;
    void Update(float elapsed);
    void Reset() { _run.End(); }

private:
    const TutorialStepConfig& _config;
    ComponentRun _run;
};

} // namespace Brindle::Tutorial
