/*
 * Sells products through the store's platform, tracks each product's state and tells listeners of
 * the phases. Loading, a return from the background, a new connection, a restart and a retry lead
 * to TryInit: Init sets up the platform and loads products, and once that is done only refreshes
 * states. Purchase stores a context before the platform sells, GrantPurchase reads it, and it goes
 * when validation ends without error or no order came of it. Each state update is numbered, so a
 * refresh knows what was confirmed since it began. Reset renews the token of _run, which the
 * waiting work holds.
 */
#include "framework/purchase/PurchaseService.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/purchase/PurchaseErrors.h"
#include "framework/purchase/PurchaseExtensions.h"

namespace Brindle::Purchase {

using Connectivity::ConnectivityStatus;

void PurchaseService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_platform);
    injector.Required(_productIdProvider);
    injector.Required(_connectivityWatcher);
    injector.Required(_granter);
    // Without persistence the store's word alone decides what is owned; without storage Purchase
    // refuses a context.
    injector.Optional(_persistence);
    injector.Optional(_storage);
    injector.Optional(_mockedProductProvider, "mock");
    injector.Initializer<&PurchaseService::ServiceInit>(this);
}

void PurchaseService::ServiceInit() {
    _connectivity =
        _connectivityWatcher->ConnectivityChange().Subscribe(Bind<&PurchaseService::OnConnectivityChange>(this));
}

void PurchaseService::Dispose() {
    // Comes first, so that no change of connection can start a new attempt once the reset is done.
    _connectivity.Reset();
    Reset(ResetCause::GameEnd);
}

void PurchaseService::Reset(ResetCause cause) {
    Platform::CancellationTokenUtils::Refresh(_run);
    // The counter _tellings is not set back, so numbers given after a reset are still higher than
    // any mark taken before it.
    _productStates.clear();
    _lastTellings.clear();
    _products.clear();
    _productsLoaded = false;
    _initState = InitStateType::Pending;
    if (cause == ResetCause::GameEnd) {
        _gameLoaded = false;
        _ranGameLoadingOperation = false;
        // Ends the grants that wait for the game to load, and leaves a fresh completion for the
        // next game. A reconnect skips this, as the game stays loaded.
        std::exchange(_gameLoading, {}).TrySetCanceled();
    }
    _platform->Reset(cause);
    // The map is emptied before the purchases are ended, because an ending purchase erases its own
    // entry and would disturb the loop.
    for (const auto& [id, end] : std::exchange(_ongoingPurchases, {}))
        end.TrySetCanceled();
}

const ProductList* PurchaseService::Products() const {
    // Set once a list that isn't empty has come; until then the mock's products show, or null
    // without a mock.
    if (_productsLoaded)
        return &_products;
    return _mockedProductProvider ? _mockedProductProvider->Products() : nullptr;
}

// What brings the service to life

Task<> PurchaseService::RunGameLoadingOperation() {
    // Only starts the first attempt: game loading doesn't wait for the store.
    _ranGameLoadingOperation = true;
    TryInit();
    return {};
}

void PurchaseService::OnGameWasLoaded() {
    _gameLoaded = true;
    // Lets the grants go on that wait in GrantPurchase.
    _gameLoading.TrySetResult();
    if (!_ranGameLoadingOperation)
        TryInit();
}

void PurchaseService::OnWasOnBackground() {
    if (_gameLoaded)
        TryInit();
}

void PurchaseService::OnConnectivityChange(ConnectivityStatus status) {
    if (status == ConnectivityStatus::Connected && _gameLoaded)
        TryInit();
}

void PurchaseService::OnRestartRequired() {
    // Needed before TryInit: in the state Done, Init would only refresh the product states.
    Reset(ResetCause::Reconnect);
    TryInit();
}

/// A failure is not reported here: the listeners have heard of it.
void PurchaseService::TryInit() {
    Init().Then([this](const Task<bool>& attempt) { TryAgainAfter(attempt.Error()); });
}

