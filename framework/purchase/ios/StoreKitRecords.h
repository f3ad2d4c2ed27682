#pragma once

// What the App Store says, read from the JSON of its native side. Missing members are empty.

#include "framework/purchase/PurchaseModel.h"

#include <nlohmann/json_fwd.hpp>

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

    static SKPaymentTransaction FromJson(const JsonToken& json);

    bool HasErrorCode(SKErrorCode code) const { return Error && Error->Code == static_cast<int>(code); }
    bool Cancelled() const { return HasErrorCode(SKErrorCode::PaymentCancelled); }
    /// None unless it has failed.
    std::exception_ptr ToException() const;
};

/// A span of days, weeks, months or years, and how often it comes.
struct SKProductPeriod {
    std::optional<IsoDuration> Duration;
    int Count = 0;
};

struct SKProduct {
    std::string ProductIdentifier;
    std::string LocalizedTitle;
    std::string LocalizedDescription;
    Decimal Price;
    std::string CurrencyCode;
    std::string FormattedPrice;
    /// Where there is an offer for new subscribers, its period.
    SKProductPeriod BillingPeriod;

    static SKProduct FromJson(const JsonToken& json);
    Product ToGeneric(const std::string& productName, PurchaseProductType type) const;
};

} // namespace Brindle::Purchase::IOS
