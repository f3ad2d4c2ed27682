/*
 * Enters the loading screen's controller and its intro in the registry, each under its class name.
 */
#include "game/loading/Register.h"

#include "game/loading/GameLoadingController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterLoading(Registry& registry) {
    registry.Add<GameLoadingController>("GameLoadingController");
    registry.Add<LMIntroSceneController>("LMIntroSceneController");
}

} // namespace Lexmoor
