#include "framework/ui/tutorials/components/SequenceTutorialComponent.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

void SequenceTutorialComponent::Load(ITutorial& tutorial, ITutorialManager& manager) {
    for (const auto& component : _tutorialComponents)
        LoadComponent(component.get(), tutorial, manager);
}

ITutorialComponent* SequenceTutorialComponent::Current() const {
    const bool isRunning = _currentIndex >= 0 && !Completed();
    return isRunning ? _tutorialComponents[_currentIndex].get() : nullptr;
}

void SequenceTutorialComponent::StartAt(int index) {
    _currentIndex = index;
    if (Current())
        Current()->Start();
}

void SequenceTutorialComponent::Start() { StartAt(0); }

void SequenceTutorialComponent::Update(float elapsed) {
    ITutorialComponent* current = Current();
    if (!current)
        return;
    UpdateComponent(current, elapsed);
    if (current->Completed()) {
        current->Reset();
        StartAt(_currentIndex + 1);
    }
}

void SequenceTutorialComponent::Reset() {
    if (Current())
        Current()->Reset();
    _currentIndex = -1;
}

void SequenceTutorialComponent::VisitFields(FieldVisitor& fields) {
    fields.Field("tutorialComponents", _tutorialComponents);
}

} // namespace Brindle::Tutorial
