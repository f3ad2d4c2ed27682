/*
 * Drives the iOS purchase service against a scripted App Store. The service's calls go through the
 * native interface to AppStore, which answers from its fields, mostly with JSON; Report sends
 * transactions the other way, through the same native interface into the service. The backend's
 * verdict and the confirmation of a grant come from the base fixture's Validate and Confirm. What
 * the store shall hold or refuse at the start has to be set before Launch, since products and open
 * transactions are read then.
 */
#include "tests/framework/purchase/PurchaseTest.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/purchase/PurchaseService.h"
#include "framework/purchase/ios/IosPurchaseService.h"

namespace {

using namespace Tests;
using namespace Brindle::Purchase::IOS;
using testing::ElementsAre;
using testing::HasSubstr;

/// Plays the device.
struct AppStore : Object, INativeSerializedInterface {
    // Answers a product request whatever ids were asked for. The last entry checks that products
    // nobody asked for are dropped, and club has a regular and an introductory period, so a test
    // can tell which of them is used.
    std::string products = R"({"products": [
        {"productIdentifier": "coins", "localizedTitle": "Coins", "price": 0.99, "currencyCode": "USD"},
        {"productIdentifier": "club", "subscriptionPeriod": {"unit": 2, "numberOfUnits": 1},
         "introductoryPrice": {"numberOfPeriods": 1, "subscriptionPeriod": {"unit": 1, "numberOfUnits": 1}}},
        {"productIdentifier": "unasked"}]})";
    // Goes out with the data in every answer that Respond builds. Tests put the JSON of an NSError
    // here, with or without a code.
    std::string error;
    std::string transactions = "[]";
    bool canPay = true;
    bool isBroken = false;
    int refreshes = 0;
    std::vector<std::string> payments;
    std::vector<std::string> finished;

    Task<NativeSerializedResponse> Respond(std::string data = {}) const {
        return Task<NativeSerializedResponse>::FromResult({std::move(data), error});
    }

    bool CanMakePayments() override { return canPay; }
    std::string ReceiptResponse() override { return R"({"receipt": "receipt )" + std::to_string(refreshes) + "\"}"; }
    std::string Transactions() override { return transactions; }
    Task<NativeSerializedResponse> RefreshReceipt(CancellationToken) override { return ++refreshes, Respond(); }
    bool FinishTransaction(const std::string& id) override { return finished.push_back(id), true; }
    Task<NativeSerializedResponse> RequestProducts(std::vector<std::string>, CancellationToken) override {
        return Respond(products);
    }
    void AddPayment(const std::string& productId, const std::string& appUser, int) override {
        if (isBroken)
            throw InvalidOperationException("broken");
        payments.push_back(productId + " " + appUser);
    }
    Task<NativeSerializedResponse> RestoreCompletedTransactions(std::string, CancellationToken) override {
        return Respond();
    }
};

class AppStoreTest : public PurchaseTest {
protected:
    void BindMore(Dependency::IBindingContainer& container) override {
        // The base fixture's bindings remain in the container, so this rank must make lookups of
        // the platform service end at the iOS one; otherwise payments would not reach appStore.
        constexpr int kAboveGoogle = 2;
        PurchaseTest::BindMore(container);
        container.Bind<INativeSerializedInterface>().ToInstance(&appStore);
        container.Bind<IOS::NativeInterface>().ToSingle();
        // The lookup leads to the single NativeInterface, so the object that Report feeds is also
        // the one that the service calls.
        container.Bind<IOS::INativeInterface>().ToLookup<IOS::NativeInterface>();
        container.Bind<IosPurchaseService>().ToSingle();
        container.Bind<IOS::INativeDelegate>().ToLookup<IosPurchaseService>();
        container.Bind<IPlatformPurchaseService>({}, kAboveGoogle).ToLookup<IosPurchaseService>();
        container.Bind<IPurchaseValidator<SKPaymentTransaction>>().ToSingle<IosPurchaseValidator>();
        container.Bind<IGrpcPurchasePersistencePlatform>().ToSingle<IosGrpcPurchasePersistencePlatform>();
    }

