/*
 * Runs the list one component at a time; an update moves on by one component at most, however long
 * it was.
 */
#include "framework/ui/tutorials/components/SequenceTutorialComponent.h"

namespace Brindle::Tutorial {

void SequenceTutorialComponent::StartAt(int index) {
    _currentIndex = index;
    // With three components, index 3 makes Completed() true and nothing more begins.
    if (!Completed())
        _current.Begin(Components()[index]);
}

void SequenceTutorialComponent::Update(float elapsed) {
    if (_currentIndex < 0 || Completed())
        return;
    _current.Update(elapsed);
    if (!Components()[_currentIndex]->Completed())
        return;
    _current.End();
    StartAt(_currentIndex + 1);
}

void SequenceTutorialComponent::Reset() {
    _current.End();
    _currentIndex = -1;
}

} // namespace Brindle::Tutorial
