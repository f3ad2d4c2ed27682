// Receipts of the sandbox store, the only one that this server knows. An order is open until the game has said that the
// player has the goods; from then on nobody gets them again, whoever shows the receipt.

#include "server/base/Basics.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

#include <nlohmann/json.hpp>
#include <openssl/evp.h>

#include <array>

namespace Server {
namespace {

namespace purchases = br::rpc::cindral::purchaseV2;
using purchases::ValidationResponse;

constexpr size_t kLargestReceipt = 4 << 10;
constexpr size_t kSignatureSize = 64;
constexpr int kPurchased = 1;

/// The other half is in everybody's hands (platform/SandboxStore.h).
constexpr std::array<unsigned char, 32> kStoreKey = {0x3d, 0xe6, 0xaf, 0x64, 0xf1, 0x6b, 0x78, 0xd1, 0xc3, 0xb2, 0xe1,
                                                     0x75, 0x1e, 0xf9, 0xb6, 0x12, 0x37, 0x42, 0x74, 0xc5, 0xee, 0x58,
                                                     0xa9, 0x39, 0xe0, 0x49, 0xe7, 0x32, 0xc9, 0xeb, 0x47, 0x64};

bool IsSigned(const std::string& receipt, const std::string& signature) {
    std::array<unsigned char, 66> bytes{}; // with the filling of the last group
    if (signature.size() != 88 ||
        EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(signature.data()),
                        static_cast<int>(signature.size())) != bytes.size())
        return false;
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, kStoreKey.data(), kStoreKey.size()), &EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    return EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), bytes.data(), kSignatureSize,
                            reinterpret_cast<const unsigned char*>(receipt.data()), receipt.size()) == 1;
}

/// An open order belongs to whoever asked last: the device may have changed hands.
ValidationResponse::Status Validate(Backend& backend, const Caller& caller,
                                    const purchases::ValidationRequest& request) {
    const purchases::ValidationData::GooglePlay& purchase = request.google_play();
    if (purchase.transaction_data().size() > kLargestReceipt ||
        !IsSigned(purchase.transaction_data(), purchase.signature()))
        return ValidationResponse::INVALID;
    const Json receipt =
        IsJsonObject(purchase.transaction_data()) ? Json::parse(purchase.transaction_data()) : Json::object();
    const auto says = [&](const char* key, const Json& value) { return receipt.value(key, Json()) == value; };
    if (!says("packageName", backend.Settings.Package)) {
        Report("A purchase is refused: it was made in " + receipt.value("packageName", Json()).dump() +
               ", and this server was started for --package " + backend.Settings.Package);
        return ValidationResponse::INVALID;
    }
    if (!says("productId", request.storeproductid()) || !says("orderId", purchase.order_id()) ||
        !says("purchaseState", kPurchased))
        return ValidationResponse::INVALID;

    Database& store = backend.Store;
    if (store.Find("SELECT 1 FROM orders WHERE id = ? AND is_synced", purchase.order_id()))
        return ValidationResponse::VALID_DUPLICATED;
    store.Query("REPLACE INTO orders VALUES (?, ?, ?, ?, 0)", purchase.order_id(), caller.UserId,
                request.internalproductid(), NumberAt(receipt, "expiryTime") / 1000);
    return ValidationResponse::VALID_NOT_SYNCED;
}

ValidationResponse Validation(Backend& backend, const Caller& caller, const purchases::ValidationRequest& request) {
    ValidationResponse response;
    if (request.has_google_play())
        response.set_status(Validate(backend, caller, request));
    else if (request.has_mock() && backend.Settings.ObeysMockPurchases)
        response.set_status(request.mock().status());
    return response;
}

purchases::ActiveSubscriptionsResponse ActiveSubscriptions(Backend& backend, const Caller& caller,
                                                           const purchases::ActiveSubscriptionsRequest&) {
    purchases::ActiveSubscriptionsResponse response;
    for (const Row& row :
         backend.Store.Query("SELECT product, expiry FROM orders WHERE user_id = ? AND is_synced AND expiry > ?",
                             caller.UserId, Now())) {
        purchases::ActiveSubscription& subscription = *response.add_active_subscriptions();
        subscription.set_id(row.Text(0));
        subscription.mutable_expiration_ts()->set_seconds(static_cast<std::int64_t>(row.Number(1)));
    }
    return response;
}

/// Only a store that leaves this to the backend asks.
purchases::RestorePurchasesResponse RestorePurchases(Backend&, const Caller&,
                                                     const purchases::RestorePurchasesRequest&) {
    return {};
}

} // namespace

/// Orders outlive their user, or a receipt could be used again.
void AddPurchaseService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS orders (
            id TEXT PRIMARY KEY, user_id INTEGER REFERENCES users ON DELETE SET NULL, product TEXT, expiry INTEGER,
            is_synced INTEGER);
        CREATE INDEX IF NOT EXISTS orders_of_users ON orders (user_id))");
    router.Add("/br.rpc.cindral.purchaseV2.PurchaseService/Validation", Validation);
    router.Add("/br.rpc.cindral.purchaseV2.PurchaseService/ActiveSubscriptions", ActiveSubscriptions);
    router.Add("/br.rpc.cindral.purchaseV2.PurchaseService/RestorePurchases", RestorePurchases);
}

bool HasPurchased(Backend& backend, std::uint64_t userId) {
    return backend.Store.Find("SELECT 1 FROM orders WHERE user_id = ?", userId).has_value();
}

bool ConfirmPurchase(Backend& backend, std::uint64_t userId, const std::string& orderId, const std::string& gateway) {
    if (gateway == "mock")
        return backend.Settings.ObeysMockPurchases;
    if (!backend.Store.Find("SELECT 1 FROM orders WHERE id = ? AND user_id = ?", orderId, userId))
        return false;
    backend.Store.Query("UPDATE orders SET is_synced = 1 WHERE id = ?", orderId);
    return true;
}

} // namespace Server
