/*
 * Enters the components for pooling, moving and choosing views in a registry, each under its class
 * name without the namespace.
 */
#include "framework/objects/Register.h"

#include "framework/objects/EngineObjectPool.h"
#include "framework/objects/ObjectMover.h"
#include "framework/objects/ViewFactory.h"

#include "engine/assets/Registry.h"

namespace Brindle {

void RegisterObjects(Registry& registry) {
    registry.Add<Pooling::EngineObjectPool>("EngineObjectPool");
    registry.Add<Utils::ObjectMover>("ObjectMover");
    registry.Add<Utils::ViewFactoryConfigurer>("ViewFactoryConfigurer");
}

} // namespace Brindle
