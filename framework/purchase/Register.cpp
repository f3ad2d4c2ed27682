/*
 * Enters the sandbox catalogue, the sandbox sheet and the purchase installer into the registry,
 * each under its own class name as a string.
 */
#include "framework/purchase/Register.h"

#include "framework/purchase/PurchaseInstaller.h"
#include "framework/purchase/sandbox/SandboxSheet.h"

#include "engine/assets/Registry.h"

namespace Brindle::Purchase {

void RegisterPurchase(Registry& registry) {
    registry.Add<SandboxCatalogue>("SandboxCatalogue");
    registry.Add<SandboxSheet>("SandboxSheet");
    registry.Add<PurchaseInstaller>("PurchaseInstaller");
}

} // namespace Brindle::Purchase
