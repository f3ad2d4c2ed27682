#include "framework/ui/tutorials/components/SequenceTutorialComponent.h"

namespace Brindle::Tutorial {

ITutorialComponent* SequenceTutorialComponent::Current() const {
    const bool isRunning = _currentIndex >= 0 && !Completed();
    return isRunning ? Components()[_currentIndex].get() : nullptr;
}

void SequenceTutorialComponent::StartAt(int index) {
    _currentIndex = index;
    _isCurrentStarted = false;
    if (Current())
        StartComponent(*Current());
    _isCurrentStarted = true;
}

void SequenceTutorialComponent::Update(float elapsed) {
    ITutorialComponent* current = Current();
    if (!current)
        return;
    if (!_isCurrentStarted)
        StartAt(_currentIndex); // its first start has failed
    UpdateComponent(current, elapsed);
    if (current->Completed()) {
        current->Reset();
        StartAt(_currentIndex + 1);
    }
}

void SequenceTutorialComponent::Reset() {
    if (Current() && _isCurrentStarted)
        Current()->Reset();
    _currentIndex = -1;
}

} // namespace Brindle::Tutorial
