#include "platform/SandboxStore.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "platform/HostClasses.h"

#include <nlohmann/json.hpp>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <algorithm>
#include <array>

namespace Engine {
namespace {

using Json = nlohmann::ordered_json;

// The billing library's answers.
constexpr int kDisconnected = -1;
constexpr int kNotSupported = -2;
constexpr int kOk = 0;
constexpr int kCanceled = 1;
constexpr int kItemUnavailable = 4;
constexpr int kDeveloperError = 5;
constexpr int kError = 6;
constexpr int kAlreadyOwned = 7;
constexpr int kNotOwned = 8;

constexpr int kPurchased = 1;
constexpr int kPending = 2;

std::filesystem::path OrdersFile() { return Application::Current().persistentFolder / "sandbox_orders.json"; }

std::int64_t UtcSeconds() { return Clock::Current().UtcTicks() / 10'000'000; }

std::string RandomHex() {
    std::array<unsigned char, 16> bytes{};
    if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1)
        throw IoException("The system gives no random numbers.");
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

/// Ed25519, in base64.
std::string Sign(const std::string& receipt) {
    constexpr std::string_view kSecretOfEverybody = "The sandbox store sells for nothing.";
    std::array<unsigned char, SHA256_DIGEST_LENGTH> seed{};
    SHA256(reinterpret_cast<const unsigned char*>(kSecretOfEverybody.data()), kSecretOfEverybody.size(), seed.data());
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, seed.data(), seed.size()), &EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    std::array<unsigned char, 64> signature{};
    size_t size = signature.size();
    if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
        EVP_DigestSign(context.get(), signature.data(), &size, reinterpret_cast<const unsigned char*>(receipt.data()),
                       receipt.size()) != 1)
        throw IoException("The receipt can't be signed.");
    std::string text(89, '\0'); // with the library's own end
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), signature.data(), static_cast<int>(size));
    text.pop_back();
    return text;
}

/// "P2W" in seconds; a month has 30 days.
std::int64_t SecondsOf(const std::string& period) {
    const std::map<char, int> days = {{'D', 1}, {'W', 7}, {'M', 30}, {'Y', 365}};
    return std::atoll(period.c_str() + 1) * days.at(period.back()) * 86400;
}

std::string TypeOf(const SandboxProduct& product) { return product.period.empty() ? "inapp" : "subs"; }

// The library's objects.

JavaObjectPtr MakeResult(int code) {
    return MakeJavaObject(
        {{"getResponseCode", code}, {"getDebugMessage", code == kOk ? "" : "The test store says so."}});
}

JavaObjectPtr MakeDetails(const SandboxProduct& product) {
    const auto price = MakeJavaObject({{"getFormattedPrice", product.FormattedPrice()},
                                       {"getPriceCurrencyCode", "USD"},
                                       {"getPriceAmountMicros", product.priceMicros},
                                       {"getBillingPeriod", product.period},
                                       {"getRecurrenceMode", 3},
                                       {"getBillingCycleCount", 1}});
    const auto phases = MakeJavaObject({{"getPricingPhaseList", MakeJavaList({price})}});
    const auto offer =
        MakeJavaObject({{"getPricingPhases", phases}, {"getOfferTags", nullptr}, {"getOfferToken", "1"}});
    const bool isSubscription = !product.period.empty();
    return MakeJavaObject({
        {"getProductId", product.id},
        {"getProductType", TypeOf(product)},
        {"getTitle", product.title},
        {"getDescription", product.title},
        {"getOneTimePurchaseOfferDetails", isSubscription ? JavaValue() : JavaValue(price)},
        {"getSubscriptionOfferDetails", isSubscription ? JavaValue(MakeJavaList({offer})) : JavaValue()},
        // By their older names.
        {"getSku", product.id},
        {"getType", TypeOf(product)},
        {"getPrice", product.FormattedPrice()},
        {"getPriceCurrencyCode", "USD"},
        {"getPriceAmountMicros", product.priceMicros},
        {"getSubscriptionPeriod", product.period},
    });
}

} // namespace

