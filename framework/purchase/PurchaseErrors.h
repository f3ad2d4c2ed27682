#pragma once

// Why a purchase failed, and how the game and analytics hear of it.

#include "framework/core/logging/Error.h"

namespace Brindle::Purchase {

/// The same order is being finished already, or the store is not done with it.
ENGINE_EXCEPTION(PurchaseInProgressException, Exception);
/// The platform's store can't be used on this device.
ENGINE_EXCEPTION(PlatformUnavailableException, Exception);
/// The product can't be bought now.
ENGINE_EXCEPTION(ProductUnavailableException, Exception);
/// An earlier order of the product waits for its payment.
ENGINE_EXCEPTION(ProductPendingException, ProductUnavailableException);
/// A paid order that the backend did not validate, or that the game could not grant. It stays open and comes again.
ENGINE_EXCEPTION(PurchaseValidationException, Exception);
/// Worth another try later.
ENGINE_EXCEPTION(TemporaryFailureException, Exception);

class PurchaseErrorExtensions {
public:
    static constexpr int PlatformUnavailableExceptionErrorCode = -1;
    /// Minus the gRPC status.
    static constexpr int RpcExceptionErrorCode = -2;

    /// None for no exception and for a cancellation.
    static ErrorPtr ToPurchaseError(const std::exception_ptr& e);
    /// The backend didn't answer, and may a little later.
    static bool IsBackendAway(const std::exception_ptr& e);
    /// Whether it belongs into the log: lost connections, temporary failures and cancellations do not.
    static bool IsCriticalForPurchase(const std::exception_ptr& e);
};

} // namespace Brindle::Purchase
