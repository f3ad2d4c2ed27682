#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

#include <memory>

namespace Brindle::Tutorial {

class Tutorial;
class TutorialConfig;

/// Runs a tutorial inside another one. What isn't waited for goes on beside the steps that follow.
class RunTutorialTutorialComponent : public TutorialComponent,
                                     public Scheduler::IDeltaUpdateable<>,
                                     public ITutorialAware {
public:
    RunTutorialTutorialComponent();
    ~RunTutorialTutorialComponent() override;

    void Load(ITutorial& tutorial, ITutorialManager& manager) override;
    void Start() override;
    bool Completed() const override;
    void Update(float elapsed) override;
    void Reset() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    class Companion;

    std::shared_ptr<TutorialConfig> _tutorialConfig;
    bool _waitForCompletion = false;
    /// While it is waited for.
    std::unique_ptr<Tutorial> _tutorial;
    std::unique_ptr<Companion> _companion;
};

} // namespace Brindle::Tutorial