void PurchaseService::TryAgainAfter(const std::exception_ptr& failure) {
    // Other failures set no timer; the next attempt then comes with one of the other occasions,
    // such as a return from the background.
    if (PurchaseErrorExtensions::IsBackendAway(failure))
        TryAgainSoon();
}

void PurchaseService::TryAgainSoon() {
    // One pause serves all who ask during it.
    if (std::exchange(_willTryAgain, true))
        return;
    Platform::CancellationTokenUtils::Delay(RetryDelayInMillis / 1000.0, _run->Token())
        .Then([this](const Task<>& pause) {
            // Cleared even when the pause was cancelled, or no later call could start another one.
            _willTryAgain = false;
            // A connection that is known to be gone tells when it is back.
            if (!pause.IsCancelled() && _connectivityWatcher->Connectivity() != ConnectivityStatus::Disconnected)
                TryInit();
        });
}

// True only for the call that itself made the service ready. A call that finds it Done refreshes
// the states and returns false, and one that finds an attempt under way returns false at once.
Task<bool> PurchaseService::Init() {
    if (_initState == InitStateType::Done)
        co_await RefreshProductStates(_run->Token());
    if (_initState != InitStateType::Pending)
        co_return false;

    // Set before the first wait, so that a second occasion during it doesn't start a second
    // attempt.
    _initState = InitStateType::InProcess;
    const CancellationToken run = _run->Token();
    bool isReady = false;
    std::exception_ptr failure;
    try {
        isReady = co_await InitPlatform(run);
        if (isReady)
            co_await UpdateProducts(run);
    } catch (const TaskCancelledException&) {
        isReady = false;
    } catch (...) {
        failure = std::current_exception();
    }
    // Has to come before _initState is written: the attempt that OnRestartRequired starts after
    // its reset may already be using it.
    if (run.IsCancelled())
        co_return false; // the reset has decided how it goes on
    // Back to Pending when the platform isn't ready or something failed, which lets the next
    // occasion try again.
    _initState = isReady && !failure ? InitStateType::Done : InitStateType::Pending;
    if (failure)
        std::rethrow_exception(failure);
    // Runs after the state is Done: a failure here can still lead to a retry, but that one only
    // refreshes, and purchases are possible meanwhile.
    if (isReady)
        co_await RefreshProductStates(run);
    co_return isReady;
}

// Repeats temporary failures without telling anyone, so listeners hear BeforeInit once however
// many attempts it takes.
Task<bool> PurchaseService::InitPlatform(CancellationToken run) {
    Tell(_phaseListeners, &IPurchasePhaseListener::BeforeInit);
    while (true) {
        try {
            const bool isReady = co_await _platform->Init(run);
            Tell(_phaseListeners, &IPurchasePhaseListener::AfterInit, isReady, nullptr);
            co_return isReady;
        } catch (const TemporaryFailureException&) {
        } catch (...) {
            Tell(_phaseListeners, &IPurchasePhaseListener::AfterInit, false, std::current_exception());
            throw;
        }
        // Stands after the handlers because C++ allows no co_await inside a catch block.
        co_await Platform::CancellationTokenUtils::Delay(RetryDelayInMillis / 1000.0, run);
    }
}

// Products and their states

Task<> PurchaseService::UpdateProducts(CancellationToken run) {
    _products.clear();
    const auto productIds = _productIdProvider->ProductIds();
    if (!productIds)
        co_return;
    ProductList products = co_await LoadProducts(*productIds, run);
    // An answer that arrives after a reset must not fill the list that the reset has cleared.
    run.ThrowIfCancelled();
    // An empty answer leaves _productsLoaded as it is and tells nobody, yet Init goes on to Done.
    if (products.empty())
        co_return;
    _products = std::move(products);
    _productsLoaded = true;
    Tell(_productListeners, &IPurchaseProductListener::OnProductsLoaded, _products);
}

