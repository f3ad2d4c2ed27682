#pragma once

// The answers of the phone's billing library, read from its Java objects. What the library leaves out is empty or none.

#include "framework/purchase/PurchaseModel.h"
#include "framework/runtime/platform/AndroidContext.h"

#include "platform/JavaObject.h"

#include <cstdint>

namespace Brindle::Purchase::Google {

/// Of a java.util.List, without the gaps in it.
template <class Record>
std::vector<Record> ReadRecords(const JavaObjectPtr& list) {
    std::vector<Record> records;
    for (const JavaObjectPtr& item : Platform::AndroidJavaExtensions::ReadAsList<JavaObjectPtr>(list))
        if (item)
            records.push_back(Record::FromJava(item));
    return records;
}

/// The library's own numbers; others pass through unnamed.
enum class BillingResponseCode {
    UNKNOWN_CODE = -65534,
    SERVICE_TIMEOUT = -3,
    FEATURE_NOT_SUPPORTED = -2,
    SERVICE_DISCONNECTED = -1,
    OK = 0,
    USER_CANCELED = 1,
    SERVICE_UNAVAILABLE = 2,
    BILLING_UNAVAILABLE = 3,
    ITEM_UNAVAILABLE = 4,
    DEVELOPER_ERROR = 5,
    ERROR = 6,
    ITEM_ALREADY_OWNED = 7,
    ITEM_NOT_OWNED = 8,
};
ENUM_NAMES(BillingResponseCode, UNKNOWN_CODE, SERVICE_TIMEOUT, FEATURE_NOT_SUPPORTED, SERVICE_DISCONNECTED, OK,
           USER_CANCELED, SERVICE_UNAVAILABLE, BILLING_UNAVAILABLE, ITEM_UNAVAILABLE, DEVELOPER_ERROR, ERROR,
           ITEM_ALREADY_OWNED, ITEM_NOT_OWNED)

struct BillingResult {
    BillingResponseCode ResponseCode = BillingResponseCode::OK;
    std::string DebugMessage = {};

    static BillingResult FromJava(const JavaObjectPtr& result);

    bool Success() const { return ResponseCode == BillingResponseCode::OK; }
    bool Canceled() const { return ResponseCode == BillingResponseCode::USER_CANCELED; }
    bool BillingUnavailable() const { return ResponseCode == BillingResponseCode::BILLING_UNAVAILABLE; }
    /// Worth another try later.
    bool TemporaryFailure() const;
    /// What went wrong in `operation`; none when nothing did.
    std::exception_ptr ToException(const std::string& operation) const;
    /// The library's code and message as they are.
    std::exception_ptr ToErrorException(const std::string& operation) const;
    /// Raises `ToException`.
    void Check(const std::string& operation) const;
};

enum class ProductType { INAPP, SUBS };

class ProductTypeExtensions {
public:
    /// "inapp" or "subs"; anything else is an `ArgumentOutOfRangeException`.
    static ProductType FromJava(const std::string& value);
    static std::string ToJava(ProductType type);
    static ProductType FromGeneric(PurchaseProductType type);
};

/// What the player would pay.
struct StorePrice {
    std::string FormattedPrice;
    std::string PriceCurrencyCode;
    std::int64_t PriceAmountMicros = 0;

    static StorePrice FromJava(const JavaObjectPtr& price, const char* formattedPriceGetter = "getFormattedPrice");
    Decimal ToGeneric() const;
};

enum class RecurrenceMode { UNKNOWN, INFINITE_RECURRING, FINITE_RECURRING, NON_RECURRING };
ENUM_NAMES(RecurrenceMode, UNKNOWN, INFINITE_RECURRING, FINITE_RECURRING, NON_RECURRING)

struct PricingPhase : StorePrice {
    int BillingCycleCount = 0;
    /// "P1M"
    std::string BillingPeriod;
    Google::RecurrenceMode RecurrenceMode = Google::RecurrenceMode::UNKNOWN;

    static PricingPhase FromJava(const JavaObjectPtr& phase);
};

struct SubscriptionOfferDetails {
    std::vector<std::string> OfferTags;
    std::string OfferToken;
    std::vector<PricingPhase> PricingPhases;

    static SubscriptionOfferDetails FromJava(const JavaObjectPtr& offer);
};

struct ProductDetails {
    std::string ProductId;
    Google::ProductType ProductType = Google::ProductType::INAPP;
    std::string Title;
    std::string Description;
    std::optional<StorePrice> OneTimeOffer;
    std::vector<SubscriptionOfferDetails> SubscriptionOffers;
    /// Opens the purchase screen.
    JavaObjectPtr JavaObject;

    static ProductDetails FromJava(const JavaObjectPtr& details);

    int DefaultOfferIndex() const { return SubscriptionOffers.empty() ? -1 : 0; }
    Product ToGeneric(const Brindle::Purchase::ProductId& id) const;
};

/// What stores tell that are too old for `ProductDetails`.
struct SkuDetails : StorePrice {
    std::string Sku;
    ProductType Type = ProductType::INAPP;
    std::string Title;
    std::string Description;
    std::string SubscriptionPeriod;
    JavaObjectPtr JavaObject;

    static SkuDetails FromJava(const JavaObjectPtr& details);

    Product ToGeneric(const ProductId& id) const;
};

enum class PurchaseState { UNSPECIFIED_STATE, PURCHASED, PENDING };
ENUM_NAMES(PurchaseState, UNSPECIFIED_STATE, PURCHASED, PENDING)

/// An order as the store keeps it.
struct Purchase {
    /// Made from the token where the store gives none, as for orders that were paid with a code.
    std::string OrderId;
    std::string PackageName;
    /// By the store's ids.
    std::vector<std::string> Products;
    /// In milliseconds since 1970.
    std::int64_t PurchaseTime = 0;
    std::string PurchaseToken;
    /// The receipt as the store signed it.
    std::string OriginalJson;
    std::string Signature;
    Google::PurchaseState PurchaseState = Google::PurchaseState::UNSPECIFIED_STATE;

    static Purchase FromJava(const JavaObjectPtr& purchase);

    bool IsProduct(const ProductId& productId) const;
};

} // namespace Brindle::Purchase::Google
