#pragma once

// What the tutorials of the page of looks wait for.

#include "game/Forward.h"

#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/base/Event.h"

namespace Lexmoor {

class IsVanityTutorialActiveTrigger : public Tutorial::TutorialComponent {
public:
    bool Completed() const override;
};

/// Pieces are to be had: items need them, and a gift that may hold some waits. Looks again at each new screen.
class IsCollectionsTutorialActiveTrigger : public Tutorial::TutorialComponent {
public:
    void Start() override;
    void Reset() override;

private:
    void UpdateCompleted();

    Subscription _screenShown;
};

} // namespace Lexmoor
