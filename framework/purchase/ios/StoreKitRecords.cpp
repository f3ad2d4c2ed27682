#include "framework/purchase/ios/StoreKitRecords.h"

#include "framework/purchase/PurchaseErrors.h"

#include <nlohmann/json.hpp>

namespace Brindle::Purchase::IOS {
namespace {

JsonToken Member(const JsonToken& json, const char* name) {
    return json.is_object() ? json.value(name, JsonToken()) : JsonToken();
}

std::string Text(const JsonToken& json, const char* name) {
    const JsonToken value = Member(json, name);
    return value.is_null() ? "" : value.get<std::string>();
}

int Number(const JsonToken& json, const char* name) {
    const JsonToken value = Member(json, name);
    return value.is_null() ? 0 : value.get<int>();
}

std::optional<IsoDuration> ReadPeriod(const JsonToken& period) {
    enum Unit { Day, Week, Month, Year };
    const int count = Number(period, "numberOfUnits");
    if (period.is_null())
        return std::nullopt;
    switch (Number(period, "unit")) {
    case Day:
        return IsoDuration(0, 0, 0, count);
    case Week:
        return IsoDuration(0, 0, count, 0);
    case Month:
        return IsoDuration(0, count, 0, 0);
    case Year:
        return IsoDuration(count, 0, 0, 0);
    default:
        return std::nullopt;
    }
}

/// The period of the introductory price, else of the first discount with one, else the product's own.
SKProductPeriod ReadBillingPeriod(const JsonToken& product) {
    std::vector<JsonToken> offers = {Member(product, "introductoryPrice")};
    for (const JsonToken& discount : Member(product, "discounts"))
        if (!Member(discount, "subscriptionPeriod").is_null()) {
            offers.push_back(discount);
            break;
        }
    SKProductPeriod billing;
    for (const JsonToken& offer : offers) {
        const JsonToken period = Member(offer, "subscriptionPeriod");
        if (period.is_null())
            continue;
        billing = {ReadPeriod(period), Number(offer, "numberOfPeriods")};
        if (billing.Duration)
            return billing;
    }
    billing.Duration = ReadPeriod(Member(product, "subscriptionPeriod"));
    return billing;
}

} // namespace

std::optional<NSError> NSError::FromJson(const JsonToken& json) {
    if (json.is_null())
        return std::nullopt;
    return NSError{Number(json, "code"), Text(json, "localizedDescription")};
}

std::string NSError::ToString() const {
    return Code == 0 ? LocalizedDescription : std::to_string(Code) + ": " + LocalizedDescription;
}

NSErrorException::NSErrorException(const std::optional<NSError>& error)
    : Exception("NSError: " + (error ? error->ToString() : "")),
      _error(error ? std::make_shared<ErrorHandling::Error>(error->Code, error->LocalizedDescription) : nullptr) {}

SKPaymentTransaction SKPaymentTransaction::FromJson(const JsonToken& json) {
    return {
        .TransactionState = static_cast<SKPaymentTransactionState>(Number(json, "transactionState")),
        .ProductIdentifier = Text(Member(json, "payment"), "productIdentifier"),
        .TransactionIdentifier = Text(json, "transactionIdentifier"),
        .Error = NSError::FromJson(Member(json, "error")),
    };
}

std::exception_ptr SKPaymentTransaction::ToException() const {
    using enum SKErrorCode;
    const std::string message = "Transaction " + TransactionIdentifier + " " + (Error ? Error->ToString() : "");
    if (Cancelled())
        return std::make_exception_ptr(TaskCancelledException(message));
    if (TransactionState != SKPaymentTransactionState::Failed)
        return nullptr;
    if (HasErrorCode(CloudServiceNetworkConnectionFailed))
        return std::make_exception_ptr(TemporaryFailureException(message));
    if (HasErrorCode(CloudServiceRevoked) || HasErrorCode(PrivacyAcknowledgementRequired) ||
        HasErrorCode(UnsupportedPlatform))
        return std::make_exception_ptr(PlatformUnavailableException(message));
    return std::make_exception_ptr(NSErrorException(Error));
}

SKProduct SKProduct::FromJson(const JsonToken& json) {
    const JsonToken price = Member(json, "price");
    return {
        .ProductIdentifier = Text(json, "productIdentifier"),
        .LocalizedTitle = Text(json, "localizedTitle"),
        .LocalizedDescription = Text(json, "localizedDescription"),
        .Price = price.is_null() ? Decimal() : Decimal::From(price.get<double>()),
        .CurrencyCode = Text(json, "currencyCode"),
        .FormattedPrice = Text(json, "formattedPrice"),
        .BillingPeriod = ReadBillingPeriod(json),
    };
}

Product SKProduct::ToGeneric(const std::string& productName, PurchaseProductType type) const {
    return {
        .Id = ProductId(productName, ProductIdentifier, type),
        .Title = LocalizedTitle,
        .Price = Price,
        .Currency = CurrencyCode,
        .FormattedPrice = FormattedPrice,
        .Description = LocalizedDescription,
        .BillingPeriod = BillingPeriod.Duration,
        .BillingPeriodCount = BillingPeriod.Count,
        .PaymentProvider = "itunes",
    };
}

} // namespace Brindle::Purchase::IOS
