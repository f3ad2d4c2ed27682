/*
 * Brings in coins in two ways, by purchase and by video, both of which end in `Progress`.
 * `BuyCoins` only starts a purchase and tells of trouble; the coins come through `GrantPurchase`,
 * which gets the order's id. Videos first add to a debt in `VideoCoins`, which is paid once the
 * game is loaded.
 */
#include "samples/pairs/Shop.h"

#include "samples/pairs/Note.h"
#include "samples/pairs/Progress.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/purchase/PurchaseErrors.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

namespace Pairs {

using namespace Purchase;

namespace {

const ProductId kCoins{"coins_100", PurchaseProductType::Consumable};
constexpr int kAmount = 100;
constexpr int kCoinsForVideo = 20;

void Say(const std::string& textKey) { Alert::AlertViewExtensions::ShowAsync(MakeNote(textKey)).Forget(); }

} // namespace

Engine::Task<> Shop::BuyCoins() {
    auto& store = Service<IPurchaseService>();
    if (!store.AreProductsLoaded()) // without the server nobody could check what the store says
        co_return Say("pairs.shop_closed");
    try {
        const auto result = co_await store.Purchase(kCoins);
        if (result.State == PurchaseResultState::Deferred)
            Say("pairs.pays_later");
    } catch (const ProductPendingException&) {
        Say("pairs.pays_later");
    } catch (const Engine::TaskCancelledException&) { // the game restarts
    } catch (const Engine::Exception&) {
        Say("pairs.payment_failed");
    }
}

std::optional<std::vector<ProductId>> Shop::ProductIds() const { return std::vector{kCoins}; }

/// Also called for orders that an earlier run has left open.
Engine::Task<GrantResult> Shop::GrantPurchase(ProductId, std::string orderId, PurchaseContext, bool) {
    // `GrantOrder` remembers the id, so an order that comes twice pays 100 coins the first time
    // and 0 the second.
    co_return _progress->GrantOrder(orderId, kAmount) ? GrantResult::Granted : GrantResult::AlreadyGranted;
}

void Shop::InjectMembers(Dependency::Injector& injector) { injector.Required(_progress); }

void VideoCoins::OnAdRewarded(const Ads::AdTypeData& ad, const Ads::AdReward& reward, const Ads::AdError&) {
    if (ad.Type != Ads::AdType::RewardedAd || !reward)
        return;
    _owed += kCoinsForVideo;
    Pay();
}

void VideoCoins::OnGameWasLoaded() {
    _isGameLoaded = true;
    Pay();
}

// Two videos before the load make `_owed` 40, paid in one sum. `std::exchange` empties the debt
// before `AddCoins` runs, so a listener to `Changed` that leads back here finds nothing left to
// pay.
void VideoCoins::Pay() {
    if (_isGameLoaded && _owed > 0)
        _progress->AddCoins(std::exchange(_owed, 0));
}

void VideoCoins::InjectMembers(Dependency::Injector& injector) { injector.Required(_progress); }

} // namespace Pairs
