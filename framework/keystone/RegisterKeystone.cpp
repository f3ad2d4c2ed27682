/*
 * Makes the classes of the engine and the framework known by name, so that templates, scenes and
 * installers can refer to them. The engine registers first and takes no argument; after it, each
 * framework module enters its own classes in the one registry passed in. Call it before loading
 * data that uses those names.
 */
#include "framework/keystone/RegisterKeystone.h"

#include "framework/ads/Register.h"
#include "framework/backend/events/Register.h"
#include "framework/backend/http/Register.h"
#include "framework/backend/services/Register.h"
#include "framework/content/Register.h"
#include "framework/core/Register.h"
#include "framework/core/json/setup/JsonInstaller.h"
#include "framework/dependency/Register.h"
#include "framework/extensions/Register.h"
#include "framework/integrations/services/Register.h"
#include "framework/locale/Register.h"
#include "framework/login/services/Register.h"
#include "framework/notifications/Register.h"
#include "framework/objects/Register.h"
#include "framework/purchase/Register.h"
#include "framework/runtime/device/Register.h"
#include "framework/runtime/lifecycle/Register.h"
#include "framework/runtime/platform/Register.h"
#include "framework/runtime/scenes/Register.h"
#include "framework/runtime/scheduler/Register.h"
#include "framework/startup/Register.h"
#include "framework/ui/alerts/Register.h"
#include "framework/ui/components/Register.h"
#include "framework/ui/events/Register.h"
#include "framework/ui/screens/Register.h"
#include "framework/ui/tutorials/Register.h"

#include "engine/assets/Registry.h"
#include "engine/host/Modules.h"

namespace Brindle {

// A new module needs its header above and a call here, otherwise data can't find its classes by
// name. A new class in an existing module goes into that module's own function instead.
// Integrations work this way: the single call to `RegisterIntegrations` brings in the support
// desk, rating and the other outside services.
void RegisterKeystone(Registry& registry) {
    Engine::RegisterEngine();

    Dependency::RegisterDependency(registry);
    RegisterCore(registry);
    RegisterObjects(registry);
    Scheduler::RegisterScheduler(registry);
    Platform::RegisterPlatform(registry);
    Hardware::RegisterDevice(registry);
    AppEvents::RegisterLifecycle(registry);
    ScenesManagement::RegisterScenes(registry);
    Network::RegisterHttp(registry);
    Backend::RegisterBackend(registry);
    ServerEvents::RegisterServerEvents(registry);
    RegisterContent(registry);
    Locale::RegisterLocale(registry);
    EngineExtensions::RegisterExtensions(registry);
    RegisterComponents(registry);
    GameEvent::RegisterEvents(registry);
    Tutorial::RegisterTutorials(registry);
    UI::RegisterScreens(registry);
    Alert::RegisterAlerts(registry);
    Login::RegisterLogin(registry);
    Purchase::RegisterPurchase(registry);
    GameLoading::RegisterStartup(registry);
    Ads::RegisterAds(registry);
    Notifications::RegisterNotifications(registry);
    RegisterIntegrations(registry);
    // Entered directly, as the only class that is named here rather than in a module's function.
    registry.Add<Json::JsonInstaller>("JsonInstaller");
}

} // namespace Brindle
