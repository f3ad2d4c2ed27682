/*
 * Follows a purchase through a sandbox of the Google store, a scripted backend and a command
 * queue. Buy opens the sheet and answers it, Validate answers the validation request, the buyer
 * grants, and Confirm answers the queued command, after which the order is consumed or the product
 * counts as owned. The tests interrupt or fail this path at its steps. End, OpenStore and Launch,
 * in that order, act as the next run, which finds the earlier orders and contexts. The buyer's
 * diary tells what was reported; late marks a grant that no purchase call was waiting for.
 */
#include "tests/framework/purchase/PurchaseTest.h"

#include "framework/purchase/IPlatformPurchaseService.h"
#include "framework/purchase/google/NativeInterface.h"

#include "platform/HostClasses.h"
#include "platform/OpenUrl.h"

namespace {

using namespace Tests;
using testing::ElementsAre;
using testing::HasSubstr;
using enum SandboxAnswer;

// The text becomes a JSON string and isn't parsed, so dump returns it with quotes around it.
PurchaseContext Context(const char* text) { return std::make_shared<const nlohmann::ordered_json>(text); }

TEST_F(PurchaseTest, AnOrderIsConsumedOnlyWhenTheBackendKnowsOfTheGrant) {
    Launch();
    const auto purchase = Buy(kCoins, GetIt);
    const auto request = backend->Take("Validation");
    const auto validation = request->RequestAs<ValidationRequest>();
    EXPECT_EQ(validation.storelocalprice() + validation.storelocalcurrency(), "0.99USD");
    EXPECT_EQ(request->call.Options.Timeout, 30);
    ValidationResponse response;
    response.set_status(ValidationResponse::VALID_NOT_SYNCED);
    request->Answer(response);
    Settle();
    EXPECT_EQ(buyer.TakeDiary(), "coins:Pending validates got:coins");
    ASSERT_EQ(queue.commands.size(), 1u);
    EXPECT_EQ(queue.commands[0].Command->Cmd().purchase_command().receipt(), validation.google_play().order_id());
    EXPECT_EQ(queue.sends, 1);
    // The grant alone doesn't consume the order. It stays open until the command is confirmed, so
    // a crash before that leaves something to settle.
    EXPECT_EQ(OpenOrders(), 1);
    EXPECT_FALSE(purchase.IsOver());

    Confirm();
    EXPECT_EQ(OpenOrders(), 0);
    EXPECT_EQ(purchase.Result().State, PurchaseResultState::Finished);
    EXPECT_EQ(buyer.TakeDiary(), "coins:Available settled");
}

TEST_F(PurchaseTest, WhatWasBoughtIsSentAlsoWhileALessonHoldsThePlayersStateBack) {
    Launch();
    queue.isAutoSyncEnabled = false;
    Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    // The state goes out once even with automatic sync off, and the switch must be left as it was.
    EXPECT_EQ(queue.statesSent, 1);
    EXPECT_FALSE(queue.isAutoSyncEnabled);
}

TEST_F(PurchaseTest, TheVerdictDecidesWhatHappensToAnOrder) {
    Launch();
    const auto duplicate = Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_DUPLICATED);
    // The verdict says that the backend knows this order already, so there is no got entry: it is
    // consumed without another reward.
    EXPECT_EQ(buyer.TakeDiary(), "coins:Pending validates coins:Available settled");
    EXPECT_TRUE(duplicate.IsCompleted());
    EXPECT_EQ(OpenOrders(), 0);

    const ExpectedLog refusal("Purchase validation response: Invalid");
    const auto forged = Buy(kCoins, GetIt);
    Validate(ValidationResponse::INVALID);
    EXPECT_THROW(forged.Result(), PurchaseValidationException);
    EXPECT_EQ(buyer.TakeDiary(), "coins:Pending validates open coins:Available");
    // A refusal ends the purchase call but leaves the order open.
    EXPECT_EQ(OpenOrders(), 1);

    const auto again = Buy(kCoins, GetIt); // the open order answers for it, and nobody pays twice
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_TRUE(again.IsCompleted());
    EXPECT_EQ(OpenOrders(), 0);
}