Task<ProductList> PurchaseService::LoadProducts(std::vector<ProductId> productIds, CancellationToken run) {
    while (true) {
        // Told at each attempt, unlike BeforeInit: two temporary failures and then a success give
        // three of these and one AfterLoadProducts.
        Tell(_phaseListeners, &IPurchasePhaseListener::BeforeLoadProducts, productIds);
        try {
            ProductList products = co_await _platform->LoadProducts(productIds, run);
            Tell(_phaseListeners, &IPurchasePhaseListener::AfterLoadProducts, nullptr);
            co_return products;
        } catch (const TemporaryFailureException&) {
        } catch (...) {
            Tell(_phaseListeners, &IPurchasePhaseListener::AfterLoadProducts, std::current_exception());
            throw;
        }
        co_await Platform::CancellationTokenUtils::Delay(RetryDelayInMillis / 1000.0, run);
    }
}

ProductStateType PurchaseService::StateOf(const ProductId& productId) const {
    const auto found = _productStates.find(productId);
    return found == _productStates.end() ? ProductStateType::Unknown : found->second.Type;
}

void PurchaseService::UpdateProductState(const ProductId& productId, const ProductState& state) {
    // Numbered even when the state is unchanged, since a repeated "owned" is still a fresh
    // confirmation. With _tellings at 7, the product gets 8, and a refresh that began at 7 won't
    // free it.
    _lastTellings[productId] = ++_tellings;
    const auto [entry, isNew] = _productStates.try_emplace(productId);
    // Listeners hear of changes only, but a product's first state is told even when it equals the
    // default.
    if (!isNew && entry->second == state)
        return;
    entry->second = state;
    Tell(_productListeners, &IPurchaseProductListener::OnProductStateChanged, productId, state);
}

void PurchaseService::SetConsumedProductState(const ProductId& productId) {
    if (productId.ProductType == PurchaseProductType::Consumable)
        return UpdateProductState(productId, {ProductStateType::Available});
    // Keeps the known expiration instead of counting a new period from now; only the number is
    // renewed, so that a refresh under way leaves the product owned.
    if (StateOf(productId) == ProductStateType::Owned) { // the store lists it again at each look
        _lastTellings[productId] = ++_tellings;
        return;
    }
    // The end is an estimate from the billing period: one month with a count of 1 gives a month
    // from now. A product without a duration gets no end.
    const Product* product = PurchaseProductProviderExtensions::GetProduct(this, productId);
    const auto duration = product ? product->Duration() : std::nullopt;
    UpdateProductState(
        productId, {ProductStateType::Owned, duration ? std::optional(DateTime::UtcNow() + *duration) : std::nullopt});
}

/// Consumables can always be bought. What can be owned may be bought when neither the store nor the backend say that it
/// is; until they have answered it stays as it was.
Task<bool> PurchaseService::RefreshProductStates(CancellationToken run) {
    if (!_ongoingPurchases.empty()) {
        TryAgainSoon(); // another order may wait for this look
        co_return false;
    }
    // Taken before the consumables are freed, so their new numbers lie above it and the last step
    // doesn't free them again.
    const int begin = _tellings;
    const auto free = [this](auto isFree) {
        // Walks a copy, as a listener may cause a reset, which clears _products.
        for (const Product& product : ProductList(_products))
            if (isFree(product.Id))
                UpdateProductState(product.Id, {ProductStateType::Available});
    };
    // Done before the wait, so consumables can be bought even if the look at the store fails.
    free([](const ProductId& id) { return id.ProductType == PurchaseProductType::Consumable; });
    const bool isAnswered = co_await UpdateAllPurchases(run);
    run.ThrowIfCancelled();
    // With begin at 12, a product confirmed as owned under 13 stays so, while one last told under
    // 5 becomes available. One never told of counts as 0. An order that the platform is still
    // finishing keeps its product from being freed.
    if (isAnswered)
        free([&](const ProductId& id) { return _lastTellings[id] <= begin && !_platform->IsFinishing(id); });
    co_return true;
}

