/*
 * Completed() is true at all times, before a start and after a reset too, so nothing waits on it.
 */
#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

namespace Brindle::Tutorial {

/// Completes at once.
class NoConditionTutorialComponent : public TutorialComponent {
public:
    bool Completed() const override { return true; }
};

} // namespace Brindle::Tutorial
