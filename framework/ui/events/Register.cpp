/*
 * Adds the components, assets and installer of the game events to the registry. Templates write
 * these strings, as in `GameEventAssetListener { ... }`, so changing one breaks the data that uses
 * it.
 */
#include "framework/ui/events/Register.h"

#include "framework/ui/events/GameEventAssetListener.h"
#include "framework/ui/events/GameEventInstaller.h"
#include "framework/ui/events/GameEventRaiser.h"

#include "engine/assets/Registry.h"

namespace Brindle::GameEvent {

void RegisterEvents(Registry& registry) {
    registry.Add<GameEventAssetListener>("GameEventAssetListener");
    registry.Add<GameEventRaiser>("GameEventRaiser");
    registry.Add<GameEventAsset>("GameEventAsset");
    registry.Add<GameEventsGroup>("GameEventsGroup");
    registry.Add<GameEventInstaller>("GameEventInstaller");
}

} // namespace Brindle::GameEvent
