/*
 * Orders product ids, writes the model's types as short texts and turns the backend's validation
 * response into flags. The constructor of an id checks and completes it, so an id built from a
 * name has a store id as well. The flags that FromResponse sets steer the rest of a purchase, one
 * flag for each step to take, and a response that brings an error sets none of them.
 */
#include "framework/purchase/PurchaseModel.h"

#include "framework/core/utils/Format.h"

#include "BR/Rpc/Cindral/PurchaseV2/purchase_service.pb.h"

#include <tuple>

namespace Brindle::Purchase {

std::string_view PurchaseProductTypeExtensions::ToShortString(PurchaseProductType type) {
    switch (type) {
    case PurchaseProductType::Consumable:
        return "c";
    case PurchaseProductType::Durable:
        return "d";
    case PurchaseProductType::Subscription:
        return "s";
    }
    return {};
}

ProductId::ProductId(std::string name, std::string storeSpecificId, PurchaseProductType productType)
    : Name(std::move(name)), StoreSpecificId(std::move(storeSpecificId)), ProductType(productType) {
    if (Name.empty())
        throw ArgumentException("name");
    // An id built from "gems" alone has "gems" as its store id too, and ToString then writes
    // "gems(c)".
    if (StoreSpecificId.empty())
        StoreSpecificId = Name;
}

// The store's id takes no part, so a map keyed by product finds its entry whichever store id the
// key carries.
std::strong_ordering ProductId::operator<=>(const ProductId& other) const {
    return std::tie(Name, ProductType) <=> std::tie(other.Name, other.ProductType);
}

std::string ProductId::ToString() const {
    std::string text = Name;
    if (!StoreSpecificId.empty() && StoreSpecificId != Name)
        text += "/" + StoreSpecificId;
    return text.append("(").append(PurchaseProductTypeExtensions::ToShortString(ProductType)).append(")");
}

std::optional<IsoDuration> Product::Duration() const {
    // A count of 0, the default, gives none; a period of one month with a count of 3 gives three
    // months.
    if (!BillingPeriod || BillingPeriodCount <= 0)
        return std::nullopt;
    return *BillingPeriod * BillingPeriodCount;
}

std::string Product::ToString() const { return Format("{0} - {1} - {2}", Id.ToString(), Title, FormattedPrice); }

std::string ProductState::ToString() const {
    if (!Expiration)
        return "[" + EnumName(Type) + "]";
    return Format("[{0} Expiration={1}]", Type, Expiration->ToString("%Y-%m-%d %H:%M:%S"));
}

std::string ActivePurchase::ToString() const {
    if (!Expiration)
        return "[" + ProductId.ToString() + "]";
    return Format("[{0} {1}]", ProductId.ToString(), Expiration->ToString("%Y-%m-%d %H:%M:%S"));
}

ValidationResult ValidationResult::FromResponse(const br::rpc::cindral::purchaseV2::ValidationResponse* response) {
    using br::rpc::cindral::purchaseV2::ValidationResponse;
    const auto failure = [](std::string text) {
        return ValidationResult(ValidationResultFlag::Nothing, std::make_shared<ErrorHandling::Error>(std::move(text)));
    };
    if (!response)
        return failure("Empty validation response");
    switch (response->status()) {
    case ValidationResponse::INVALID:
        return failure("Purchase validation response: Invalid");
    case ValidationResponse::VALID_NOT_SYNCED:
        // All is 7, that is 1 + 2 + 4: grant, sync and consume.
        return ValidationResult(ValidationResultFlag::All);
    case ValidationResponse::VALID_DUPLICATED:
        // Only 4 is set: the store may forget the order, but the player gets nothing a second
        // time.
        return ValidationResult(ValidationResultFlag::Consume);
    default:
        // A status that has no case here counts as a failure, so nothing is granted or consumed
        // for it.
        return failure("Unknown validation response: " + std::to_string(response->status()));
    }
}

std::string ValidationResult::ToString() const {
    std::string text;
    for (const auto& [isSet, name] : {std::pair(Grant(), "Grant"), {Sync(), "Sync"}, {Consume(), "Consume"}})
        if (isSet)
            text += (text.empty() ? "" : ", ") + std::string(name);
    return ErrorHandling::Error::IsNullOrEmpty(Error) ? text : text + " " + Error->ToString();
}

} // namespace Brindle::Purchase
