#include "framework/ui/events/Register.h"

#include "framework/ui/events/GameEventAssetListener.h"
#include "framework/ui/events/GameEventInstaller.h"
#include "framework/ui/events/GameEventRaiser.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::GameEvent {

void Register(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets) {
    components.Add<GameEventAssetListener>("GameEventAssetListener");
    components.Add<GameEventRaiser>("GameEventRaiser");
    assets.Add<GameEventAsset>("GameEventAsset");
    assets.Add<GameEventsGroup>("GameEventsGroup");
    assets.Add<GameEventInstaller>("GameEventInstaller");
}

} // namespace Brindle::GameEvent
