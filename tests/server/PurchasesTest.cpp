/*
 * Follows purchases from a sandbox store through the server's validation and confirmation. Buy
 * plays the phone's part and returns the request a game would send, with the store's receipt and
 * signature in it. Validate submits that request and Confirm then reports the order as delivered,
 * in this order, since an order that was never validated cannot be confirmed. Until confirmation
 * the server calls an order VALID_NOT_SYNCED, afterwards VALID_DUPLICATED, whoever asks.
 */
#include "tests/server/ServerTest.h"
#include "tests/support/TemporaryFolder.h"

#include "engine/base/Application.h"
#include "engine/base/MainThread.h"
#include "platform/HostRuntime.h"
#include "platform/SandboxStore.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

using namespace br::rpc::cindral::purchaseV2;
using Engine::JavaObjectPtr;
using Engine::SandboxAnswer;

class PurchasesTest : public ServerTest {
protected:
    using ServerTest::ServerTest;

    /// What the store gives for a purchase; the player has paid, unless they pay later.
    ValidationRequest Buy(const Device& device, const std::string& productId,
                          SandboxAnswer answer = SandboxAnswer::GetIt) {
        const TemporaryFolder folder;
        Engine::Application::Current().persistentFolder = folder.Path();
        Engine::HostRuntime phone;
        Engine::SandboxStore::AddTo(phone, {.products =
                                                [&] {
                                                    // Only "club" gets a period, P1M for one month,
                                                    // which makes it a subscription; other products are
                                                    // bought once.
                                                    return std::vector<Engine::SandboxProduct>{
                                                        {productId, "", 1, productId == "club" ? "P1M" : ""}};
                                                },
                                            .showSheet = [&](const auto&, const auto& answered) { answered(answer); }});
        // Declared ahead of the callbacks, because the purchase update below writes into it by
        // reference.
        ValidationRequest request;
        const auto state = std::make_shared<Engine::JavaProxy>(), updates = std::make_shared<Engine::JavaProxy>();
        state->Method("onBillingSetupFinished", [](const JavaObjectPtr&) {});
        // Copies the first purchase of the list. The receipt must be taken over unchanged, since
        // the signature covers its exact text.
        updates->Method("onPurchasesUpdated", [&](const JavaObjectPtr&, const JavaObjectPtr& purchases) {
            const auto purchase = purchases->Call<JavaObjectPtr>("get", 0);
            auto& data = *request.mutable_google_play();
            data.set_transaction_data(purchase->Call<std::string>("getOriginalJson"));
            data.set_signature(purchase->Call<std::string>("getSignature"));
            data.set_order_id(purchase->Call<std::string>("getOrderId"));
        });
        const auto native = Engine::JavaClass::Find("es.brindle.keystone.purchase.NativePurchases").New();
        native->Call("startConnection", state, updates);
        const auto details = std::make_shared<Engine::JavaProxy>();
        details->Method("getProductId", [&] { return productId; });
        native->Call<JavaObjectPtr>("launchBillingFlow", details, -1);
        // The store's answers are posted to the main thread, so the request is complete only after
        // these rounds; the second also runs what the first one posts.
        Engine::MainThread::RunPosted();
        Engine::MainThread::RunPosted();
        *request.mutable_context() = device.Context();
        request.set_storeproductid(productId);
        // Differs from the store's id on purpose: this is the id that comes back in the list of
        // active subscriptions.
        request.set_internalproductid("the game's " + productId);
        return request;
    }

    // Takes the request by value and replaces its context, so one player can submit a purchase
    // that another one made. Gives the status by name, or the call's outcome if the call itself
    // failed.
    std::string Validate(const Device& device, ValidationRequest request) {
        *request.mutable_context() = device.Context();
        const auto answer = Call<ValidationResponse>(device, "cindral.purchaseV2.PurchaseService/Validation", request);
        return answer.Outcome == "ok" ? ValidationResponse::Status_Name(answer->status()) : answer.Outcome;
    }

    /// The failure's code; 0 for none.
    int Confirm(const Device& device, const std::string& orderId, const std::string& gateway = "google_play") {
        // Gives each command an id of its own, so confirming an order twice sends two commands and
        // not one command repeated.
        static int commands = 0;
        Packet::Request request;
        *request.mutable_context() = device.Context();
        Packet::Command& command = *request.mutable_data()->add_commands();
        command.mutable_common_data()->set_id("purchase " + std::to_string(++commands));
        command.mutable_purchase_command()->set_receipt(orderId);
        command.mutable_purchase_command()->set_gateway(gateway);
        const auto answer = Call<Packet::Response>(device, "cindral.PacketService/Packet", request);
        Packet::Command::Error error;
        // If the response holds something other than an error, nothing is unpacked and the code
        // keeps its default of 0.
        answer->data(0).commands(0).response().UnpackTo(&error);
        return error.code();
    }

    std::vector<std::string> Subscriptions(const Device& device) {
        ActiveSubscriptionsRequest request;
        *request.mutable_context() = device.Context();
        const auto answer = Call<ActiveSubscriptionsResponse>(
            device, "cindral.purchaseV2.PurchaseService/ActiveSubscriptions", request);
        std::vector<std::string> ids;
        for (const ActiveSubscription& subscription : answer->active_subscriptions())
            ids.push_back(subscription.id());
        return ids;
    }
};