Task<> PurchaseService::UpdatePurchases(CancellationToken cancellation) {
    // Stops at whichever comes first, a reset or the caller's cancellation. The registration
    // refers to `update` and is declared after it, so it is gone before `update` is.
    const CancellationSource update(_run->Token());
    const Subscription caller = cancellation.Register([&update] { update.Cancel(); });
    co_await UpdateAllPurchases(update.Token());
}

/// False when the backend couldn't be asked.
Task<bool> PurchaseService::UpdateAllPurchases(CancellationToken cancellation) {
    Tell(_phaseListeners, &IPurchasePhaseListener::BeforeUpdatePurchases);
    std::exception_ptr failure;
    bool isAnswered = false;
    // Noted before the wait: a purchase that ends during the look may have an order that `held`
    // doesn't name.
    const bool isAnyoneBuying = !_ongoingPurchases.empty();
    const int begin = _tellings;
    try {
        const std::vector<ProductId> held = co_await _platform->UpdatePurchases(cancellation);
        // An order exists for these, so the next DoPurchase must not drop their context as that of
        // a sheet left unpaid.
        for (const ProductId& id : held)
            _openSheets.erase(id);
        if (_storage && !isAnyoneBuying && !cancellation.IsCancelled())
            co_await ForgetContextsWithoutOrder(held, begin);
        isAnswered = co_await UpdateActivePurchases(cancellation);
    } catch (...) {
        failure = std::current_exception();
    }
    // Told after a failure too, so listeners that began something at BeforeUpdatePurchases can end
    // it.
    Tell(_phaseListeners, &IPurchasePhaseListener::AfterUpdatePurchases, failure);
    if (failure)
        std::rethrow_exception(failure);
    co_return isAnswered;
}

/// A purchase that the game's end cut off keeps its context, as there may be an order. Where the store has none, the
/// product's next purchase would be granted with it. `begin` is the last telling before the store named what it holds.
Task<> PurchaseService::ForgetContextsWithoutOrder(std::vector<ProductId> held, int begin) try {
    for (const Product& product : ProductList(_products)) {
        const ProductId& id = product.Id;
        const auto hasOrder = [&] {
            return std::ranges::count(held, id) > 0 || _lastTellings[id] > begin || _ongoingPurchases.contains(id) ||
                   _openSheets.contains(id) || _platform->IsFinishing(id);
        };
        // The check runs anew before each removal, because a purchase may start or an order may
        // turn up during the wait. It repeats while Remove reports success, as a product can have
        // several contexts.
        while (!hasOrder() && co_await _storage->Remove(id, {})) {
        }
    }
} catch (const IoException&) { // without room here the purchases go on
    Log::x(std::current_exception());
}

/// What a subscription gives was granted with its order.
Task<bool> PurchaseService::UpdateActivePurchases(CancellationToken run) {
    if (!_persistence)
        co_return true;
    const auto purchases = co_await _persistence->LoadActivePurchases(run);
    run.ThrowIfCancelled();
    if (purchases)
        for (const ActivePurchase& purchase : *purchases)
            UpdateProductState(purchase.ProductId, {ProductStateType::Owned, purchase.Expiration});
    // An empty list is an answer, none is not; without one, RefreshProductStates leaves what can
    // be owned as it was.
    co_return purchases.has_value();
}

Task<> PurchaseService::RestorePurchases() {
    const CancellationToken run = _run->Token();
    Tell(_phaseListeners, &IPurchasePhaseListener::BeforeRestorePurchases);
    std::exception_ptr failure;
    bool isCancelled = false;
    try {
        if (_persistence)
            co_await _persistence->OnRestorePurchases(run);
        co_await _platform->RestorePurchases(run);
        // Comes last, so that the states show what the two steps before have restored.
        co_await UpdateActivePurchases(run);
    } catch (const TaskCancelledException&) {
        failure = std::current_exception();
        // Listeners are told of a cancellation as an error, but the caller's task ends normally.
        isCancelled = true;
    } catch (...) {
        failure = std::current_exception();
    }
    Tell(_phaseListeners, &IPurchasePhaseListener::AfterRestorePurchases, failure);
    if (failure && !isCancelled)
        std::rethrow_exception(failure);
}

