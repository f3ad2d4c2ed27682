#include "samples/pairs/Shop.h"

#include "samples/pairs/Progress.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/ui/alerts/AlertViewExtensions.h"
#include "framework/ui/alerts/IAlertView.h"

namespace Pairs {

using namespace Purchase;
using Locale::LocalizeTextKey;

namespace {

const ProductId kCoins{"coins_100", PurchaseProductType::Consumable};
constexpr int kAmount = 100;

} // namespace

void Shop::BuyCoins() {
    auto& store = Service<IPurchaseService>();
    if (store.AreProductsLoaded())
        store.Purchase(kCoins).Forget();
    else
        SayThatItIsClosed();
}

/// Without the server nobody could check what the store says.
void Shop::SayThatItIsClosed() {
    auto alert = Service<Alert::IAlertViewFactory>().Create("");
    alert->SetTitle(LocalizeTextKey("pairs.title").Localize());
    alert->SetMessage(LocalizeTextKey("pairs.shop_closed").Localize());
    alert->SetButtons({LocalizeTextKey("pairs.go_on").Localize()});
    Alert::AlertViewExtensions::ShowAsync(std::move(alert)).Forget();
}

std::optional<std::vector<ProductId>> Shop::ProductIds() const { return std::vector{kCoins}; }

/// Also called for orders that an earlier run has left open.
Engine::Task<GrantResult> Shop::GrantPurchase(ProductId, std::string orderId, PurchaseContext, bool) {
    co_return _progress->GrantOrder(orderId, kAmount) ? GrantResult::Granted : GrantResult::AlreadyGranted;
}

void Shop::InjectMembers(Dependency::Injector& injector) { injector.Required(_progress); }

} // namespace Pairs
