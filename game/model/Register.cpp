/*
 * Adds MapPathData to the engine's registry, with its name as the key.
 */
#include "game/model/Register.h"

#include "game/model/map/PathData.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterModel(Registry& registry) { registry.Add<MapPathData>("MapPathData"); }

} // namespace Lexmoor
