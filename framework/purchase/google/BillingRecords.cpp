/*
 * Reads the Java objects of Google's billing library into plain records and turns them into the
 * types that all stores share. Each FromJava copies the values out through the getters and calls
 * the FromJava of the records nested inside; ToGeneric then makes a Product from what was read.
 * BillingResult goes another way: its code is sorted into kinds of exceptions, which Check throws.
 * The details of products also keep their Java object.
 */
#include "framework/purchase/google/BillingRecords.h"

#include "framework/purchase/PurchaseErrors.h"

#include <algorithm>

namespace Brindle::Purchase::Google {
namespace {

constexpr const char* kPaymentProvider = "googleplay";

// The object must not be null: BillingResult checks before it calls this, and ReadRecords skips
// null items.
std::string Text(const JavaObjectPtr& object, const char* getter) { return object->Call<std::string>(getter); }

/// The backend makes the same one.
std::string OrderIdFrom(const std::string& purchaseToken) {
    // Leading dots are dropped, then the text up to the next dot is kept: "..abc.def" becomes
    // "abc.def" and then "GPR.abc". For a token that is empty or all dots, min turns npos into the
    // size; substr would throw otherwise.
    const std::string token =
        purchaseToken.substr(std::min(purchaseToken.find_first_not_of('.'), purchaseToken.size()));
    return "GPR." + token.substr(0, token.find('.'));
}

} // namespace

BillingResult BillingResult::FromJava(const JavaObjectPtr& result) {
    // A missing result counts as a lasting error, not as a temporary one.
    if (!result)
        return {BillingResponseCode::ERROR, "The billing result is null."};
    // A number without a name in the enum survives the cast. It fits none of the checks below, so
    // ToException makes a plain ErrorException with that number.
    return {static_cast<BillingResponseCode>(result->Call<int>("getResponseCode")), Text(result, "getDebugMessage")};
}

bool BillingResult::TemporaryFailure() const {
    using enum BillingResponseCode;
    // BILLING_UNAVAILABLE is left out on purpose here, as ToException gives it an exception of its
    // own.
    return ResponseCode == SERVICE_TIMEOUT || ResponseCode == SERVICE_DISCONNECTED ||
           ResponseCode == SERVICE_UNAVAILABLE;
}

std::exception_ptr BillingResult::ToException(const std::string& operation) const {
    const std::string message = operation + " " + EnumName(ResponseCode) + ": " + DebugMessage;
    // Success has to be ruled out first, because the last line turns whatever is left into an
    // error. So 0 gives null, 1 a cancellation, 2 a temporary failure, 3 an unavailable platform,
    // and 7 an ErrorException.
    if (Success())
        return nullptr;
    if (Canceled())
        return std::make_exception_ptr(TaskCancelledException(message));
    if (TemporaryFailure())
        return std::make_exception_ptr(TemporaryFailureException(message));
    if (BillingUnavailable())
        return std::make_exception_ptr(PlatformUnavailableException(message));
    return ToErrorException(operation);
}

std::exception_ptr BillingResult::ToErrorException(const std::string& operation) const {
    // The code is not looked at, so even OK would become an exception.
    return std::make_exception_ptr(
        ErrorException(std::make_shared<Error>(static_cast<int>(ResponseCode), operation, DebugMessage)));
}

void BillingResult::Check(const std::string& operation) const {
    // A cancellation by the player is thrown as well, as TaskCancelledException.
    if (const std::exception_ptr failure = ToException(operation))
        std::rethrow_exception(failure);
}

ProductType ProductTypeExtensions::FromJava(const std::string& value) {
    // Comparing with ToJava keeps the two directions in step; the match is exact, including case.
    for (const ProductType type : {ProductType::INAPP, ProductType::SUBS})
        if (value == ToJava(type))
            return type;
    throw ArgumentOutOfRangeException("value: " + value);
}

std::string ProductTypeExtensions::ToJava(ProductType type) { return type == ProductType::SUBS ? "subs" : "inapp"; }

ProductType ProductTypeExtensions::FromGeneric(PurchaseProductType type) {
    // Whatever is not a subscription is bought as INAPP.
    return type == PurchaseProductType::Subscription ? ProductType::SUBS : ProductType::INAPP;
}

// The getter of the formatted text is a parameter because SkuDetails calls it getPrice; the other
// two getters have the same names everywhere.
StorePrice StorePrice::FromJava(const JavaObjectPtr& price, const char* formattedPriceGetter) {
    return {.FormattedPrice = Text(price, formattedPriceGetter),
            .PriceCurrencyCode = Text(price, "getPriceCurrencyCode"),
            .PriceAmountMicros = price->Call<std::int64_t>("getPriceAmountMicros")};
}

Decimal StorePrice::ToGeneric() const {
    std::int64_t digits = PriceAmountMicros;
    int scale = 6;
    // Drops trailing zeros without touching the value: 4990000 micros become 499 with scale 2,
    // which is 4.99. Stopping at scale 0 keeps 10000000 at 10 instead of 1 with a negative scale,
    // and lets a price of 0 end the loop.
    for (; scale > 0 && digits % 10 == 0; --scale)
        digits /= 10;
    return Decimal(digits, scale);
}

PricingPhase PricingPhase::FromJava(const JavaObjectPtr& phase) {
    // The values are given by position, the StorePrice base first, so their order must follow the
    // struct.
    return {StorePrice::FromJava(phase), phase->Call<int>("getBillingCycleCount"), Text(phase, "getBillingPeriod"),
            static_cast<Google::RecurrenceMode>(phase->Call<int>("getRecurrenceMode"))};
}

SubscriptionOfferDetails SubscriptionOfferDetails::FromJava(const JavaObjectPtr& offer) {
    const auto phases = offer->Call<JavaObjectPtr>("getPricingPhases");
    return {
        .OfferTags =
            Platform::AndroidJavaExtensions::ReadAsList<std::string>(offer->Call<JavaObjectPtr>("getOfferTags")),
        .OfferToken = Text(offer, "getOfferToken"),
        .PricingPhases = ReadRecords<PricingPhase>(phases->Call<JavaObjectPtr>("getPricingPhaseList")),
    };
}

ProductDetails ProductDetails::FromJava(const JavaObjectPtr& details) {
    // Null for subscriptions, whose prices are in the offers instead.
    const auto oneTimeOffer = details->Call<JavaObjectPtr>("getOneTimePurchaseOfferDetails");
    return {
        .ProductId = Text(details, "getProductId"),
        .ProductType = ProductTypeExtensions::FromJava(Text(details, "getProductType")),
        .Title = Text(details, "getTitle"),
        .Description = Text(details, "getDescription"),
        .OneTimeOffer = oneTimeOffer ? std::optional(StorePrice::FromJava(oneTimeOffer)) : std::nullopt,
        .SubscriptionOffers =
            ReadRecords<SubscriptionOfferDetails>(details->Call<JavaObjectPtr>("getSubscriptionOfferDetails")),
        .JavaObject = details,
    };
}

Product ProductDetails::ToGeneric(const Brindle::Purchase::ProductId& id) const {
    // The first phase of the first offer speaks for the whole subscription, in line with
    // DefaultOfferIndex. If that phase is free, the product shows a price of 0. Both lists are
    // checked, since front() on an empty one is undefined.
    const PricingPhase* phase = SubscriptionOffers.empty() || SubscriptionOffers.front().PricingPhases.empty()
                                    ? nullptr
                                    : &SubscriptionOffers.front().PricingPhases.front();
    // A one-time offer wins over a phase; with neither, the price is 0 and the currency empty. The
    // fallback is evaluated in any case, so a null phase must be handled within it.
    const StorePrice price = OneTimeOffer.value_or(phase ? static_cast<const StorePrice&>(*phase) : StorePrice());
    return {
        .Id = id,
        .Title = Title,
        .Price = price.ToGeneric(),
        .Currency = price.PriceCurrencyCode,
        .FormattedPrice = price.FormattedPrice,
        .Description = Description,
        .BillingPeriod = phase ? IsoDuration::FromString(phase->BillingPeriod) : std::nullopt,
        .BillingPeriodCount = phase ? phase->BillingCycleCount : 0,
        .PaymentProvider = kPaymentProvider,
    };
}

SkuDetails SkuDetails::FromJava(const JavaObjectPtr& details) {
    // Given by position too: moving a field in the struct means moving it here.
    return {
        StorePrice::FromJava(details, "getPrice"),
        Text(details, "getSku"),
        ProductTypeExtensions::FromJava(Text(details, "getType")),
        Text(details, "getTitle"),
        Text(details, "getDescription"),
        Text(details, "getSubscriptionPeriod"),
        details,
    };
}

Product SkuDetails::ToGeneric(const ProductId& id) const {
    return {
        .Id = id,
        .Title = Title,
        .Price = StorePrice::ToGeneric(),
        .Currency = PriceCurrencyCode,
        .FormattedPrice = FormattedPrice,
        .Description = Description,
        .BillingPeriod = IsoDuration::FromString(SubscriptionPeriod),
        .BillingPeriodCount = 1,
        .PaymentProvider = kPaymentProvider,
    };
}

Purchase Purchase::FromJava(const JavaObjectPtr& purchase) {
    const std::string orderId = Text(purchase, "getOrderId");
    // The token steps in only when the order id is empty, so the record has an id to be known by
    // in both cases.
    return {
        .OrderId = orderId.empty() ? OrderIdFrom(Text(purchase, "getPurchaseToken")) : orderId,
        .PackageName = Text(purchase, "getPackageName"),
        .Products =
            Platform::AndroidJavaExtensions::ReadAsList<std::string>(purchase->Call<JavaObjectPtr>("getProducts")),
        .PurchaseTime = purchase->Call<std::int64_t>("getPurchaseTime"),
        .PurchaseToken = Text(purchase, "getPurchaseToken"),
        .OriginalJson = Text(purchase, "getOriginalJson"),
        .Signature = Text(purchase, "getSignature"),
        .PurchaseState = static_cast<Google::PurchaseState>(purchase->Call<int>("getPurchaseState")),
    };
}

bool Purchase::IsProduct(const ProductId& productId) const {
    // Either name of the product will do, and an order with several products matches each of them.
    // A null or empty id matches nothing.
    return !ProductId::IsNullOrEmpty(productId) && (std::ranges::count(Products, productId.Name) > 0 ||
                                                    std::ranges::count(Products, productId.StoreSpecificId) > 0);
}

} // namespace Brindle::Purchase::Google