// One purchase

Task<DetailedPurchaseResult> PurchaseService::Purchase(ProductId productId, PurchaseContext context) {
    if (ProductId::IsNullOrEmpty(productId))
        throw ArgumentNullException("productId");
    if (_initState != InitStateType::Done)
        throw InvalidOperationException("service is not initialized");
    // The context could not be kept for GrantPurchase, which may run much later.
    if (!_storage && context)
        throw ArgumentException("not context storage found");
    // Precedes the checks of the state, since the end of the last purchase may change it.
    co_await WaitForLastPurchase(productId);
    // With no purchase going on, this is one that the player pays later: a Deferred result leaves
    // the state at Pending.
    if (StateOf(productId) == ProductStateType::Pending)
        throw ProductPendingException("product not available");
    if (StateOf(productId) != ProductStateType::Available)
        throw ProductUnavailableException("product not available");

    // Those who wait in WaitForLastPurchase sleep on this. The entry is erased before it is set,
    // so they find the way free on waking.
    const TaskCompletion<> over;
    const Subscription next([over] { over.TrySetResult(); });
    _ongoingPurchases.insert_or_assign(productId, over);
    const auto makeAvailable = [&] {
        // Acts on Pending only: a product that became owned before a later step failed stays
        // owned.
        if (StateOf(productId) == ProductStateType::Pending)
            UpdateProductState(productId, {ProductStateType::Available});
    };
    try {
        const DetailedPurchaseResult result = co_await DoPurchase(productId, context);
        _ongoingPurchases.erase(productId);
        // A consumable that was granted but could not be settled is settled by the next refresh.
        if (result.State == PurchaseResultState::Canceled ||
            (result.State == PurchaseResultState::Finished && productId.ProductType == PurchaseProductType::Consumable))
            makeAvailable();
        Tell(_phaseListeners, &IPurchasePhaseListener::AfterPurchase, productId, context, result);
        co_return result;
    } catch (const TaskCancelledException&) {
        _ongoingPurchases.erase(productId);
        makeAvailable();
        throw;
    } catch (...) {
        _ongoingPurchases.erase(productId);
        makeAvailable();
        TryAgainAfter(std::current_exception()); // the order may have been paid
        Tell(_phaseListeners, &IPurchasePhaseListener::OnPurchaseException, productId, context,
             std::current_exception());
        throw;
    }
}

/// The player has its goods, and the store still settles it: for as long as the backend is away.
Task<> PurchaseService::WaitForLastPurchase(ProductId productId) {
    const CancellationSource patience;
    // Set once, outside the loop, so the limit holds for the whole wait even if other callers'
    // purchases come in between.
    patience.CancelAfter(LongestSettling);
    // Checked again after each waking, as another waiting caller may have begun its own purchase
    // first.
    while (_ongoingPurchases.contains(productId)) {
        if (patience.IsCancelled())
            throw ProductUnavailableException("the last purchase is not settled yet");
        const TaskCompletion<> change;
        // Both the time limit and the end of the purchase call this; the second call has no
        // effect, and the copy of `change` keeps a late one valid.
        const auto wake = [change] { change.TrySetResult(); };
        const Subscription timeOut = patience.Token().Register(wake);
        _ongoingPurchases[productId].GetTask().Then([wake](const Task<>&) { wake(); });
        co_await change.GetTask();
    }
}

