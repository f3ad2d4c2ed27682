/*
 * Start() first asks the manager whether the other tutorial has completed already, and registers
 * as an observer only if it hasn't. OnCompleted() then lets the completions of other tutorials
 * pass until the name fits.
 */
#include "framework/ui/tutorials/components/WhenOtherTutorialCompletesComponent.h"

#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

void WhenOtherTutorialCompletesComponent::Start() {
    Reset();
    ITutorialManager& manager = *_tutorialManager;
    if (manager.HasCompletedTutorial(_otherTutorial.Id()))
        Complete();
    else
        manager.AddObserver(this);
}

void WhenOtherTutorialCompletesComponent::Reset() {
    TutorialComponent::Reset();
    if (auto* manager = _tutorialManager.Resolve()) // none when the program ends
        manager->RemoveObserver(this);
}

void WhenOtherTutorialCompletesComponent::OnCompleted(ITutorial& tutorial) {
    if (tutorial.Name() != _otherTutorial.Id())
        return;
    // Ends the observing first. Reset() also resets the base class, so Complete() has to come
    // after it.
    Reset();
    Complete();
}

void WhenOtherTutorialCompletesComponent::VisitFields(FieldVisitor& fields) {
    fields.Required("otherTutorial", _otherTutorial);
}

} // namespace Brindle::Tutorial
