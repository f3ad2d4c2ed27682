/*
 * When the observed tutorial completes, the manager is told to force the completion of the one
 * that `_otherTutorial` refers to. This class handles no other event, so a trigger or a reset of
 * the observed tutorial records nothing by it.
 */
#pragma once

#include "framework/dependency/Service.h"
#include "framework/ui/tutorials/ITutorialManager.h"
#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

/// Records another tutorial as completed along with the observed one.
class ForceCompleteOtherTutorialObserver : public DataAsset, public ITutorialObserver {
public:
    void OnCompleted(ITutorial&) override { _tutorialManager->ForceComplete(_otherTutorial.Id()); }
    void VisitFields(FieldVisitor& fields) override { fields.Required("otherTutorial", _otherTutorial); }

private:
    // Required in the content, as the observer has no other way to know which id to pass on.
    ITutorialConfigReference _otherTutorial;
    Dependency::ServiceLazyResolve<ITutorialManager> _tutorialManager;
};

} // namespace Brindle::Tutorial
