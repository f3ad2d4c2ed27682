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

template <class Record>
std::vector<Record> Records(const JsonToken& json, const char* name) {
    std::vector<Record> records;
    for (const JsonToken& item : Member(json, name))
        records.push_back(Record::FromJson(item));
    return records;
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
    const JsonToken original = Member(json, "originalTransaction");
    return {
        .TransactionState = static_cast<SKPaymentTransactionState>(Number(json, "transactionState")),
        .ProductIdentifier = Text(Member(json, "payment"), "productIdentifier"),
        .TransactionIdentifier = Text(json, "transactionIdentifier"),
        .Error = NSError::FromJson(Member(json, "error")),
        .OriginalTransaction =
            original.is_null() ? nullptr : std::make_shared<const SKPaymentTransaction>(FromJson(original)),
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

std::optional<SKProductSubscriptionPeriod> SKProductSubscriptionPeriod::FromJson(const JsonToken& json) {
    if (json.is_null())
        return std::nullopt;
    return SKProductSubscriptionPeriod{static_cast<SKProductPeriodUnit>(Number(json, "unit")),
                                       Number(json, "numberOfUnits")};
}

std::optional<IsoDuration> SKProductSubscriptionPeriod::ToGeneric() const {
    switch (Unit) {
    case SKProductPeriodUnit::Day:
        return IsoDuration(0, 0, 0, NumberOfUnits);
    case SKProductPeriodUnit::Week:
        return IsoDuration(0, 0, NumberOfUnits, 0);
    case SKProductPeriodUnit::Month:
        return IsoDuration(0, NumberOfUnits, 0, 0);
    case SKProductPeriodUnit::Year:
        return IsoDuration(NumberOfUnits, 0, 0, 0);
    }
    return std::nullopt;
}

SKProductDiscount SKProductDiscount::FromJson(const JsonToken& json) {
    return {
        .Identifier = Text(json, "identifier"),
        .Type = static_cast<SKProductDiscountType>(Number(json, "type")),
        .PaymentMode = static_cast<SKProductDiscountPaymentMode>(Number(json, "paymentMode")),
        .NumberOfPeriods = Number(json, "numberOfPeriods"),
        .SubscriptionPeriod = SKProductSubscriptionPeriod::FromJson(Member(json, "subscriptionPeriod")),
    };
}

SKProduct SKProduct::FromJson(const JsonToken& json) {
    const JsonToken price = Member(json, "price"), introductory = Member(json, "introductoryPrice");
    return {
        .ProductIdentifier = Text(json, "productIdentifier"),
        .LocalizedTitle = Text(json, "localizedTitle"),
        .LocalizedDescription = Text(json, "localizedDescription"),
        .Price = price.is_null() ? Decimal() : Decimal::From(price.get<double>()),
        .CurrencyCode = Text(json, "currencyCode"),
        .FormattedPrice = Text(json, "formattedPrice"),
        .SubscriptionGroupIdentifier = Text(json, "subscriptionGroupIdentifier"),
        .IntroductoryPrice =
            introductory.is_null() ? std::nullopt : std::optional(SKProductDiscount::FromJson(introductory)),
        .SubscriptionPeriod = SKProductSubscriptionPeriod::FromJson(Member(json, "subscriptionPeriod")),
        .Discounts = Records<SKProductDiscount>(json, "discounts"),
        .IsFamilyShareable = Member(json, "isFamilyShareable") == true,
    };
}

Product SKProduct::ToGeneric(const std::string& productName, PurchaseProductType type) const {
    Product product{
        .Id = ProductId(productName, ProductIdentifier, type),
        .Title = LocalizedTitle,
        .Price = Price,
        .Currency = CurrencyCode,
        .FormattedPrice = FormattedPrice,
        .Description = LocalizedDescription,
        .BillingPeriod = {},
        .PaymentProvider = "itunes",
    };
    const auto hasPeriod = [](const SKProductDiscount& offer) { return offer.SubscriptionPeriod.has_value(); };
    const auto takePeriodOf = [&](const SKProductDiscount& offer) {
        product.BillingPeriod = offer.SubscriptionPeriod->ToGeneric();
        product.BillingPeriodCount = offer.NumberOfPeriods;
    };
    if (IntroductoryPrice && hasPeriod(*IntroductoryPrice))
        takePeriodOf(*IntroductoryPrice);
    if (const auto discount = std::ranges::find_if(Discounts, hasPeriod);
        !product.BillingPeriod && discount != Discounts.end())
        takePeriodOf(*discount);
    if (!product.BillingPeriod && SubscriptionPeriod)
        product.BillingPeriod = SubscriptionPeriod->ToGeneric();
    return product;
}

RequestProductsResponse RequestProductsResponse::FromJson(const JsonToken& json) {
    RequestProductsResponse response{Records<SKProduct>(json, "products"), {}};
    for (const JsonToken& id : Member(json, "invalidProductIdentifiers"))
        response.InvalidProductIdentifiers.push_back(id.get<std::string>());
    return response;
}

} // namespace Brindle::Purchase::IOS
