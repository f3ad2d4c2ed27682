#pragma once

// What the purchase service, the platform's stores and the game say about products and purchases.

#include "framework/core/attributes/Decimal.h"
#include "framework/core/logging/Error.h"
#include "framework/core/time/IsoDuration.h"

#include "engine/base/Enum.h"

#include <compare>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace br::rpc::cindral::purchaseV2 {
class ValidationResponse;
}

namespace Brindle::Purchase {

using Attributes::Decimal;
using Time::IsoDuration;

enum class PurchaseProductType { Consumable, Durable, Subscription };
ENUM_NAMES(PurchaseProductType, Consumable, Durable, Subscription)

class PurchaseProductTypeExtensions {
public:
    /// "c", "d" or "s".
    static std::string_view ToShortString(PurchaseProductType type);
};

/// Two ids are equal when their names and types are; one without a name stands for no product.
struct ProductId {
    ProductId() = default;
    /// Where the platform's store knows the product by its name. Raises an `ArgumentException` for an empty name.
    ProductId(std::string name, PurchaseProductType productType) : ProductId(std::move(name), {}, productType) {}
    ProductId(std::string name, std::string storeSpecificId, PurchaseProductType productType);

    /// The game's.
    std::string Name;
    /// The platform store's.
    std::string StoreSpecificId;
    PurchaseProductType ProductType = PurchaseProductType::Consumable;

    static bool IsNullOrEmpty(const ProductId& id) { return id.Name.empty(); }
    std::strong_ordering operator<=>(const ProductId& other) const;
    bool operator==(const ProductId& other) const { return (*this <=> other) == 0; }
    /// "gems/gems_store(c)"
    std::string ToString() const;
};

/// As the platform's store describes it, in the player's currency.
struct Product {
    ProductId Id;
    std::string Title;
    Decimal Price;
    std::string Currency;
    std::string FormattedPrice;
    std::string Description;
    /// Of subscriptions.
    std::optional<IsoDuration> BillingPeriod;
    int BillingPeriodCount = 0;
    std::string PaymentProvider;

    /// How long one payment lasts.
    std::optional<IsoDuration> Duration() const;
    std::string ToString() const;
};

/// In the order in which the store gave them.
using ProductList = std::vector<Product>;

enum class ProductStateType { Unknown, Available, Owned, Pending };
ENUM_NAMES(ProductStateType, Unknown, Available, Owned, Pending)

/// What the purchase service believes about one product.
struct ProductState {
    ProductStateType Type = ProductStateType::Unknown;
    std::optional<DateTime> Expiration = {};

    bool Available() const { return Type == ProductStateType::Available; }
    bool Owned() const { return Type == ProductStateType::Owned; }
    bool operator==(const ProductState&) const = default;
    std::string ToString() const;
};

/// Deferred: the player pays later, so the product comes later.
enum class PurchaseResultState { Finished, Deferred, Canceled };
ENUM_NAMES(PurchaseResultState, Finished, Deferred, Canceled)

/// The platform store's answer to one purchase.
struct DetailedPurchaseResult {
    PurchaseResultState State = PurchaseResultState::Finished;
    /// The store's; may be empty.
    std::string OrderId = {};
    /// The order is an earlier purchase's, which was still open: the store has sold nothing now.
    bool IsEarlierOrder = false;

    std::string ToString() const { return EnumName(State) + " " + OrderId; }
};

/// A subscription that runs, by the backend's knowledge.
struct ActivePurchase {
    Purchase::ProductId ProductId;
    /// UTC.
    std::optional<DateTime> Expiration = {};

    std::string ToString() const;
};

enum class ValidationResultFlag { Nothing = 0, Grant = 1, Sync = 2, Consume = 4, All = 7 };

/// What the backend has decided about one purchase.
class ValidationResult {
public:
    ValidationResult() = default;
    explicit ValidationResult(ValidationResultFlag flags, ErrorPtr error = {})
        : Error(std::move(error)), _flags(flags) {}

    /// None is an error, too.
    static ValidationResult FromResponse(const br::rpc::cindral::purchaseV2::ValidationResponse* response);

    /// The game gives the player what was bought.
    bool Grant() const { return Has(ValidationResultFlag::Grant); }
    /// The backend hears that it was given.
    bool Sync() const { return Has(ValidationResultFlag::Sync); }
    /// The store forgets the purchase.
    bool Consume() const { return Has(ValidationResultFlag::Consume); }
    std::string ToString() const;

    ErrorPtr Error;

private:
    bool Has(ValidationResultFlag flag) const { return (static_cast<int>(_flags) & static_cast<int>(flag)) != 0; }

    ValidationResultFlag _flags = ValidationResultFlag::Nothing;
};

} // namespace Brindle::Purchase
