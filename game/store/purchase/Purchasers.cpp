/*
 * Turns a product's name into its id and passes the purchase on to the service; restoring is
 * passed on directly. Both pointers start as null, so InjectMembers has to come before either
 * call.
 */
#include "game/store/purchase/Purchasers.h"

#include "framework/dependency/Injector.h"
#include "framework/purchase/PurchaseExtensions.h"

namespace Lexmoor {

void Purchasers::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_purchases);
    injector.Required(_productIds);
}

void Purchasers::Purchase(const std::string& productIdName, ErrorDelegate finished) {
    using namespace Brindle::Purchase;
    // An unknown name never reaches the service: it is answered at once with an error, if anyone
    // listens.
    const auto productId = PurchaseProductIdProviderExtensions::GetProductId(_productIds, productIdName);
    if (productId)
        PurchaseServiceExtensions::PurchaseCallback(*_purchases, *productId, std::move(finished));
    else if (finished)
        finished(std::make_shared<Error>("There is no product " + productIdName));
}

void Purchasers::RestorePurchases(Callback<const ErrorPtr&> onDone) {
    Brindle::Purchase::PurchaseServiceExtensions::RestorePurchasesCallback(
        *_purchases, [onDone = std::move(onDone)](const ErrorPtr& error) { onDone(error); });
}

} // namespace Lexmoor
