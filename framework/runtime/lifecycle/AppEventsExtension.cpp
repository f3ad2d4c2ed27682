#include "framework/runtime/lifecycle/AppEventsExtension.h"

#include "framework/core/logging/Log.h"
#include "framework/runtime/platform/AndroidContext.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Preferences.h"

#include <cstdlib>

namespace Brindle::AppEvents {

bool AppEventsExtension::QuitGame() {
    return Platform::AndroidContext::CurrentActivity()->Call<bool>("moveTaskToBack", true);
}

void AppEventsExtension::KillGame(IAppEventsInternal& appEvents) {
    // Nothing that fails on the way may keep the process alive.
    ErrorCollector errors;
    errors.Try([&] { appEvents.TriggerApplicationQuit(); });
    errors.Try(Preferences::Save); // no next frame writes them
    errors.Try([] { Platform::AndroidContext::CurrentActivity()->Call("finishAndRemoveTask"); });
    for (const auto& error : errors.Errors())
        Log::x(error);
    std::_Exit(EXIT_SUCCESS);
}

} // namespace Brindle::AppEvents