TEST_F(PurchasesTest, AnOrderIsNewUntilTheGameHasConfirmedIt) {
    Device alice = NewPlayer(1);
    const Device bob = NewPlayer(2);
    // Logs in anew each time, because the importance is read from the login's answer.
    const auto importance = [&] { return Login(alice)->generic_data().user().user_importance(); };
    EXPECT_EQ(importance(), User::PLANKTON);
    const ValidationRequest purchase = Buy(alice, "coins");
    const std::string& orderId = purchase.google_play().order_id();
    // The store has sold the order, but the server has not seen its receipt yet.
    EXPECT_EQ(Confirm(alice, orderId), 404);
    EXPECT_EQ(Validate(alice, purchase), "VALID_NOT_SYNCED");
    // Validating again changes nothing; only a confirmation moves the order on.
    EXPECT_EQ(Validate(alice, purchase), "VALID_NOT_SYNCED");
    // Bob cannot confirm an order that was validated for Alice.
    EXPECT_EQ(Confirm(bob, orderId), 404);
    EXPECT_EQ(Confirm(alice, orderId), 0);
    // A repeated confirmation succeeds as well, so the game can send it again.
    EXPECT_EQ(Confirm(alice, orderId), 0);
    EXPECT_EQ(Validate(alice, purchase), "VALID_DUPLICATED");
    EXPECT_EQ(Validate(bob, purchase), "VALID_DUPLICATED");
    EXPECT_EQ(importance(), User::FISH);

    User::Remove::Request removal;
    *removal.mutable_request_context() = alice.BasicContext();
    ASSERT_EQ(Call(alice, "cindral.UserService/RemoveUser", removal).Outcome, "ok");
    EXPECT_EQ(Validate(bob, purchase), "VALID_DUPLICATED") << "an order outlives its account";
}

TEST_F(PurchasesTest, AReceiptIsGoodForWhatItSaysAndAsItWasSigned) {
    const Device alice = NewPlayer(1);
    const ValidationRequest good = Buy(alice, "coins");
    // Each case starts from a fresh copy of the good request and alters one thing.
    const auto changed = [&](auto change) {
        ValidationRequest request = good;
        change(request, *request.mutable_google_play());
        return Validate(alice, request);
    };
    EXPECT_EQ(changed([](auto& request, auto&) { request.set_storeproductid("gems"); }), "INVALID");
    EXPECT_EQ(changed([](auto&, auto& data) { data.set_order_id("SANDBOX.other"); }), "INVALID");
    // The extra space leaves the JSON's meaning alone but not the signed bytes.
    EXPECT_EQ(changed([](auto&, auto& data) { data.mutable_transaction_data()->append(" "); }), "INVALID");
    EXPECT_EQ(changed([](auto&, auto& data) { data.set_signature(""); }), "INVALID");
    EXPECT_EQ(changed([](auto&, auto& data) { data.set_signature(std::string(88, 'A')); }), "INVALID");
    EXPECT_EQ(changed([](auto& request, auto&) { request.mutable_itunes()->set_receipt("x"); }), "INVALID");
    EXPECT_EQ(changed([](auto& request, auto&) { request.clear_google_play(); }), "INVALID");
    // A mock status counts for nothing here, as this server runs without the option that
    // MockPurchasesTest passes.
    EXPECT_EQ(
        changed([](auto& request, auto&) { request.mutable_mock()->set_status(ValidationResponse::VALID_NOT_SYNCED); }),
        "INVALID");
    EXPECT_EQ(Validate(alice, Buy(alice, "coins", SandboxAnswer::PayLater)), "INVALID");
    // The refusals above have not used up the order: the untouched request is still new.
    EXPECT_EQ(Validate(alice, good), "VALID_NOT_SYNCED");
}

TEST_F(PurchasesTest, ASubscriptionRunsOnceItIsConfirmed) {
    const Device alice = NewPlayer(1);
    const ValidationRequest purchase = Buy(alice, "club");
    EXPECT_EQ(Validate(alice, purchase), "VALID_NOT_SYNCED");
    // Validation alone does not start the subscription; it is listed once the order is confirmed.
    EXPECT_THAT(Subscriptions(alice), testing::IsEmpty());
    EXPECT_EQ(Confirm(alice, purchase.google_play().order_id()), 0);
    EXPECT_THAT(Subscriptions(alice), testing::ElementsAre("the game's club"));
}

struct MockPurchasesTest : PurchasesTest {
    // Uses the constructor inherited from ServerTest to start the server with the option that
    // makes it obey mock statuses.
    MockPurchasesTest() : PurchasesTest({"--obey-mock-purchases"}) {}
};

TEST_F(MockPurchasesTest, AreValidWhenTheServerIsToldSo) {
    const Device alice = NewPlayer(1);
    ValidationRequest request;
    request.mutable_mock()->set_status(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_EQ(Validate(alice, request), "VALID_NOT_SYNCED");
    // No order "any" was ever validated; with the mock gateway that is no 404.
    EXPECT_EQ(Confirm(alice, "any", "mock"), 0);
}

} // namespace
} // namespace Tests
