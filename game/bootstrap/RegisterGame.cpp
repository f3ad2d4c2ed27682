#include "game/bootstrap/RegisterGame.h"

#include "game/adverts/Register.h"
#include "game/board/Register.h"
#include "game/bootstrap/GameInstaller.h"
#include "game/bootstrap/session/GameServicesInstaller.h"
#include "game/collections/Register.h"
#include "game/cosmetics/Register.h"
#include "game/duels/Register.h"
#include "game/engagement/Register.h"
#include "game/events/Register.h"
#include "game/extras/Register.h"
#include "game/features/Register.h"
#include "game/hud/Register.h"
#include "game/loading/Register.h"
#include "game/map/Register.h"
#include "game/minigames/Register.h"
#include "game/model/Register.h"
#include "game/modes/Register.h"
#include "game/profile/ProfileInstaller.h"
#include "game/rewards/Register.h"
#include "game/settings/SettingsInstaller.h"
#include "game/social/Register.h"
#include "game/store/Register.h"
#include "game/tracking/Register.h"
#include "game/tutorials/Register.h"
#include "game/ui/Register.h"
#include "game/ui/startup/StartScene.h"

#include "engine/assets/Registry.h"
#include "engine/host/Modules.h"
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

namespace Lexmoor {

void RegisterGame() {
    RegisterEngine();
    Registry& registry = Registry::Current();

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

    RegisterModel(registry);
    RegisterTracking(registry);
    RegisterGameUi(registry);
    RegisterStartScene(registry);
    RegisterCosmetics(registry);
    RegisterRewards(registry);
    RegisterModes(registry);
    RegisterHud(registry);
    RegisterBoard(registry);
    RegisterMap(registry);
    RegisterSettings(registry);
    RegisterProfile(registry);
    RegisterLoading(registry);
    RegisterGameTutorials(registry);
    RegisterSocial(registry);
    RegisterStore(registry);
    RegisterAdverts(registry);
    RegisterEvents(registry);
    RegisterFeatures(registry);
    RegisterCollections(registry);
    RegisterMinigames(registry);
    RegisterDuels(registry);
    RegisterExtras(registry);
    RegisterEngagement(registry);
    registry.Add<Json::JsonInstaller>("JsonInstaller");
    registry.Add<GameInstaller>("GameInstaller");
    registry.Add<GameServicesInstaller>("GameServicesInstaller");
}

} // namespace Lexmoor