Task<DetailedPurchaseResult> PurchaseService::DoPurchase(ProductId productId, PurchaseContext context) {
    if (_openSheets.erase(productId) > 0 && _storage && !_platform->IsFinishing(productId))
        co_await _storage->RemoveLatest(productId, {}); // the player has left that sheet without paying
    // Stored before the platform is asked, because the grant may come while Purchase still waits
    // for the store's answer.
    if (_storage)
        co_await _storage->Add(productId, context, _run->Token());
    Tell(_phaseListeners, &IPurchasePhaseListener::BeforePurchase, productId, context);
    UpdateProductState(productId, {ProductStateType::Pending});
    DetailedPurchaseResult result;
    std::exception_ptr failure;
    try {
        result = co_await _platform->Purchase(productId);
    } catch (const PurchaseValidationException&) {
        throw; // there is an order, which will need its context
    } catch (const TaskCancelledException&) {
        // Remembers that the outcome is open. The context is dropped if the product is bought
        // anew, or kept once an order appears.
        _openSheets.insert(productId);
        throw; // there may be an order
    } catch (...) {
        // Kept for later, since the removal below has to wait and a catch block can't.
        failure = std::current_exception();
    }
    // In these three cases the context just added belongs to no order; for an earlier order, the
    // store has sold nothing now.
    if (_storage && (failure || result.State == PurchaseResultState::Canceled || result.IsEarlierOrder))
        co_await _storage->RemoveLatest(productId, {}); // an older order may still need its context
    if (failure)
        std::rethrow_exception(failure);
    co_return result;
}

Task<GrantResult> PurchaseService::GrantPurchase(ProductId productId, std::string orderId) {
    // An order can turn up while the game still loads; the grant waits until the game can take it.
    if (!_gameLoaded)
        co_await _gameLoading.GetTask();
    // The granter isn't asked again. A settled consumable becomes Available instead of Owned, so
    // its next order does reach the granter.
    if (StateOf(productId) == ProductStateType::Owned)
        co_return GrantResult::AlreadyGranted;
    const PurchaseContext context = _storage ? co_await _storage->Get(productId, {}) : nullptr;
    // Deferred means that no purchase of this product is going on here, as with an order found at
    // a later start.
    const bool isDeferred = !_ongoingPurchases.contains(productId);
    const GrantResult result = co_await _granter->GrantPurchase(productId, orderId, context, isDeferred);
    if (result == GrantResult::Granted)
        Tell(_updateListeners, &IPurchaseUpdateListener::OnPurchaseGranted, productId, orderId, context, isDeferred);
    co_return result;
}

void PurchaseService::BeforePurchaseRequest(const ProductId& productId) {
    Tell(_updateListeners, &IPurchaseUpdateListener::BeforePurchaseRequest, productId);
}

void PurchaseService::AfterPurchaseRequest(const ProductId& productId) {
    Tell(_updateListeners, &IPurchaseUpdateListener::AfterPurchaseRequest, productId);
}

void PurchaseService::BeforeValidation(const ProductId& productId, const std::string& orderId) {
    Tell(_updateListeners, &IPurchaseUpdateListener::BeforeValidation, productId, orderId);
}

void PurchaseService::OnPurchaseException(const ProductId& productId, const std::string& orderId,
                                          const std::exception_ptr& e) {
    // Comes before the listeners, whose exception would end this call and with it the retry.
    TryAgainAfter(e);
    Tell(_updateListeners, &IPlatformPurchaseUpdateListener::OnPurchaseException, productId, orderId, e);
}

void PurchaseService::AfterValidation(const ProductId& productId, const std::string& orderId,
                                      const ValidationResult& result) {
    // The caller doesn't wait for the storage, so DoAfterValidation takes copies: the references
    // may be gone when it resumes.
    DoAfterValidation(productId, orderId, result).Forget();
}

Task<> PurchaseService::DoAfterValidation(ProductId productId, std::string orderId, ValidationResult result) {
    if (result.Consume())
        SetConsumedProductState(productId);
    // After an error the purchase stays open, and the context is kept for a later grant.
    if (_storage && Error::IsNullOrEmpty(result.Error))
        co_await _storage->Remove(productId, {});
    // An order has come from that sheet, even if its validation failed, so the next DoPurchase
    // must not take the context for an abandoned one.
    _openSheets.erase(productId);
    Tell(_updateListeners, &IPurchaseUpdateListener::AfterValidation, productId, orderId, result);
}

} // namespace Brindle::Purchase
