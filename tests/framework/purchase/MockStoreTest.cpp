/*
 * Tests the store that needs no platform: it asks the developer through an alert how a purchase
 * shall end, or follows its switches. A purchase goes from the alert, or straight from a preset
 * response, over a delay that Pass lets run out, to validation and grant. The mock setting and the
 * mocked provider take effect while the container is built, so they have to be set before Install
 * or Launch.
 */
#include "tests/framework/purchase/PurchaseTest.h"

#include "framework/purchase/mock/MockPurchaseService.h"

namespace {

using namespace Tests;

class MockStoreTest : public PurchaseTest {
protected:
    MockStoreTest() { installer->Settings.MockEnabled = true; }

    void BindMore(Dependency::IBindingContainer& container) override {
        PurchaseTest::BindMore(container);
        container.Bind<Alert::IAlertViewFactory>(Alert::AlertViewServiceTags::Engine).ToInstance(&alerts);
        // Bound only when a test has one; without it the store makes up products of its own, such
        // as "Mocked club(s)".
        if (mocked)
            container.Bind<IPurchaseProductProvider>("mock").ToInstance(mocked);
    }

    void LaunchMock() {
        Launch();
        Pass(5);
        Settle();
    }
    Task<DetailedPurchaseResult> Choose(MockedPurchaseResponse response) {
        const auto purchase = Purchases().Purchase(kCoins);
        EXPECT_EQ(alerts.message, "Select payment result for coins(c)");
        // The press handler is taken out before it is called, so a non-null one later means a new
        // question. The response's number serves as the button's index.
        std::exchange(alerts.press, nullptr)(static_cast<int>(response));
        return purchase;
    }

    Alerts alerts;
    IPurchaseProductProvider* mocked = nullptr;
};

TEST_F(MockStoreTest, EndsPurchasesAsTheDeveloperSays) {
    LaunchMock();
    EXPECT_EQ(PurchaseProductProviderExtensions::GetProduct(&Service<IPurchaseProductProvider>(), "club")->ToString(),
              "club(s) - Mocked club(s) - $1.00");
    EXPECT_EQ(Choose(MockedPurchaseResponse::Cancel).Result().State, PurchaseResultState::Canceled);
    {
        const ExpectedLog failure("Payment failed");
        EXPECT_TRUE(Choose(MockedPurchaseResponse::Error).IsFaulted());
        // A question that can't be shown must fault the purchase, or its task would stay open.
        alerts.canShow = false;
        EXPECT_TRUE(Purchases().Purchase(kCoins).IsFaulted());
        alerts.canShow = true;
    }
    EXPECT_EQ(Choose(MockedPurchaseResponse::Pending).Result().State, PurchaseResultState::Deferred);
    app->TriggerWasOnBackground();
    Settle();

    const auto purchase = Choose(MockedPurchaseResponse::Success);
    Pass(2.25);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_TRUE(purchase.IsCompleted());
}

TEST_F(MockStoreTest, ItsSwitchesDecideWithoutQuestionsOrBackend) {
    LaunchMock();
    auto& store = Service<MockPurchaseService>();
    store.PurchaseResponse = MockedPurchaseResponse::Success;
    store.SkipValidation = true;
    const auto purchase = Purchases().Purchase(kCoins);
    EXPECT_FALSE(alerts.press);
    Pass(2.25);
    EXPECT_EQ(backend->Count("Validation"), 0);
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);

    store.ForceLoadProductsException = std::make_exception_ptr(Exception("sold out"));
    const auto products = store.LoadProducts({}, {});
    Pass(2.25);
    EXPECT_EQ(MessageOf(products.Error()), "sold out");
}

TEST_F(MockStoreTest, SellsWhatTheDeveloperProvides) {
    struct : Object, IPurchaseProductProvider {
        const ProductList* Products() const override { return &products; }
        ProductList products = std::vector<Product>(1);
    } provider;
    provider.products[0].Id = kGems;
    provider.products[0].Title = "A heap of gems";
    mocked = &provider;
    Install();
    EXPECT_EQ(Service<IPurchaseProductProvider>().Products()->size(), 1u) << "before the store has answered";
    // LaunchMock installs again, so the first container has to go before it.
    End();
    LaunchMock();
    EXPECT_EQ(PurchaseProductProviderExtensions::GetProduct(&Service<IPurchaseProductProvider>(), "gems")->Title,
              "A heap of gems");

    dynamic_cast<MockPurchaseValidator&>(Service<IPurchaseValidator<MockedPurchase>>()).ForceException =
        std::make_exception_ptr(Exception("forged"));
    const ExpectedLog refusal("forged");
    const auto purchase = Choose(MockedPurchaseResponse::Success);
    Pass(2.25);
    EXPECT_TRUE(purchase.IsFaulted());
    // The container still refers to the local provider, which is destroyed before the fixture is,
    // so it has to end here.
    End();
}

TEST_F(MockStoreTest, AQuestionThatIsOpenWhenTheGameRestartsIsOver) {
    LaunchMock();
    const auto purchase = Purchases().Purchase(kCoins);
    app->TriggerGameWillRestart();
    EXPECT_TRUE(purchase.IsCancelled());
}

TEST_F(MockStoreTest, FinishesWhatARunLeftBehind) {
    LaunchMock();
    Choose(MockedPurchaseResponse::Success);
    // The answer was given but its delay hasn't run, so the purchase is still open. It reaches the
    // next launch through the saved preferences.
    End();
    Preferences::Save();
    LaunchMock();
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
    app->TriggerWasOnBackground();
    Settle();
    // Once confirmed, the purchase isn't validated again by a later look.
    EXPECT_EQ(backend->Count("Validation"), 0);
}

} // namespace
