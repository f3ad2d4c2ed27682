/*
 * A component that is its own observer: it is registered with the manager from a start that has to
 * wait until the other tutorial completes or a reset comes.
 */
#pragma once

#include "framework/dependency/Service.h"
#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/ITutorialObserver.h"
#include "framework/ui/tutorials/TutorialConfig.h"

namespace Brindle::Tutorial {

/// Completes when another tutorial does, or has.
class WhenOtherTutorialCompletesComponent : public TutorialComponent, public ITutorialObserver {
public:
    void Start() override;
    void Reset() override;
    void OnCompleted(ITutorial& tutorial) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    // Its id serves both to ask the manager and to compare with a tutorial's name.
    ITutorialConfigReference _otherTutorial;
    Dependency::ServiceLazyResolve<ITutorialManager> _tutorialManager;
};

} // namespace Brindle::Tutorial
