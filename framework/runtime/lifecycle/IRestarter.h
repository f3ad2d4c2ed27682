#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

namespace Brindle::AppEvents {

/// Begins the game anew: services drop the state of the run, then the first scene is loaded again.
class IRestarter {
public:
    virtual ~IRestarter() = default;

    /// At once: the player has asked for it.
    virtual void RestartGame() = 0;

    /// For all restarts that the player has not asked for. They wait until they interrupt nothing, which the game knows
    /// best; `isStillWanted` is asked then, and again later while it says no. A restart settles all that wait.
    virtual void RestartUnasked(Delegate<bool()> isStillWanted = [] { return true; }) {
        if (isStillWanted())
            RestartGame();
    }
    /// One that waits is still wanted: the game begins anew as soon as it interrupts nothing.
    virtual bool IsRestartDue() const { return false; }
    /// Whether `RestartUnasked` does wait. Else only a player who comes back from the background may meet one.
    virtual bool CanWait() const { return false; }
};

} // namespace Brindle::AppEvents