TEST_F(PurchaseTest, APlayerWhoDoesNotPayGetsNothingAndMayTryAgain) {
    Launch();
    EXPECT_EQ(Buy(kCoins, Cancel).Result().State, PurchaseResultState::Canceled);
    const ExpectedLog decline("OnPurchaseException coins(c)");
    EXPECT_THROW(Buy(kCoins, Decline).Result(), ErrorException);
    EXPECT_EQ(StateOf(kCoins), "Available");
    EXPECT_EQ(backend->Count("Validation"), 0);

    // The callback form knows only paid or an error, so even Canceled and Deferred, which are
    // results in the task form, arrive as errors.
    const auto costs = [&](SandboxAnswer answer) {
        std::string outcome = "free";
        PurchaseServiceExtensions::PurchaseCallback(
            Purchases(), kGems, [&](const ErrorPtr& error) { outcome = error ? error->Msg : "paid"; });
        MainThread::RunPosted();
        std::exchange(answerSheet, nullptr)(answer);
        MainThread::RunPosted();
        return outcome;
    };
    EXPECT_THAT(costs(Cancel), HasSubstr("Canceled"));
    EXPECT_THAT(costs(PayLater), HasSubstr("Deferred"));
}

TEST_F(PurchaseTest, WhoPaysLaterGetsItLaterAlsoInTheNextRun) {
    Launch();
    EXPECT_EQ(Buy(kCoins, PayLater).Result().State, PurchaseResultState::Deferred);
    EXPECT_EQ(backend->Count("Validation"), 0);
    End();
    OpenStore();
    Launch();
    // The order is still pending after the restart, so there is nothing to validate until the time
    // to pay has passed.
    EXPECT_EQ(backend->Count("Validation"), 0);
    Pass(SandboxStore::kSecondsToPayLater);
    Settle();
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_THAT(buyer.TakeDiary(), HasSubstr("late:coins"));
}

TEST_F(PurchaseTest, WhatTheGameCouldNotSaveStaysOpen) {
    Launch();
    buyer.canSave = false;
    const ExpectedLog failure("was not granted");
    const auto purchase = Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_THROW(purchase.Result(), PurchaseValidationException);
    // Without a saved grant no command may go to the backend, or the order could be closed with
    // nothing given for it.
    EXPECT_TRUE(queue.commands.empty());

    buyer.canSave = true;
    app->TriggerWasOnBackground();
    Settle();
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_THAT(buyer.TakeDiary(), HasSubstr("late:coins"));
    EXPECT_EQ(OpenOrders(), 0);
}

TEST_F(PurchaseTest, GrantsWaitForTheGame) {
    Launch();
    Buy(kCoins, GetIt);
    End();
    OpenStore();
    Install();
    // Loading runs without the signal that the game was loaded, so validation can finish while the
    // grant has to wait.
    Purchases().RunGameLoadingOperation();
    Settle();
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_TRUE(buyer.grantedOrders.empty());
    app->TriggerGameWasLoaded();
    Settle();
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
    Confirm();
    EXPECT_EQ(OpenOrders(), 0);
}

TEST_F(PurchaseTest, ALostBillingServiceLeavesOrdersAndTheLoadedGameAlone) {
    Launch();
    const auto settling = Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    // The disconnect meets two purchases: coins, already validated and waiting for its
    // confirmation, and gems, still without an answer from the player. Only gems is cancelled.
    const auto choosing = Purchases().Purchase(kGems);
    store->Disconnect();
    Settle();
    EXPECT_TRUE(choosing.IsCancelled());
    EXPECT_EQ(backend->Count("Validation"), 0) << "the order is still being settled";
    EXPECT_EQ(StateOf(kGems), "Available");
    Confirm();
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
    EXPECT_EQ(OpenOrders(), 0);

    MainThread::RunPosted();
    // Drops the sheet for gems that nobody answered, so that the second disconnect happens with no
    // purchase under way.
    answerSheet = nullptr;
    store->Disconnect();
    Settle();
    app->TriggerWasOnBackground();
    Settle();
    EXPECT_EQ(StateOf(kCoins), "Available");
}

TEST_F(PurchaseTest, WhatFailsAfterTheGrantIsNoFailedPurchase) {
    Launch();
    const auto first = Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    {
        const ExpectedLog refusal("Purchase complete command sync had an error: no");
        Confirm(std::make_shared<Error>("no"));
    }
    // The player has the goods, so the refused command doesn't fail the purchase. The order stays
    // open, and the second purchase below meets it.
    EXPECT_TRUE(first.IsCompleted());
    EXPECT_EQ(StateOf(kCoins), "Available");
    EXPECT_EQ(OpenOrders(), 1);

    // The second argument is the response code with which the next call of this name fails.
    store->FailNext("consumeAsync", 2);
    const auto second = Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_TRUE(second.IsCompleted());
    // This was the first order again, which the buyer already has, so the count stays at 1.
    // Consuming failed, which is why one more look has to close it.
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
    app->TriggerWasOnBackground();
    Settle();
    Validate(ValidationResponse::VALID_DUPLICATED);
    EXPECT_EQ(OpenOrders(), 0);
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
}

