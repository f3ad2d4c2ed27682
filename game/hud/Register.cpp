/*
 * Adds the points bar, its stars, the top bar, its controller and the sale flag to the registry
 * under the text names given here.
 */
#include "game/hud/Register.h"

#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterHud(Registry& registry) {
    registry.Add<ButterflyPointsContanier>("ButterflyPointsContanier");
    registry.Add<SaleFlagWidget>("SaleFlagWidget");
    registry.Add<StarWidget>("StarWidget");
    registry.Add<TopBarController>("TopBarController");
    registry.Add<TopBarView>("TopBarView");
}

} // namespace Lexmoor