    // Builds a JSON list with one transaction. The error is pasted in raw and must itself be JSON,
    // either null or an object. The states are StoreKit's: 0 purchasing, 1 purchased, 2 failed, 3
    // restored, 4 deferred.
    static std::string Transaction(int state, const std::string& id, const std::string& error = "null",
                                   const std::string& product = "coins") {
        return R"([{"transactionState": )" + std::to_string(state) + R"(, "payment": {"productIdentifier": ")" +
               product + R"("}, "transactionIdentifier": ")" + id + R"(", "error": )" + error + "}]";
    }
    template <class... Args>
    void Report(const Args&... args) {
        Service<IOS::NativeInterface>().OnTransactionsUpdated(Transaction(args...));
    }

    AppStore appStore;
};

TEST_F(AppStoreTest, APurchaseIsFinishedAfterItsGrant) {
    Launch();
    const auto purchase = Purchases().Purchase(kCoins);
    ASSERT_EQ(appStore.payments.size(), 1u);
    // An entry is the product id, a blank and the app user, so 71 + 6 = 77 characters mean an app
    // user of 71.
    EXPECT_EQ(appStore.payments[0].size(), 71 + std::string("coins ").size());
    Report(0, "t1");
    Report(4, "t1");
    // Deferral already ends the caller's task; the payment that follows is validated all the same.
    EXPECT_EQ(purchase.Result().State, PurchaseResultState::Deferred);
    Report(1, "t1");
    const auto validation = backend->Take("Validation");
    EXPECT_EQ(validation->RequestAs<ValidationRequest>().itunes().receipt(), "receipt 0");
    Report(1, "t1"); // told twice
    EXPECT_EQ(backend->Count("Validation"), 0);
}

TEST_F(AppStoreTest, AnInvalidReceiptIsRefreshedOnce) {
    Launch();
    const auto purchase = Purchases().Purchase(kCoins);
    Report(1, "t1");
    const ExpectedLog refresh("refreshing receipt");
    // The first refusal makes the service fetch a new receipt and ask once more, which turns
    // "receipt 0" into "receipt 1".
    Validate(ValidationResponse::INVALID);
    const auto second = backend->Take("Validation");
    EXPECT_EQ(second->RequestAs<ValidationRequest>().itunes().receipt(), "receipt 1");
    ValidationResponse response;
    response.set_status(ValidationResponse::VALID_NOT_SYNCED);
    second->Answer(response);
    // A valid verdict must not finish the transaction yet. It stays with the store until Confirm,
    // so a run that ends in between can still settle it later.
    EXPECT_TRUE(appStore.finished.empty());
    Confirm();
    EXPECT_THAT(appStore.finished, ElementsAre("t1"));
    EXPECT_EQ(purchase.Result().OrderId, "t1");
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
}

TEST_F(AppStoreTest, AFailedTransactionIsFinishedAtOnce) {
    Launch();
    const struct {
        int code;
        std::string outcome;
    } kCases[] = {{2, "Canceled"},
                  {7, "TemporaryFailureException"},
                  {8, "PlatformUnavailableException"},
                  {1, "NSErrorException"}};
    for (const auto& [code, outcome] : kCases) {
        SCOPED_TRACE(outcome);
        // Only code 1 is expected in the log. The optional keeps that expectation alive until the
        // end of this round, and the other codes get none.
        std::optional<ExpectedLog> log;
        if (code == 1)
            log.emplace("OnPurchaseException coins(c)");
        const auto purchase = Purchases().Purchase(kCoins);
        Report(2, "t", R"({"code": )" + std::to_string(code) + R"(, "localizedDescription": "so"})");
        // Cancelling is a result while the other codes fault the task; turning either into a name
        // lets one column of the table hold both.
        EXPECT_EQ(purchase.IsFaulted() ? ShortTypeNameOf(purchase.Error()) : EnumName(purchase.Result().State),
                  outcome);
    }
    EXPECT_EQ(appStore.finished.size(), 4u);

    const ExpectedLog stranger("OnPurchaseException");
    Report(1, "t5", "null", "unloaded");
    appStore.canPay = false;
    EXPECT_THAT(MessageOf(Purchases().Purchase(kCoins).Error()), HasSubstr("payments are disabled"));
    // Payments are allowed again, but AddPayment now throws, and that exception has to arrive
    // through the task.
    appStore.canPay = appStore.isBroken = true;
    EXPECT_EQ(MessageOf(Purchases().Purchase(kCoins).Error()), "broken");
}

