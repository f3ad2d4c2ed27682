#pragma once

// The store of a machine that has none: it sells for nothing. Everything else is as in a real one: the player is asked,
// orders are kept until they are consumed, and the program may end at any moment.
//
// Receipts are signed with a key that everybody can make, so a signature shows that a receipt is unchanged, not that
// anybody has paid.

#include "platform/JavaObject.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class HostRuntime;

struct SandboxProduct {
    std::string id;
    /// In the player's language.
    std::string title;
    /// Millionths of a dollar.
    std::int64_t priceMicros = 0;
    /// "P1M": a subscription for one such period. It does not renew itself.
    std::string period;

    /// "$1.99"
    std::string FormattedPrice() const;
};

/// Declined: as if the bank said no.
enum class SandboxAnswer { GetIt, PayLater, Decline, Cancel };

class SandboxStore : public std::enable_shared_from_this<SandboxStore> {
public:
    struct Counter {
        std::function<std::vector<SandboxProduct>()> products;
        /// Asks the player, who answers once.
        std::function<void(const SandboxProduct& product, std::function<void(SandboxAnswer)> answered)> showSheet;
    };

    static constexpr double kSecondsToPayLater = 30;

    /// Plays the phone's billing library. The runtime keeps it.
    static std::shared_ptr<SandboxStore> AddTo(HostRuntime& runtime, Counter counter);
    /// The one that was added last; none when it is gone.
    static std::shared_ptr<SandboxStore> Current();

    /// Before that it doesn't know its orders.
    bool IsConnected() const { return _state != nullptr; }
    /// The ids of what was paid and is not consumed yet.
    std::vector<std::string> PaidOrders() const;

    // What tests let happen.

    /// The next call of this method, such as "consumeAsync", answers with the code.
    void FailNext(const std::string& method, int code) { _failures[method] = code; }
    void Disconnect();
    /// An old store knows only SKUs.
    bool hasProductDetails = true;

private:
    /// The methods of the billing library's object.
    class NativePurchases;

    struct Order {
        std::string id;
        std::string productId;
        std::string token;
        /// Unix seconds. `end` is the subscription's; 0 for other products.
        std::int64_t time = 0;
        std::int64_t end = 0;
        /// While the player has not paid: when they will.
        std::int64_t paysAt = 0;
    };

    explicit SandboxStore(Counter counter) : _counter(std::move(counter)) {}

    void StartConnection(JavaObjectPtr state, JavaObjectPtr updates);
    void EndConnection();
    void QueryDetails(const char* method, const char* answer, const std::string& type,
                      const std::vector<std::string>& productIds, JavaObjectPtr listener);
    JavaObjectPtr LaunchBillingFlow(const std::string& productId);
    void OnAnswer(const SandboxProduct& product, SandboxAnswer answer);
    void PayLater(const Order& order);
    void QueryPurchases(const std::string& type, JavaObjectPtr listener);
    int Acknowledge(const std::string& token);
    int Consume(const std::string& token);

    /// Calls the listener in a later frame.
    template <class... Args>
    static void Answer(JavaObjectPtr listener, const char* method, Args... args);
    static JavaObjectPtr MakePurchase(const Order& order);
    void ReportUpdate(int code, const Order* order = nullptr) const;

    /// The simulated failure of a call, or that there is no connection; 0 for none.
    int FailureOf(const std::string& method);
    const SandboxProduct* Find(const std::string& productId) const;
    Order* FindOrder(std::string Order::* field, const std::string& value);
    void ForgetEndedSubscriptions();

    /// On the disk first; false when that failed, and nothing has changed.
    bool ChangeOrders(std::vector<Order> orders);
    void LoadOrders();

    Counter _counter;
    std::vector<SandboxProduct> _products;
    std::map<std::string, int> _failures;
    JavaObjectPtr _state;
    JavaObjectPtr _updates;
    std::vector<Order> _orders;
    bool _isSheetOpen = false;
};

} // namespace Engine
