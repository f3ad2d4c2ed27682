#include "framework/runtime/lifecycle/DefaultRestarter.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Clock.h"

namespace Brindle::AppEvents {

void DefaultRestarter::InjectMembers(Dependency::Injector& injector) { injector.Required(_appEvents); }

void DefaultRestarter::RestartGame() {
    // The services have dropped the old run by now: without the new scene the game would stay half torn down.
    ErrorCollector errors;
    errors.Try([this] { _appEvents->TriggerGameWillRestart(); });
    Clock::Current().SetTimeScale(1); // whoever has paused the old run is gone
    SceneLoader::Load(0);
    errors.RaiseFirst();
}

} // namespace Brindle::AppEvents
