#include "game/bootstrap/RegisterGame.h"

#include "game/home/Register.h"

#include "engine/assets/DataAssets.h"
#include "engine/host/Modules.h"
#include "engine/scene/ComponentType.h"
#include "framework/backend/events/Register.h"
#include "framework/backend/http/RegisterHttp.h"
#include "framework/core/scene/RegisterCore.h"
#include "framework/dependency/Register.h"
#include "framework/extensions/Register.h"
#include "framework/locale/RegisterLocale.h"
#include "framework/runtime/device/Register.h"
#include "framework/runtime/lifecycle/Register.h"
#include "framework/runtime/platform/Register.h"
#include "framework/runtime/scenes/Register.h"
#include "framework/runtime/scheduler/Register.h"
#include "framework/startup/Register.h"
#include "framework/ui/alerts/Register.h"
#include "framework/ui/components/RegisterComponents.h"
#include "framework/ui/events/Register.h"
#include "framework/ui/screens/Register.h"
#include "framework/ui/tutorials/Register.h"

namespace Lexmoor {

void RegisterGame() {
    Engine::RegisterEngine();

    using namespace Brindle;
    auto& components = Engine::ComponentRegistry::Current();
    auto& assets = Engine::DataAssetRegistry::Current();
    Dependency::Register(components, assets);
    RegisterCore(components, assets);
    Scheduler::Register(assets);
    Platform::Register(components, assets);
    Hardware::Register(assets);
    AppEvents::Register(assets);
    ScenesManagement::Register(components, assets);
    Network::RegisterHttp(assets);
    ServerEvents::Register(assets);
    Locale::RegisterLocale(components, assets);
    EngineExtensions::Register(components);
    RegisterComponents(components, assets);
    GameEvent::Register(components, assets);
    Tutorial::Register(assets);
    UI::RegisterScreens(components, assets);
    Alert::Register(components, assets);
    GameLoading::Register(components, assets);

    RegisterHome(components, assets);
}

} // namespace Lexmoor