std::string SandboxProduct::FormattedPrice() const {
    const std::string cents = std::to_string(priceMicros / 10'000 % 100);
    return "$" + std::to_string(priceMicros / 1'000'000) + "." + std::string(2 - cents.size(), '0') + cents;
}

// --- The library's object --------------------------------------------------------------------------------------------

class SandboxStore::NativePurchases : public JavaProxy {
public:
    explicit NativePurchases(std::shared_ptr<SandboxStore> store) {
        Method("startConnection", [store](const JavaObjectPtr& state, const JavaObjectPtr& updates) {
            store->StartConnection(state, updates);
        });
        Method("endConnection", [store] { store->EndConnection(); });
        Method("queryProductDetailsAsync",
               [store](const std::string& type, const std::vector<std::string>& ids, const JavaObjectPtr& listener) {
                   store->QueryDetails("queryProductDetailsAsync", "onProductDetailsResponse", type, ids, listener);
               });
        Method("querySkuDetailsAsync",
               [store](const std::string& type, const std::vector<std::string>& ids, const JavaObjectPtr& listener) {
                   store->QueryDetails("querySkuDetailsAsync", "onSkuDetailsResponse", type, ids, listener);
               });
        Method("launchBillingFlow", [store](const JavaObjectPtr& details, int) {
            return store->LaunchBillingFlow(details->Call<std::string>("getProductId"));
        });
        Method("queryPurchasesAsync", [store](const std::string& type, const JavaObjectPtr& listener) {
            store->QueryPurchases(type, listener);
        });
        Method("acknowledgePurchase", [store](const std::string& token, const JavaObjectPtr& listener) {
            Answer(listener, "onAcknowledgePurchaseResponse", MakeResult(store->Acknowledge(token)));
        });
        Method("consumeAsync", [store](const std::string& token, const JavaObjectPtr& listener) {
            Answer(listener, "onConsumeResponse", MakeResult(store->Consume(token)), token);
        });
    }

    /// SKUs come without an offer.
    JavaValue Invoke(std::string_view method, const JavaValue::Array& arguments) override {
        if (method == "launchBillingFlow" && arguments.size() == 1)
            return JavaProxy::Invoke(method, {arguments[0], -1});
        return JavaProxy::Invoke(method, arguments);
    }
};

namespace {

std::weak_ptr<SandboxStore>& LastStore() {
    static std::weak_ptr<SandboxStore> store;
    return store;
}

} // namespace

std::shared_ptr<SandboxStore> SandboxStore::Current() { return LastStore().lock(); }

std::shared_ptr<SandboxStore> SandboxStore::AddTo(HostRuntime& runtime, Counter counter) {
    const std::shared_ptr<SandboxStore> store(new SandboxStore(std::move(counter)));
    runtime.Class("es.brindle.keystone.purchase.NativePurchases").SetConstructor([store](const JavaValue::Array&) {
        return std::make_shared<NativePurchases>(store);
    });
    LastStore() = store;
    return store;
}

template <class... Args>
void SandboxStore::Answer(JavaObjectPtr listener, const char* method, Args... args) {
    MainThread::Post([=] { listener->Call(method, args...); });
}

// --- Connection ------------------------------------------------------------------------------------------------------

void SandboxStore::StartConnection(JavaObjectPtr state, JavaObjectPtr updates) {
    _state = std::move(state);
    _updates = std::move(updates);
    const int failure = FailureOf("startConnection");
    if (failure == kOk) {
        _products = _counter.products();
        LoadOrders();
        for (const Order& order : _orders)
            if (order.paysAt)
                PayLater(order);
    }
    Answer(_state, "onBillingSetupFinished", MakeResult(failure));
    if (failure != kOk)
        EndConnection();
}

void SandboxStore::EndConnection() {
    _state = nullptr;
    _updates = nullptr;
}

void SandboxStore::Disconnect() {
    if (const JavaObjectPtr state = _state) {
        EndConnection();
        Answer(state, "onBillingServiceDisconnected");
    }
}

int SandboxStore::FailureOf(const std::string& method) {
    const auto simulated = _failures.extract(method);
    if (!simulated.empty())
        return simulated.mapped();
    return _state ? kOk : kDisconnected;
}

// --- Products --------------------------------------------------------------------------------------------------------

const SandboxProduct* SandboxStore::Find(const std::string& productId) const {
    const auto found = std::ranges::find(_products, productId, &SandboxProduct::id);
    return found == _products.end() ? nullptr : &*found;
}

void SandboxStore::QueryDetails(const char* method, const char* answer, const std::string& type,
                                const std::vector<std::string>& productIds, JavaObjectPtr listener) {
    const bool isOld = std::string_view(method) == "querySkuDetailsAsync";
    const int failure = hasProductDetails || isOld ? FailureOf(method) : kNotSupported;
    JavaValue::Array details;
    if (failure == kOk)
        for (const std::string& id : productIds) {
            const SandboxProduct* product = Find(id);
            if (product && TypeOf(*product) == type)
                details.push_back(MakeDetails(*product));
            else
                Console::Error("The test store doesn't sell '" + id + "'" + (product ? " as " + type : ""));
        }
    Answer(std::move(listener), answer, MakeResult(failure), MakeJavaList(std::move(details)));
}

// --- Buying ----------------------------------------------------------------------------------------------------------

JavaObjectPtr SandboxStore::LaunchBillingFlow(const std::string& productId) {
    if (const int failure = FailureOf("launchBillingFlow"))
        return MakeResult(failure);
    const SandboxProduct* product = Find(productId);
    if (!product)
        return MakeResult(kItemUnavailable);
    if (_isSheetOpen)
        return MakeResult(kDeveloperError);
    ForgetEndedSubscriptions();
    if (FindOrder(&Order::productId, productId)) {
        ReportUpdate(kAlreadyOwned);
        return MakeResult(kOk);
    }
    _isSheetOpen = true;
    MainThread::Post([store = shared_from_this(), product = *product] {
        store->_counter.showSheet(product,
                                  [store, product](SandboxAnswer answer) { store->OnAnswer(product, answer); });
    });
    return MakeResult(kOk);
}

void SandboxStore::OnAnswer(const SandboxProduct& product, SandboxAnswer answer) {
    _isSheetOpen = false;
    if (answer == SandboxAnswer::Decline || answer == SandboxAnswer::Cancel)
        return ReportUpdate(answer == SandboxAnswer::Decline ? kError : kCanceled);

    Order order{.id = "SANDBOX." + RandomHex(), .productId = product.id, .token = RandomHex(), .time = UtcSeconds()};
    if (!product.period.empty())
        order.end = order.time + SecondsOf(product.period);
    if (answer == SandboxAnswer::PayLater)
        order.paysAt = order.time + static_cast<std::int64_t>(kSecondsToPayLater);
    std::vector<Order> orders = _orders;
    orders.push_back(order);
    if (!ChangeOrders(std::move(orders)))
        return ReportUpdate(kError);
    ReportUpdate(kOk, &order);
    if (order.paysAt)
        PayLater(order);
}

void SandboxStore::PayLater(const Order& order) {
    const auto seconds = static_cast<double>(order.paysAt - UtcSeconds());
    MainThread::PostAfter(std::max(seconds, 0.0), [self = weak_from_this(), id = order.id] {
        const auto store = self.lock();
        Order* waiting = store ? store->FindOrder(&Order::id, id) : nullptr;
        if (!waiting || !waiting->paysAt || !store->_updates)
            return;
        std::vector<Order> orders = store->_orders;
        orders[static_cast<size_t>(waiting - store->_orders.data())].paysAt = 0;
        if (store->ChangeOrders(std::move(orders)))
            store->ReportUpdate(kOk, store->FindOrder(&Order::id, id));
    });
}

// --- Orders ----------------------------------------------------------------------------------------------------------

std::vector<std::string> SandboxStore::PaidOrders() const {
    std::vector<std::string> ids;
    for (const Order& order : _orders)
        if (!order.paysAt)
            ids.push_back(order.id);
    return ids;
}

JavaObjectPtr SandboxStore::MakePurchase(const Order& order) {
    const int state = order.paysAt ? kPending : kPurchased;
    Json receipt = {{"orderId", order.id},          {"packageName", Application::Current().identifier},
                    {"productId", order.productId}, {"purchaseTime", order.time * 1000},
                    {"purchaseState", state},       {"purchaseToken", order.token}};
    if (order.end)
        receipt["expiryTime"] = order.end * 1000;
    const std::string text = receipt.dump();
    return MakeJavaObject({{"getOrderId", order.id},
                           {"getPackageName", Application::Current().identifier},
                           {"getPurchaseTime", order.time * 1000},
                           {"getProducts", MakeJavaList({order.productId})},
                           {"getPurchaseToken", order.token},
                           {"getOriginalJson", text},
                           {"getSignature", Sign(text)},
                           {"getPurchaseState", state}});
}

void SandboxStore::ReportUpdate(int code, const Order* order) const {
    if (_updates)
        Answer(_updates, "onPurchasesUpdated", MakeResult(code),
               order ? MakeJavaList({MakePurchase(*order)}) : JavaObjectPtr());
}

void SandboxStore::QueryPurchases(const std::string& type, JavaObjectPtr listener) {
    const int failure = FailureOf("queryPurchasesAsync");
    ForgetEndedSubscriptions();
    JavaValue::Array purchases;
    for (const Order& order : _orders)
        if (failure == kOk && (order.end ? "subs" : "inapp") == type)
            purchases.push_back(MakePurchase(order));
    Answer(std::move(listener), "onQueryPurchasesResponse", MakeResult(failure), MakeJavaList(std::move(purchases)));
}

int SandboxStore::Acknowledge(const std::string& token) {
    if (const int failure = FailureOf("acknowledgePurchase"))
        return failure;
    return FindOrder(&Order::token, token) ? kOk : kNotOwned;
}

int SandboxStore::Consume(const std::string& token) {
    if (const int failure = FailureOf("consumeAsync"))
        return failure;
    std::vector<Order> orders = _orders;
    if (std::erase_if(orders, [&](const Order& order) { return order.token == token; }) == 0)
        return kNotOwned;
    return ChangeOrders(std::move(orders)) ? kOk : kError;
}

void SandboxStore::ForgetEndedSubscriptions() {
    std::erase_if(_orders, [](const Order& order) { return order.end && order.end <= UtcSeconds(); });
}

SandboxStore::Order* SandboxStore::FindOrder(std::string Order::* field, const std::string& value) {
    const auto found = std::ranges::find(_orders, value, field);
    return found == _orders.end() ? nullptr : &*found;
}

bool SandboxStore::ChangeOrders(std::vector<Order> orders) {
    Json list = Json::array();
    for (const Order& order : orders)
        list.push_back({{"id", order.id},
                        {"product", order.productId},
                        {"token", order.token},
                        {"time", order.time},
                        {"end", order.end},
                        {"paysAt", order.paysAt}});
    try {
        WriteWholeFile(OrdersFile(), list.dump(2));
    } catch (const IoException& e) {
        Console::Warning(std::string("The test store can't keep its orders: ") + e.what());
        return false;
    }
    _orders = std::move(orders);
    return true;
}

void SandboxStore::LoadOrders() {
    _orders.clear();
    const std::optional<std::string> text = ReadWholeFile(OrdersFile());
    if (!text)
        return;
    try {
        for (const Json& entry : Json::parse(*text))
            _orders.push_back({.id = entry.at("id"),
                               .productId = entry.at("product"),
                               .token = entry.at("token"),
                               .time = entry.at("time"),
                               .end = entry.at("end"),
                               .paysAt = entry.at("paysAt")});
    } catch (const Json::exception& e) {
        Console::Warning(std::string("The test store's orders are damaged: ") + e.what());
    }
}

} // namespace Engine
