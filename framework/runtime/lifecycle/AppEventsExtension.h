#pragma once

#include "framework/Forward.h"

namespace Brindle::AppEvents {

class IAppEventsInternal;

class AppEventsExtension {
public:
    /// Sends the program to the background, where it stays alive; false when it stays in front.
    static bool QuitGame();
    /// Ends the process at once, after the `ApplicationQuit` handlers.
    [[noreturn]] static void KillGame(IAppEventsInternal& appEvents);
};

} // namespace Brindle::AppEvents
