/*
 * Replaces the purchase, platform store, inbox, session and analytics services with fakes that a
 * test can steer and read. A purchase made in the game reaches FakePurchases, which notes it, then
 * throws or hands the goods over through the game's own IPurchaseGranter, and answers with State.
 * Prices take another path: ReportProducts turns the loaded catalogue into a product list and
 * passes it to the listeners. StoreTest registers the fakes before a game is opened, and
 * OpenShopAt then opens the map, reports the products and taps the shop tab, in that order.
 */
#pragma once

// The game over a platform store that does what the test says.

#include "game/contracts/social/IInbox.h"
#include "game/store/catalogue/StoreModel.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "framework/dependency/Service.h"
#include "framework/purchase/IPlatformPurchaseService.h"

namespace Lexmoor {

// The flags at the end choose the outcome of the next purchase; as they stand, it finishes and is
// granted.
struct FakePurchases : Object, Purchase::IPurchaseService {
    bool AreProductsLoaded() const override { return true; }
    Task<> RunGameLoadingOperation() override { co_return; }
    Task<> UpdatePurchases(CancellationToken) override { co_return; }
    Task<> RestorePurchases() override { co_return; }
    Task<Purchase::DetailedPurchaseResult> Purchase(Purchase::ProductId productId,
                                                    Purchase::PurchaseContext context) override {
        // Noted before any failure, so Bought lists attempts, not successes. Its size also numbers
        // the orders: the first purchase gets "order-1".
        Bought.push_back(productId.Name);
        // Fails is looked at before CutsOff, so with both set the purchase is declined, not
        // cancelled.
        if (Fails)
            throw InvalidOperationException("Declined");
        if (CutsOff)
            throw TaskCancelledException("The store's connection is gone");
        // A state other than Finished is returned without goods. With Grants off, the caller hears
        // of a finished purchase that has given nothing.
        if (State == Purchase::PurchaseResultState::Finished && Grants)
            co_await Service<Purchase::IPurchaseGranter>().GrantPurchase(
                productId, "order-" + std::to_string(Bought.size()), context, false);
        co_return Purchase::DetailedPurchaseResult{State};
    }

    // Grants without a purchase: Bought stays as it was, the caller picks the order id, and the
    // last argument is true where Purchase passes false.
    static Task<Purchase::GrantResult> Grant(std::string name, std::string orderId) {
        return Service<Purchase::IPurchaseGranter>().GrantPurchase(
            {std::move(name), Purchase::PurchaseProductType::Consumable}, std::move(orderId), {}, true);
    }
    static Purchase::Product ProductOf(const std::string& name, const std::string& price, std::string formattedPrice) {
        Purchase::Product product;
        product.Id = {name, Purchase::PurchaseProductType::Consumable};
        product.Title = name;
        // The parsed price is dereferenced unchecked, so it must be a number in text form, such as
        // "4.99".
        product.Price = *Attributes::Decimal::TryParse(price);
        product.Currency = "USD";
        product.FormattedPrice = std::move(formattedPrice);
        return product;
    }
    /// All of the catalogue, at its prices.
    static void ReportProducts() {
        Purchase::ProductList products;
        // Items without an IapId aren't sold through the platform and are left out. The list comes
        // from the StoreModel service, so the game has to be loaded by now.
        for (const StoreItem& item : Service<StoreModel>().StoreItems)
            if (!item.IapId.empty())
                products.push_back(ProductOf(item.IapId, item.PriceInUSD, "$" + item.PriceInUSD));
        for (auto* listener : FindServices<Purchase::IPurchaseProductListener>())
            listener->OnProductsLoaded(products);
    }

    std::vector<std::string> Bought;
    Purchase::PurchaseResultState State = Purchase::PurchaseResultState::Finished;
    bool Grants = true;
    bool Fails = false;
    bool CutsOff = false;
};

/// The phone's own store, which would report its products, too, is closed.
struct ClosedStore : Object, Purchase::IPlatformPurchaseService {
    Task<bool> Init(CancellationToken) override { return Task<bool>::FromResult(false); }
    void Reset(Purchase::ResetCause) override {}
    Task<Purchase::ProductList> LoadProducts(std::vector<Purchase::ProductId>, CancellationToken) override {
        return Task<Purchase::ProductList>::FromResult({});
    }
    Task<Purchase::DetailedPurchaseResult> Purchase(Purchase::ProductId) override {
        // A purchase that gets past FakePurchases to this store ends as cancelled.
        return Task<Purchase::DetailedPurchaseResult>::FromCancelled();
    }
    Task<> RestorePurchases(CancellationToken) override { return {}; }
    Task<std::vector<Purchase::ProductId>> UpdatePurchases(CancellationToken) override {
        return Task<std::vector<Purchase::ProductId>>::FromResult({});
    }
    bool IsFinishing(const Purchase::ProductId&) const override { return false; }
};

struct FakeInbox : Object, IInbox {
    void SendToSelf(const RewardInboxMessage& message, const std::vector<std::string>& tags) override {
        // Only the first tag is kept, and at() throws if a message comes without one.
        Messages.push_back(message.SubcategoryTrack + " " + message.Rewards.ToString() + " " + tags.at(0));
        // Summed over the messages, so Holds answers for everything received so far.
        Rewards.Add(message.Rewards);
    }
    bool Holds(std::string_view resource) const override { return Rewards.Get(resource) > 0; }

    std::vector<std::string> Messages;
    ResourcePool Rewards;
};

// Held in a base class that StoreTest names before MapTest: the fakes are built before the game's
// fixture and destroyed after it.
struct StoreFakes {
    Tests::FakeAnalytics analytics;
    FakePurchases purchases;
    ClosedStore closedStore;
    FakeInbox inbox;
    Tests::FakeSession session;
};

class StoreTest : protected StoreFakes, public MapTest {
protected:
    StoreTest() {
        GiveService<ServerEvents::IEventTracker>(analytics);
        GiveService<Purchase::IPurchaseService>(purchases);
        GiveService<Purchase::IPlatformPurchaseService>(closedStore);
        GiveService<IInbox>(inbox);
        GiveService<Connectivity::ISessionWatcher>(session);
        GivePlayer(R"({"resources": {"gold": 100}})");
    }

    void OpenShopAt(int level) {
        OpenMapAt(level);
        // Reported before the tab is tapped, so that the shop page opens with prices at hand.
        FakePurchases::ReportProducts();
        Play("tap shop_tab\nwait ShopPage\nframes 30");
    }
};

} // namespace Lexmoor