TEST_F(AppStoreTest, WhatTheStoreStillHoldsIsFinishedAtTheStart) {
    constexpr int kRestored = 3;
    // The store already holds this restored transaction when the run starts, and no purchase call
    // waits for it, hence the late entry in the diary.
    appStore.transactions = Transaction(kRestored, "t1");
    Launch();
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_THAT(buyer.TakeDiary(), testing::StartsWith("late:coins settled"));
    EXPECT_THAT(appStore.finished, ElementsAre("t1"));

    const ExpectedLog strange("unknown transaction state 9");
    Report(9, "t2");
    EXPECT_EQ(buyer.TakeDiary(), "failed:InvalidOperationException");
}

TEST_F(AppStoreTest, ProductsKeepTheOfferForNewSubscribers) {
    Launch();
    const auto& products = Service<IPurchaseProductProvider>();
    EXPECT_EQ(products.Products()->size(), 2u);
    EXPECT_EQ(PurchaseProductProviderExtensions::GetProduct(&products, "coins")->Price.ToString(), "0.99");
    // The introductory offer wins: one period of one week gives P1W, though the regular period is
    // one month.
    EXPECT_EQ(PurchaseProductProviderExtensions::GetProduct(&products, kClub)->Duration()->ToString(), "P1W");

    const auto restore = Purchases().RestorePurchases();
    const auto request = backend->Take("RestorePurchases");
    EXPECT_EQ(request->RequestAs<RestorePurchasesRequest>().itunes().receipt(), "receipt 1");
    request->Answer();
    Settle();
    EXPECT_TRUE(restore.IsCompleted());
}

TEST_F(AppStoreTest, TheBridgeHandsOnAllThatTheStoreSays) {
    Launch();
    appStore.products = R"({"invalidProductIdentifiers": ["gems"], "products": [{
        "productIdentifier": "club", "subscriptionGroupIdentifier": "clubs", "isFamilyShareable": true,
        "subscriptionPeriod": {"unit": 3, "numberOfUnits": 1},
        "discounts": [{"identifier": "back", "type": 1, "paymentMode": 2, "numberOfPeriods": 2,
                       "subscriptionPeriod": {"unit": 0, "numberOfUnits": 3}}]}]})";
    const auto response = Service<IOS::INativeInterface>().RequestProducts({"club", "gems"}, {}).Result();
    EXPECT_THAT(response.InvalidProductIdentifiers, ElementsAre("gems"));
    const SKProduct& club = response.Products.at(0);
    EXPECT_EQ(club.SubscriptionGroupIdentifier, "clubs");
    EXPECT_TRUE(club.IsFamilyShareable && !club.IntroductoryPrice);
    EXPECT_EQ(club.Discounts.at(0).Type, SKProductDiscountType::Subscription);
    EXPECT_EQ(club.Discounts[0].PaymentMode, SKProductDiscountPaymentMode::FreeTrial);
    // Without an introductory price the discount supplies the period: three days, twice, which
    // gives P3D and a count of 2.
    const Product product = club.ToGeneric("club", PurchaseProductType::Subscription);
    EXPECT_EQ(product.BillingPeriod->ToString(), "P3D");
    EXPECT_EQ(product.BillingPeriodCount, 2);
}

TEST_F(AppStoreTest, AProductMayGetAnotherIdInTheStore) {
    Launch();
    auto& store = Service<IosPurchaseService>();
    appStore.products = R"({"products": [{"productIdentifier": "coins2"}]})";
    // The game knows the product as coins, the store as coins2. The transaction names the store's
    // id and must still lead to a grant.
    store.LoadProducts({ProductId("coins", "coins2", PurchaseProductType::Consumable)}, {});
    Report(1, "t1", "null", "coins2");
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
}

TEST_F(AppStoreTest, WithoutAConnectionThereAreNoProducts) {
    // With an error that has no code the launch goes on without products; the one with code 5
    // below comes out as an exception.
    appStore.error = R"({"localizedDescription": "no network"})";
    Launch();
    EXPECT_FALSE(Purchases().AreProductsLoaded());
    appStore.error = R"({"code": 5, "localizedDescription": "odd"})";
    EXPECT_THROW(Service<IosPurchaseService>().LoadProducts({kCoins}, {}).Result(), NSErrorException);
}

} // namespace
