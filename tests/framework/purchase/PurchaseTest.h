#pragma once

// The purchase service with its Google store, over a sandbox store whose player answers as the test says:
//
//     Launch();
//     const auto purchase = Buy("coins", SandboxAnswer::GetIt);
//     backend->Take("Validation")->Answer(Verdict(ValidationResponse::VALID_NOT_SYNCED));

#include "tests/framework/backend/BackendTest.h"
#include "tests/framework/backend/sync/FakeCommandQueue.h"

#include "framework/purchase/PurchaseErrors.h"
#include "framework/purchase/PurchaseExtensions.h"
#include "framework/purchase/PurchaseInstaller.h"
#include "framework/purchase/PurchaseListeners.h"
#include "framework/runtime/lifecycle/AppEventsSubscriber.h"
#include "framework/ui/alerts/AlertInstaller.h"

#include "engine/base/Files.h"
#include "platform/HostRuntime.h"
#include "platform/SandboxStore.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"
#include "BR/Rpc/Cindral/packet_service.pb.h"

#include <gmock/gmock.h>

namespace Tests {

using namespace Purchase;
using namespace br::rpc::cindral::purchaseV2;

// The names match those in PurchaseTest::goods, which is how the buyer's list and the store's
// offer meet. Change both together.
inline const ProductId kCoins{"coins", PurchaseProductType::Consumable};
inline const ProductId kGems{"gems", PurchaseProductType::Consumable};
inline const ProductId kClub{"club", PurchaseProductType::Subscription};

/// The game's side: it has what was bought, and writes down all that it hears.
struct Buyer : Object, IPurchaseProductIdProvider, IPurchaseGranter, IPurchaseUpdateListener, IPurchaseProductListener {
    std::vector<ProductId> sells{kCoins, kGems, kClub};
    std::string diary;
    std::vector<std::string> grantedOrders;
    bool canSave = true;

    // Entries are joined by single spaces and the first has none before it, so a test can compare
    // the whole diary with one string.
    void Note(const std::string& text) { diary += (diary.empty() ? "" : " ") + text; }
    // Reading also empties the diary, so the next call returns what was noted since this one.
    std::string TakeDiary() { return std::exchange(diary, {}); }

    std::optional<std::vector<ProductId>> ProductIds() const override { return sells; }
    // Answers at once with a finished task. A first grant of coins without a context notes
    // "got:coins", or "late:coins" when deferred; a context's dump follows the name with no space
    // between.
    Task<GrantResult> GrantPurchase(ProductId productId, std::string orderId, PurchaseContext context,
                                    bool deferred) override {
        // This comes before the order is recorded, so a failed grant leaves no trace and the same
        // order can be granted once canSave is true again.
        if (!canSave)
            return Task<GrantResult>::FromResult(GrantResult::Failed);
        // A repeated order is told apart by its id alone and adds nothing to the diary, so a
        // double grant would show up as a second "got:" or "late:" entry.
        if (std::ranges::find(grantedOrders, orderId) != grantedOrders.end())
            return Task<GrantResult>::FromResult(GrantResult::AlreadyGranted);
        grantedOrders.push_back(orderId);
        Note((deferred ? "late:" : "got:") + productId.Name + (context ? context->dump() : ""));
        return Task<GrantResult>::FromResult(GrantResult::Granted);
    }

    void BeforePurchaseRequest(const ProductId&) override {}
    void AfterPurchaseRequest(const ProductId&) override {}
    void BeforeValidation(const ProductId&, const std::string&) override { Note("validates"); }
    void AfterValidation(const ProductId&, const std::string&, const ValidationResult& result) override {
        // An empty error counts as settled, just like a missing one; any other error leaves the
        // purchase "open".
        Note(Error::IsNullOrEmpty(result.Error) ? "settled" : "open");
    }
    void OnPurchaseException(const ProductId&, const std::string&, const std::exception_ptr& e) override {
        Note("failed:" + ShortTypeNameOf(e));
    }
    void OnPurchaseGranted(const ProductId&, const std::string&, const PurchaseContext&, bool) override {}
    void OnProductsLoaded(const ProductList& products) override { Note("products:" + std::to_string(products.size())); }
    void OnProductStateChanged(const ProductId& productId, const ProductState& state) override {
        Note(productId.Name + ":" + EnumName(state.Type));
    }
};

/// Makes alerts that show nothing: the test presses the buttons.
struct Alerts : Object, Alert::IAlertViewFactory {
    struct View : Alert::IAlertView {
        explicit View(Alerts& alerts) : alerts(alerts) {}
        // The text is read when the alert is shown, not when it is made. A later alert replaces
        // both the message and the callback of an earlier one.
        void Show(std::function<void(int)> callback) override {
            alerts.message = Message();
            alerts.press = std::move(callback);
        }
        void Hide() override {}
        // The view writes into its factory, so the Alerts object must outlive the views it made.
        Alerts& alerts;
    };

    std::unique_ptr<Alert::IAlertView> Create(const std::string&) override {
        return canShow ? std::make_unique<View>(*this) : nullptr;
    }

