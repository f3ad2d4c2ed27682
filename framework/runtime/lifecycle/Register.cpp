#include "framework/runtime/lifecycle/Register.h"

#include "framework/runtime/lifecycle/AppEventsInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::AppEvents {

void Register(Engine::DataAssetRegistry& assets) { assets.Add<AppEventsInstaller>("AppEventsInstaller"); }

} // namespace Brindle::AppEvents
