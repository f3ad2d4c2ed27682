/*
 * Adds no bindings itself: it hands the one container in turn to the install functions of the
 * three features.
 */
#include "game/extras/ExtrasInstaller.h"

#include "game/extras/looks/Looks.h"
#include "game/extras/piggy/Piggy.h"
#include "game/extras/wheel/Wheel.h"

namespace Lexmoor {

void ExtrasInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    InstallPiggy(container);
    InstallWheel(container);
    InstallLooks(container);
}

} // namespace Lexmoor
