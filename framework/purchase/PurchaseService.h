#pragma once

// The part of buying that all stores share: products and their states, and the way of a paid order to the player.

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPlatformPurchaseService.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/platform/CancellationTokenUtils.h"

#include <set>

namespace Brindle::Connectivity {
enum class ConnectivityStatus;
class IConnectivityWatcher;
} // namespace Brindle::Connectivity

namespace Brindle::Purchase {

enum class InitStateType { Pending, InProcess, Done };

class PurchaseService : public Object,
                        public IPurchaseService,
                        public IPurchaseProductStateProvider,
                        public IPurchaseProductProvider,
                        public IPurchaseObserver,
                        public AppEvents::IWasOnBackgroundListener,
                        public AppEvents::IApplicationQuitListener,
                        public AppEvents::IGameWillRestartListener,
                        public AppEvents::IGameWasLoadedListener,
                        public IPlatformPurchaseDelegate,
                        public Dependency::IInjectable,
                        public Dependency::IDisposable {
public:
    /// Between attempts after a temporary failure of the store.
    static constexpr int RetryDelayInMillis = 5000;
    /// Seconds that a purchase waits for the last one of the same product to be settled.
    static constexpr double LongestSettling = 15;

    bool AreProductsLoaded() const override { return _productsLoaded; }
    Task<> RunGameLoadingOperation() override;
    Task<DetailedPurchaseResult> Purchase(ProductId productId, PurchaseContext context = {}) override;
    Task<> UpdatePurchases(CancellationToken cancellation = {}) override;
    Task<> RestorePurchases() override;

    const std::map<ProductId, ProductState>& ProductStates() const override { return _productStates; }
    const ProductList* Products() const override;

    void AddProductListener(IPurchaseProductListener* listener) override { Add(_productListeners, listener); }
    void AddUpdateListener(IPurchaseUpdateListener* listener) override { Add(_updateListeners, listener); }
    void AddPhaseListener(IPurchasePhaseListener* listener) override { Add(_phaseListeners, listener); }
    void RemoveProductListener(IPurchaseProductListener* listener) override { std::erase(_productListeners, listener); }
    void RemoveUpdateListener(IPurchaseUpdateListener* listener) override { std::erase(_updateListeners, listener); }
    void RemovePhaseListener(IPurchasePhaseListener* listener) override { std::erase(_phaseListeners, listener); }

    // IPlatformPurchaseDelegate
    Task<GrantResult> GrantPurchase(ProductId productId, std::string orderId) override;
    void OnRestartRequired() override;
    void BeforePurchaseRequest(const ProductId& productId) override;
    void AfterPurchaseRequest(const ProductId& productId) override;
    void BeforeValidation(const ProductId& productId, const std::string& orderId) override;
    void AfterValidation(const ProductId& productId, const std::string& orderId,
                         const ValidationResult& result) override;
    void OnPurchaseException(const ProductId& productId, const std::string& orderId,
                             const std::exception_ptr& e) override;

    int WasOnBackgroundPriority() const override { return 0; }
    void OnWasOnBackground() override;
    int ApplicationQuitPriority() const override { return 0; }
    void OnApplicationQuit() override { Reset(ResetCause::GameEnd); }
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override { Reset(ResetCause::GameEnd); }
    /// After everybody else: what waits is granted at once.
    int GameWasLoadedPriority() const override { return -2000; }
    void OnGameWasLoaded() override;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    template <class T>
    static void Add(std::vector<T*>& listeners, T* listener) {
        if (listener && std::ranges::find(listeners, listener) == listeners.end())
            listeners.push_back(listener);
    }
    template <class T, class Method, class... Args>
    static void Tell(const std::vector<T*>& listeners, Method method, const Args&... args) {
        for (T* listener : std::vector(listeners)) // one that is told may bring another one to life
            (listener->*method)(args...);
    }

    void ServiceInit();
    void OnConnectivityChange(Connectivity::ConnectivityStatus status);
    void TryInit();
    /// When the backend was away: what waits for it, as a paid order does, is looked at again in a moment.
    void TryAgainAfter(const std::exception_ptr& failure);
    void TryAgainSoon();
    Task<bool> Init();
    Task<bool> InitPlatform(CancellationToken run);
    Task<> UpdateProducts(CancellationToken run);
    Task<ProductList> LoadProducts(std::vector<ProductId> productIds, CancellationToken run);
    Task<bool> RefreshProductStates(CancellationToken run);
    Task<bool> UpdateAllPurchases(CancellationToken cancellation);
    Task<bool> UpdateActivePurchases(CancellationToken run);
    Task<> ForgetContextsWithoutOrder(std::vector<ProductId> held, int begin);
    void Reset(ResetCause cause);

    ProductStateType StateOf(const ProductId& productId) const;
    void UpdateProductState(const ProductId& productId, const ProductState& state);
    void SetConsumedProductState(const ProductId& productId);
    Task<> WaitForLastPurchase(ProductId productId);
    Task<DetailedPurchaseResult> DoPurchase(ProductId productId, PurchaseContext context);
    Task<> DoAfterValidation(ProductId productId, std::string orderId, ValidationResult result);

    IPlatformPurchaseService* _platform = nullptr;
    IPurchaseProductIdProvider* _productIdProvider = nullptr;
    Connectivity::IConnectivityWatcher* _connectivityWatcher = nullptr;
    IPurchaseGranter* _granter = nullptr;
    IPurchasePersistenceService* _persistence = nullptr;
    IPurchaseContextStorage* _storage = nullptr;
    IPurchaseProductProvider* _mockedProductProvider = nullptr;

    Platform::CancellationTokenUtils::Source _run{std::in_place};
    Subscription _connectivity;
    std::vector<IPurchaseProductListener*> _productListeners;
    std::vector<IPurchaseUpdateListener*> _updateListeners;
    std::vector<IPurchasePhaseListener*> _phaseListeners;

    std::map<ProductId, ProductState> _productStates;
    /// Counts the states that were told, and says for each product which its last one was.
    int _tellings = 0;
    std::map<ProductId, int> _lastTellings;
    ProductList _products;
    /// Each is over once its order is settled, or has failed.
    std::map<ProductId, TaskCompletion<>> _ongoingPurchases;
    /// Requests that a reset has cut off: the player may still pay.
    std::set<ProductId> _openSheets;

    InitStateType _initState = InitStateType::Pending;
    bool _productsLoaded = false;
    bool _ranGameLoadingOperation = false;
    bool _gameLoaded = false;
    bool _willTryAgain = false;
    /// Over when the game is loaded: grants wait for it.
    TaskCompletion<> _gameLoading;
};

} // namespace Brindle::Purchase