TEST_F(PurchaseTest, ASubscriptionIsRewardedOnceAndStaysOwned) {
    Launch();
    Buy(kClub, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_EQ(buyer.TakeDiary(), "club:Pending validates got:club club:Owned settled");

    // Each round makes a new look at what is owned. In rounds 0 to 2 only the store lists the
    // subscription, from round 3 on the backend does too, and the state must not fall back to
    // Available in either case.
    for (int look = 0; look < 5; ++look) {
        if (look == 3) // until then only the store lists it
            subscriptions.add_active_subscriptions()->set_id("club");
        app->TriggerWasOnBackground();
        Settle();
        Validate(ValidationResponse::VALID_DUPLICATED);
    }
    EXPECT_THAT(buyer.TakeDiary(), testing::Not(HasSubstr("Available")));
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);

    app->TriggerWasOnBackground();
    // Runs the look step by step without Settle, to read the state while the look may still be
    // under way.
    MainThread::RunPosted();
    MainThread::RunPosted();
    MainThread::RunPosted();
    Validate(ValidationResponse::VALID_DUPLICATED);
    EXPECT_EQ(StateOf(kClub), "Owned");
}

TEST_F(PurchaseTest, WhatIsOwnedStaysSoThoughSeveralAskForItAtOnce) {
    Launch();
    Buy(kClub, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    buyer.TakeDiary();
    // Three ways to start a look. The first has no task of its own to wait for, so an empty one
    // takes its place.
    const std::function<Task<>()> askers[] = {[this] { return app->TriggerWasOnBackground(), Task<>(); },
                                              [] { return Purchases().UpdatePurchases(); },
                                              [] { return Purchases().RestorePurchases(); }};
    for (const auto& ask : askers) {
        const Task<> first = ask();
        app->TriggerWasOnBackground();
        Settle();
        // Two looks were started, the second while the first was open, and they share one
        // validation.
        EXPECT_EQ(backend->Count("Validation"), 1);
        Validate(ValidationResponse::VALID_DUPLICATED);
        EXPECT_TRUE(first.IsCompleted());
        EXPECT_EQ(buyer.TakeDiary(), "validates settled");
    }
}

TEST_F(PurchaseTest, TheBackendSaysWhenASubscriptionEnds) {
    Launch();
    auto& club = *subscriptions.add_active_subscriptions();
    club.set_id("club");
    const auto expiration = [this] {
        app->TriggerWasOnBackground();
        Settle();
        return PurchaseServiceExtensions::GetProductState(&Service<IPurchaseProductStateProvider>(), "club")
            ->Expiration;
    };
    EXPECT_FALSE(expiration());
    // The expiration is seconds plus nanoseconds: 500,000,000 ns add 500 ms to the full second.
    // Without a timestamp it stays empty, as checked above.
    club.mutable_expiration_ts()->set_seconds(1'800'000'000);
    club.mutable_expiration_ts()->set_nanos(500'000'000);
    EXPECT_EQ(expiration(), DateTime::FromUnixSeconds(1'800'000'000) + std::chrono::milliseconds(500));
}

TEST_F(PurchaseTest, WhatIsBoughtForGoodStaysInTheStoreAndCantBeBoughtAgain) {
    const ProductId album("album", "album_store", PurchaseProductType::Durable);
    buyer.sells.push_back(album);
    goods.push_back({"album_store", "Album", 990'000, ""});
    for (const bool isModern : {true, false}) {
        SCOPED_TRACE(isModern);
        store->hasProductDetails = isModern;
        Launch();
        Buy(album, GetIt);
        Validate(ValidationResponse::VALID_NOT_SYNCED);
        Confirm();
        EXPECT_EQ(buyer.TakeDiary(), "album:Pending validates got:album album:Owned settled");
        EXPECT_THROW(Purchases().Purchase(album).Result(), ProductUnavailableException);
        // A durable product isn't consumed, so its order remains in the store and the product
        // stays owned.
        EXPECT_EQ(OpenOrders(), 1);
        End();
        // The sandbox keeps its orders on disk. Unless they are removed, the second round would
        // find the album already owned.
        std::filesystem::remove(Application::Current().persistentFolder / "sandbox_orders.json");
        OpenStore();
    }
}

TEST_F(PurchaseTest, OrdersWithoutAnIdAreGrantedEachOnce) {
    Launch();
    // Feeds an order without an id straight to the delegate. The id is then made of GPR. and the
    // first non-empty part of the token between dots, so first.1 becomes GPR.first and .second.2
    // becomes GPR.second.
    const auto report = [](const char* token) {
        Service<Google::INativeDelegate>().OnPurchasesUpdated(
            {}, {Google::Purchase::FromJava(MakeJavaObject({{"getOrderId", nullptr},
                                                            {"getPackageName", ""},
                                                            {"getProducts", MakeJavaList({"coins"})},
                                                            {"getPurchaseTime", std::int64_t{0}},
                                                            {"getPurchaseToken", token},
                                                            {"getOriginalJson", "{}"},
                                                            {"getSignature", ""},
                                                            {"getPurchaseState", 1}}))});
    };
    report("first.1");
    report(".second.2");
    ASSERT_EQ(backend->Count("Validation"), 2);
    const auto settle = [this] {
        store->FailNext("acknowledgePurchase", 2); // these orders aren't the store's
        Validate(ValidationResponse::VALID_NOT_SYNCED);
        Confirm();
    };
    settle();
    settle();
    EXPECT_THAT(buyer.grantedOrders, ElementsAre("GPR.first", "GPR.second"));
    // The same token gives the same id, so the order is recognised and not granted again.
    report("first.1");
    settle();
    EXPECT_EQ(buyer.grantedOrders.size(), 2u);
}

TEST_F(PurchaseTest, AGameWithoutAStoreStartsAndSellsNothing) {
    // Replaces the host for this scope, and no store is added to it. End is called explicitly
    // below so that the services go while this host is still in place.
    const HostRuntime bare;
    const ExpectedLog log("The test store doesn't sell");
    Install();
    Purchases().RunGameLoadingOperation();
    Settle();
    EXPECT_EQ(log.Count(), 3);
    EXPECT_FALSE(Purchases().AreProductsLoaded());
    End();
}

TEST_F(PurchaseTest, WhoHasLeftHearsNothingMore) {
    Launch();
    auto& observer = Service<IPurchaseObserver>();
    observer.RemoveProductListener(&buyer);
    observer.RemoveUpdateListener(&buyer);
    Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_EQ(buyer.TakeDiary(), "got:coins") << "which it does as the granter";
}

TEST_F(PurchaseTest, ConsumablesCanBeBoughtThoughTheBackendIsSilent) {
    Launch();
    app->TriggerWasOnBackground();
    // Each call lets the look advance; four of them bring it to the request for active
    // subscriptions, which is then made to fail. Consumables must not depend on that answer.
    for (int i = 0; i < 4; ++i)
        MainThread::RunPosted();
    const ExpectedLog failure("AfterUpdatePurchases");
    backend->Take("ActiveSubscriptions")->Fail(GRPC::StatusCode::Internal);
    EXPECT_EQ(StateOf(kCoins), "Available");
    EXPECT_EQ(Buy(kCoins, Cancel).Result().State, PurchaseResultState::Canceled);
}

TEST_F(PurchaseTest, ABackendThatIsAwayIsAskedAgainOnceItIsBack) {
    Launch();
    const auto nextPing = [this] {
        // Lets time pass second by second until a ping arrives, so the test doesn't depend on the
        // exact delay.
        while (backend->Count("Ping") == 0)
            Pass(1);
        return backend->Take("Ping");
    };
    const auto fail = [this] {
        while (backend->Count("ActiveSubscriptions") > 0)
            backend->Take("ActiveSubscriptions")->Fail(GRPC::StatusCode::Unavailable);
    };
    app->TriggerWasOnBackground();
    Pass(1);
    fail();
    nextPing()->Fail(GRPC::StatusCode::Unavailable);
    Pass(6);
    fail();
    Pass(6);
    // After the failed ping, time alone starts no further look. Only the answered ping below does.
    EXPECT_EQ(backend->Count("ActiveSubscriptions"), 0) << "each look is an event for analytics";
    nextPing()->Answer();
    Pass(1);
    EXPECT_EQ(backend->Count("ActiveSubscriptions"), 1);
}

TEST_F(PurchaseTest, AnOrderThatTheBackendMissedWaitsOnlyForTheNextPurchase) {
    Launch();
    const auto coins = Buy(kCoins, GetIt);
    backend->Take("Validation")->Fail(GRPC::StatusCode::Unavailable);
    EXPECT_TRUE(coins.Error());
    const auto gems = Purchases().Purchase(kGems);
    // Six seconds are enough for another try at the coins order, as the end of the test shows, but
    // not while the gems sheet is open.
    Pass(6);
    ASSERT_TRUE(answerSheet);
    EXPECT_EQ(backend->Count("Validation"), 0);
    answerSheet(Cancel);
    Pass(6);
    EXPECT_TRUE(gems.IsOver());
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_EQ(buyer.grantedOrders.size(), 1u);
}

TEST_F(PurchaseTest, TheStoreIsAskedAgainAfterATemporaryFailure) {
    // Code 2 on connecting counts as temporary: loading ends without products, and the store is
    // tried again by itself about five seconds later.
    store->FailNext("startConnection", 2);
    store->hasProductDetails = false;
    Install();
    Purchases().RunGameLoadingOperation();
    Settle();
    EXPECT_FALSE(Purchases().AreProductsLoaded());
    Pass(5.25);
    Settle();
    ASSERT_TRUE(Purchases().AreProductsLoaded());
    const Product* club = PurchaseProductProviderExtensions::GetProduct(&Service<IPurchaseProductProvider>(), "club");
    // The lookup yields null for an unknown product, so this has to hold before club is read.
    ASSERT_TRUE(club);
    EXPECT_EQ(club->ToString(), "club(s) - Club - $2.99");
    EXPECT_EQ(club->Duration()->ToString(), "P1M");
}

TEST_F(PurchaseTest, AnOfflineSessionHasNoStore) {
    Install();
    GoOffline();
    Purchases().RunGameLoadingOperation();
    Settle();
    EXPECT_FALSE(Purchases().AreProductsLoaded());
    EXPECT_THROW(Purchases().Purchase(kCoins).Result(), InvalidOperationException);
}

TEST_F(PurchaseTest, ACancelledPurchaseLeavesTheContextOfAnOlderOrder) {
    Launch();
    auto& contexts = Service<IPurchaseContextStorage>();
    // Stored directly, as if an earlier order had left it. The cancelled purchase brings a context
    // of its own and must take only that one away.
    contexts.Add(kCoins, Context("older"), {});
    Buy(kCoins, Cancel, Context("cancelled"));
    EXPECT_EQ(contexts.Get(kCoins, {}).Result()->dump(), "\"older\"");
    contexts.Remove(kCoins, {});
    EXPECT_FALSE(contexts.Get(kCoins, {}).Result());
}

TEST_F(PurchaseTest, APurchaseThatMeetsAnOpenOrderLeavesNoContext) {
    Launch();
    Buy(kCoins, PayLater, Context("first"));
    app->TriggerWasOnBackground();
    Settle();
    const auto second = Buy(kCoins, GetIt, Context("second"));
    Settle();
    EXPECT_EQ(second.Result().State, PurchaseResultState::Deferred);
    auto& contexts = Service<IPurchaseContextStorage>();
    EXPECT_EQ(contexts.Get(kCoins, {}).Result()->dump(), "\"first\"");
    // Removing the first context uncovers no other: the second purchase ended as Deferred on the
    // open order, and its context wasn't kept.
    contexts.Remove(kCoins, {});
    EXPECT_FALSE(contexts.Get(kCoins, {}).Result());
}

TEST_F(PurchaseTest, AContextComesBackWithItsOwnPurchase) {
    Launch();
    const ExpectedLog decline("OnPurchaseException coins(c)");
    EXPECT_TRUE(Buy(kCoins, Decline, Context("first")).Error());
    Buy(kCoins, Cancel, Context("second"));
    // Neither the declined nor the cancelled attempt may leave its context behind; the paid order
    // has to find the third one after the restart.
    Buy(kCoins, GetIt, Context("third"));
    End();
    OpenStore();
    Launch();
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_THAT(buyer.TakeDiary(), HasSubstr("late:coins\"third\""));
}

TEST_F(PurchaseTest, AContextThatNeverHadAnOrderIsForgottenAtTheNextStart) {
    Launch();
    Buy(kGems, PayLater, Context("gems"));
    // The run ends while this sheet is open, which leaves a context without an order. The next
    // start drops it but keeps the one of gems, whose order is pending.
    Purchases().Purchase(kCoins, Context("left with an open sheet"));
    MainThread::RunPosted();
    End();
    answerSheet = nullptr;
    OpenStore();
    Launch();
    Buy(kCoins, GetIt, Context("second"));
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    EXPECT_THAT(buyer.TakeDiary(), HasSubstr("got:coins\"second\""));
    EXPECT_EQ(Service<IPurchaseContextStorage>().Get(kGems, {}).Result()->dump(), "\"gems\"") << "it may be paid yet";
}

TEST_F(PurchaseTest, AnOpenSheetOutlivesAResetWithItsContext) {
    Launch();
    const auto reset = [this](bool isRestart) {
        if (!isRestart)
            return store->Disconnect();
        // A restart resets the services, so loading and the loaded signal have to be repeated; the
        // other kind of reset only cuts the connection to the store.
        app->TriggerGameWillRestart();
        Purchases().RunGameLoadingOperation();
        Settle();
        Load();
    };
    for (const bool isRestart : {false, true}) {
        for (const SandboxAnswer answer : {GetIt, Cancel}) {
            Purchases().Purchase(kCoins, Context("first"));
            MainThread::RunPosted();
            reset(isRestart);
            Settle();
            // The sheet is answered after the reset, when no purchase call waits for it any more.
            // Paying yields a late grant with the first context; cancelling must clear that
            // context, so that the next purchase carries its own.
            std::exchange(answerSheet, nullptr)(answer);
            Settle();
            if (answer == Cancel)
                Buy(kCoins, GetIt, Context("second"));
            Validate(ValidationResponse::VALID_NOT_SYNCED);
            Confirm();
            EXPECT_THAT(buyer.TakeDiary(), HasSubstr(answer == Cancel ? "got:coins\"second\"" : "late:coins\"first\""));
            EXPECT_FALSE(Service<IPurchaseContextStorage>().Get(kCoins, {}).Result());
        }
    }
}

TEST_F(PurchaseTest, AnalyticsFollowAPurchaseStepByStep) {
    Launch();
    tracker.events.clear();
    Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    std::vector<std::string> steps;
    for (const std::string& event : tracker.events) {
        // An event is its name, a blank and JSON. Those without a funnel are listed by their name
        // from the 14th character on, which leaves transaction_start, for example.
        const auto data = nlohmann::json::parse(event.substr(event.find(' ')));
        EXPECT_EQ(data["order"]["client_uid"].get<std::string>().size(), 32u);
        steps.push_back(data.contains("funnel") ? data["funnel"]["step"].get<std::string>()
                                                : event.substr(13, event.find(' ') - 13));
    }
    EXPECT_THAT(steps, ElementsAre("900", "910", "960", "transaction_start", "980", "transaction_success", "1000"));
}

class BillingAlertTest : public PurchaseTest {
protected:
    void BindMore(Dependency::IBindingContainer& container) override {
        PurchaseTest::BindMore(container);
        container.Bind<Alert::IAlertViewFactory>(Alert::AlertViewServiceTags::Native).ToInstance(&alerts);
    }

    Alerts alerts;
};

TEST_F(BillingAlertTest, APlayerWithoutBillingIsToldOnceAndOnlyInTheLoadedGame) {
    constexpr int kBillingUnavailable = 3;
    std::string opened;
    // The lambda refers to a local string, so the viewer has to be taken away again before the
    // test ends.
    SetAddressViewer([&](std::string_view url) { return opened = url, true; });
    store->FailNext("startConnection", kBillingUnavailable);
    Install();
    Purchases().RunGameLoadingOperation();
    Settle();
    // The failure has already happened, but the alert is held back until the game is loaded.
    EXPECT_FALSE(alerts.press);
    Load();
    Settle();
    ASSERT_TRUE(alerts.press);
    EXPECT_THAT(alerts.message, HasSubstr("logged into Google Play"));
    std::exchange(alerts.press, nullptr)(0);
    EXPECT_NE(opened, "");
    SetAddressViewer(nullptr);

    store->FailNext("startConnection", kBillingUnavailable);
    app->TriggerWasOnBackground();
    Settle();
    EXPECT_FALSE(alerts.press);
}

TEST_F(BillingAlertTest, ProductsThatTheServiceCannotGiveAreNotAskedForAgain) {
    constexpr int kServiceUnavailable = 2;
    Launch();
    // On connecting, this code led to another try. For the products it brings up the alert and
    // faults the task.
    store->FailNext("queryProductDetailsAsync", kServiceUnavailable);
    const auto products = Service<IPlatformPurchaseService>().LoadProducts({kCoins}, {});
    Settle();
    EXPECT_TRUE(alerts.press);
    EXPECT_THROW(products.Result(), ErrorException);
}

TEST_F(PurchaseTest, AnOldStoreSellsBySkuAndConsumesWithoutAcknowledging) {
    store->hasProductDetails = false;
    Launch();
    // If this order were acknowledged, the call would fail; with an old store consuming it has to
    // be enough.
    store->FailNext("acknowledgePurchase", 6);
    const auto purchase = Buy(kCoins, GetIt);
    Validate(ValidationResponse::VALID_NOT_SYNCED);
    Confirm();
    EXPECT_EQ(purchase.Result().State, PurchaseResultState::Finished);
    EXPECT_EQ(OpenOrders(), 0);
}

TEST(PurchaseErrors, HaveCodesAndTellWhatTheLogShallKnow) {
    const auto error = [](auto exception) { return std::make_exception_ptr(std::move(exception)); };
    const GRPC::RpcException lost(GRPC::StatusCode::Unavailable, "gone");
    // For a validation exception the cause inside decides both columns. The codes of RpcException
    // fit -2 minus gRPC's status number: Unavailable is 14 and gives -16, Internal is 13 and gives
    // -15.
    const struct {
        std::exception_ptr exception;
        int code;
        bool isCritical;
    } kCases[] = {
        {nullptr, 0, false},
        {error(lost), -16, false},
        {error(PurchaseValidationException("no", error(lost))), -16, false},
        {error(GRPC::RpcException(GRPC::StatusCode::Internal, "odd")), -15, true},
        {error(PlatformUnavailableException("no billing")), -1, false},
        {error(TemporaryFailureException("later")), 0, false},
        {error(ProductUnavailableException("gone")), 0, true},
        {error(PurchaseValidationException("ended", error(TaskCancelledException("end")))), 0, false},
    };
    for (const auto& item : kCases) {
        SCOPED_TRACE(item.exception ? MessageOf(item.exception) : "none");
        const ErrorPtr record = PurchaseErrorExtensions::ToPurchaseError(item.exception);
        // Zero covers both a missing record and a record with code 0, so the missing one for a
        // cancelled task is checked separately below.
        EXPECT_EQ(record ? record->Code : 0, item.code);
        EXPECT_EQ(PurchaseErrorExtensions::IsCriticalForPurchase(item.exception), item.isCritical);
    }
    EXPECT_FALSE(PurchaseErrorExtensions::ToPurchaseError(error(TaskCancelledException("end"))));
}

TEST(ProductIds, AreEqualByNameAndType) {
    const ProductId gems("gems", "gems_store", PurchaseProductType::Consumable);
    EXPECT_EQ(gems.ToString(), "gems/gems_store(c)");
    // The store's id shows up in the text but has no part in equality; the type has.
    EXPECT_EQ(gems, ProductId("gems", PurchaseProductType::Consumable));
    EXPECT_NE(gems, ProductId("gems", PurchaseProductType::Durable));
    EXPECT_EQ((ActivePurchase{kClub, DateTime(2027, 3, 1)}.ToString()), "[club(s) 2027-03-01 00:00:00]");
    EXPECT_EQ((DetailedPurchaseResult{PurchaseResultState::Finished, "t1"}.ToString()), "Finished t1");
    EXPECT_THROW(ProductId("", PurchaseProductType::Durable), ArgumentException);
}

TEST(ProductIds, AreFoundAmongThoseThatTheGameSells) {
    using Ids = PurchaseProductIdProviderExtensions;
    const Buyer buyer;
    EXPECT_TRUE(Ids::HasProductId(buyer, kCoins));
    EXPECT_FALSE(Ids::HasProductId(buyer, ProductId("coins", PurchaseProductType::Durable)));
    EXPECT_EQ(Ids::GetProductId(&buyer, "club"), kClub);
    // Names are compared with their case, and a null provider yields no id rather than a failure.
    EXPECT_FALSE(Ids::GetProductId(&buyer, "Club"));
    EXPECT_FALSE(Ids::GetProductId(nullptr, "club"));
}

} // namespace
