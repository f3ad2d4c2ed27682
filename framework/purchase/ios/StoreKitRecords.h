#pragma once

// What the App Store says, read from the JSON of its native side. Missing members are empty.

#include "framework/purchase/PurchaseModel.h"

#include <nlohmann/json_fwd.hpp>

#include <memory>

namespace Brindle::Purchase::IOS {

using JsonToken = nlohmann::ordered_json;

struct NSError {
    int Code = 0;
    std::string LocalizedDescription;

    /// None for null.
    static std::optional<NSError> FromJson(const JsonToken& json);
    std::string ToString() const;
};

/// Provides the error's record; none without an error.
class NSErrorException : public Exception, public ErrorHandling::IErrorProvider {
public:
    explicit NSErrorException(const std::optional<NSError>& error);
    const ErrorPtr& Error() const override { return _error; }
    int Code() const { return _error ? _error->Code : 0; }

private:
    ErrorPtr _error;
};

/// The store's errors that mean something to the program.
enum class SKErrorCode {
    PaymentCancelled = 2,
    CloudServiceNetworkConnectionFailed = 7,
    CloudServiceRevoked = 8,
    PrivacyAcknowledgementRequired = 9,
    UnsupportedPlatform = 19,
};

enum class SKPaymentTransactionState { Purchasing, Purchased, Failed, Restored, Deferred };
ENUM_NAMES(SKPaymentTransactionState, Purchasing, Purchased, Failed, Restored, Deferred)

/// One transaction of the payment queue.
struct SKPaymentTransaction {
    SKPaymentTransactionState TransactionState = SKPaymentTransactionState::Purchasing;
    /// What is paid for, by the App Store's id.
    std::string ProductIdentifier;
    std::string TransactionIdentifier;
    std::optional<NSError> Error;
    /// What a restored one repeats.
    std::shared_ptr<const SKPaymentTransaction> OriginalTransaction;

    static SKPaymentTransaction FromJson(const JsonToken& json);

    bool HasErrorCode(SKErrorCode code) const { return Error && Error->Code == static_cast<int>(code); }
    bool Cancelled() const { return HasErrorCode(SKErrorCode::PaymentCancelled); }
    /// None unless it has failed.
    std::exception_ptr ToException() const;
};

enum class SKProductDiscountType { Introductory, Subscription };
enum class SKProductDiscountPaymentMode { PayAsYouGo, PayUpFront, FreeTrial };
enum class SKProductPeriodUnit { Day, Week, Month, Year };

struct SKProductSubscriptionPeriod {
    SKProductPeriodUnit Unit = SKProductPeriodUnit::Day;
    int NumberOfUnits = 0;

    static std::optional<SKProductSubscriptionPeriod> FromJson(const JsonToken& json);
    /// None for an unknown unit.
    std::optional<IsoDuration> ToGeneric() const;
};

/// An offer for new subscribers, or for earlier ones.
struct SKProductDiscount {
    std::string Identifier;
    SKProductDiscountType Type = SKProductDiscountType::Introductory;
    SKProductDiscountPaymentMode PaymentMode = SKProductDiscountPaymentMode::PayAsYouGo;
    int NumberOfPeriods = 0;
    std::optional<SKProductSubscriptionPeriod> SubscriptionPeriod;

    static SKProductDiscount FromJson(const JsonToken& json);
};

struct SKProduct {
    std::string ProductIdentifier;
    std::string LocalizedTitle;
    std::string LocalizedDescription;
    Decimal Price;
    std::string CurrencyCode;
    std::string FormattedPrice;
    std::string SubscriptionGroupIdentifier;
    std::optional<SKProductDiscount> IntroductoryPrice;
    std::optional<SKProductSubscriptionPeriod> SubscriptionPeriod;
    std::vector<SKProductDiscount> Discounts;
    bool IsFamilyShareable = false;

    static SKProduct FromJson(const JsonToken& json);
    /// Where there is an offer for new subscribers, with its period.
    Product ToGeneric(const std::string& productName, PurchaseProductType type) const;
};

struct RequestProductsResponse {
    std::vector<SKProduct> Products;
    /// The ids that the store doesn't know.
    std::vector<std::string> InvalidProductIdentifiers;

    static RequestProductsResponse FromJson(const JsonToken& json);
};

} // namespace Brindle::Purchase::IOS