    // When false, Create returns null, which stands for a game that has no view to offer.
    bool canShow = true;
    std::string message;
    std::function<void(int)> press;
};

class PurchaseTest : public BackendTest {
protected:
    // The store is opened in the constructor's body, when phone, goods and the other fields
    // already exist.
    PurchaseTest() { OpenStore(); }
    // End runs here because buyer and queue, which the container knows by address, are destroyed
    // right after this body.
    ~PurchaseTest() override { End(); }

    /// The phone as after it was switched on; its store has kept its orders.
    void OpenStore() {
        // Both callbacks go through this fixture: goods is read anew at each request, so a test
        // may change the offer later, and showing a sheet merely keeps its answer function for
        // Buy.
        store = SandboxStore::AddTo(
            phone, {.products = [this] { return goods; },
                    .showSheet = [this](const SandboxProduct&, auto answered) { answerSheet = answered; }});
    }

    // One buyer stands behind four interfaces, so grants and listener calls land in the same diary
    // in the order they happen.
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Install<AppEvents::AppEventsSubscriber>();
        container.Bind<ServerSync::ICommandQueue>().ToInstance(&queue);
        container.Bind<IPurchaseProductIdProvider>().ToInstance(&buyer);
        container.Bind<IPurchaseGranter>().ToInstance(&buyer);
        container.Bind<IPurchaseUpdateListener>().ToInstance(&buyer);
        container.Bind<IPurchaseProductListener>().ToInstance(&buyer);
        container.Install(installer);
    }

    /// Until the game is loaded and the store has said all that it has to say.
    void Launch() {
        Install();
        FindServices<IPurchaseUpdateListener>(); // as a game's services do when they are made
        FindServices<IPurchaseProductListener>();
        Purchases().RunGameLoadingOperation();
        Settle();
        Load();
        Settle();
        // Notes from the start are dropped, so a test's first TakeDiary begins with its own
        // actions.
        buyer.TakeDiary();
    }

    /// A few frames, in which the backend tells of the subscriptions that run.
    void Settle() {
        for (int i = 0; i < 8; ++i) {
            MainThread::RunPosted();
            // Work posted by an answer runs in the next pass. The inner loop also answers requests
            // that arrive while it is answering.
            while (backend->Count("ActiveSubscriptions") > 0)
                backend->Take("ActiveSubscriptions")->Answer(subscriptions);
        }
    }

    // The returned task may still be unfinished, since validation and the queued command are
    // answered by separate calls.
    Task<DetailedPurchaseResult> Buy(const ProductId& productId, SandboxAnswer answer, PurchaseContext context = {}) {
        const auto purchase = Purchases().Purchase(productId, std::move(context));
        MainThread::RunPosted();
        // No sheet is there if the purchase stopped before reaching the store. The function is
        // taken out before it is called, so a sheet opened during the answer is not wiped.
        if (answerSheet)
            std::exchange(answerSheet, nullptr)(answer);
        MainThread::RunPosted();
        return purchase;
    }

    void Validate(ValidationResponse::Status status) {
        ValidationResponse response;
        response.set_status(status);
        backend->Take("Validation")->Answer(response);
        Settle();
    }
    /// The backend's answer to the oldest "purchase" command.
    void Confirm(const ErrorPtr& error = {}) {
        // A failed assertion leaves this helper but not the test that called it.
        ASSERT_FALSE(queue.commands.empty());
        // The command is copied and removed before its callback runs, because the callback may
        // queue another one and move the vector's elements.
        const auto command = queue.commands.front();
        queue.commands.erase(queue.commands.begin());
        command.OnFinished(nullptr, error);
        Settle();
    }

    /// What the store still holds.
    int OpenOrders() const {
        const auto text = ReadWholeFile(Application::Current().persistentFolder / "sandbox_orders.json");
        return text ? static_cast<int>(nlohmann::json::parse(*text).size()) : 0;
    }
    static IPurchaseService& Purchases() { return Service<IPurchaseService>(); }
    // Gives an empty string for a product without a state, so tests can compare plain text in
    // either case.
    static std::string StateOf(const ProductId& productId) {
        const auto state =
            PurchaseServiceExtensions::GetProductState(&Service<IPurchaseProductStateProvider>(), productId);
        return state ? EnumName(state->Type) : "";
    }

    // Declared ahead of store, so it is built before the store and destroyed after it.
    HostRuntime phone;
    std::vector<SandboxProduct> goods{
        {"coins", "Coins", 990'000, ""}, {"gems", "Gems", 4'990'000, ""}, {"club", "Club", 2'990'000, "P1M"}};
    std::shared_ptr<SandboxStore> store;
    // Holds a function while a sheet waits for the player, and is empty otherwise.
    std::function<void(SandboxAnswer)> answerSheet;
    Buyer buyer;
    FakeCommandQueue queue;
    // What Settle sends for each request. To start or end a subscription, change this and then
    // call Settle.
    ActiveSubscriptionsResponse subscriptions;
    std::shared_ptr<PurchaseInstaller> installer = std::make_shared<PurchaseInstaller>();
};

} // namespace Tests
