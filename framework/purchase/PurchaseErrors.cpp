/*
 * Sorts failed purchases by their cause: into an error with a code for the game, into whether the
 * backend was away, and into whether the log should have them. The type behind a
 * std::exception_ptr shows only when it is thrown, so the helpers rethrow it and cast what they
 * catch. The real cause may sit inside another exception, so the public methods also look one
 * level deeper, but no further.
 */
#include "framework/purchase/PurchaseErrors.h"

#include "framework/backend/errors/RpcException.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <typeinfo>

namespace Brindle::Purchase {
namespace {

/// Calls `look` with the exception as it was thrown.
template <class Look>
auto Inspect(const std::exception_ptr& e, Look look) -> decltype(look(nullptr)) {
    // Needs an exception: rethrowing a null pointer is undefined. `look` gets a null pointer for
    // what isn't a std::exception, and must not keep the pointer it is given.
    try {
        std::rethrow_exception(e);
    } catch (const std::exception& exception) {
        return look(&exception);
    } catch (...) {
        return look(nullptr);
    }
}

template <class T>
bool Is(const std::exception_ptr& e) {
    // The check keeps null away from Inspect. Derived types match too.
    return e &&
           Inspect(e, [](const std::exception* exception) { return dynamic_cast<const T*>(exception) != nullptr; });
}

std::exception_ptr InnerOf(const std::exception_ptr& e) {
    return Inspect(e, [](const std::exception* exception) {
        const auto* ours = dynamic_cast<const Exception*>(exception);
        return ours ? ours->Inner() : nullptr;
    });
}

} // namespace

ErrorPtr PurchaseErrorExtensions::ToPurchaseError(const std::exception_ptr& e) {
    const ErrorPtr error = e ? Error::FromException(e) : nullptr;
    // A validation failure only wraps the reason, so detail and code come from the inner
    // exception. Without one the error stays as it was made.
    const std::exception_ptr cause = Is<PurchaseValidationException>(e) ? InnerOf(e) : e;
    if (!error || !cause)
        return error;
    Inspect(cause, [&](const std::exception* exception) {
        if (const auto* call = dynamic_cast<const GRPC::RpcException*>(exception)) {
            error->Detail = call->what();
            // Status 14 gives -2 - 14 = -16. As statuses start at 0, the code is at most -2 and
            // can't be mistaken for the -1 below.
            error->Code = RpcExceptionErrorCode - static_cast<int>(call->Code());
        } else if (dynamic_cast<const PlatformUnavailableException*>(exception)) {
            error->Code = PlatformUnavailableExceptionErrorCode;
        }
    });
    return error;
}

bool PurchaseErrorExtensions::IsBackendAway(const std::exception_ptr& e) {
    // The outer exception goes first; the first one that is a failed call decides.
    for (const std::exception_ptr& failure : {e, e ? InnerOf(e) : nullptr})
        if (Is<GRPC::RpcException>(failure))
            return Inspect(failure, [](const std::exception* exception) {
                return GRPC::RpcExceptionExtensions::IsBackendAway(*dynamic_cast<const GRPC::RpcException*>(exception));
            });
    return false;
}

bool PurchaseErrorExtensions::IsCriticalForPurchase(const std::exception_ptr& e) {
    if (!e)
        return false;
    for (const std::exception_ptr& failure : {e, InnerOf(e)}) {
        // Checked before the call type, since a cancellation made from a failed call carries that
        // call inside.
        if (Is<TaskCancelledException>(failure))
            return false;
        if (!Is<GRPC::RpcException>(failure))
            continue;
        // A failed call settles the matter by its error type, before the type of the exception
        // around it is considered.
        return Inspect(failure, [](const std::exception* exception) {
            const auto error =
                GRPC::RpcExceptionExtensions::GetError(*dynamic_cast<const GRPC::RpcException*>(exception));
            const auto type = GRPC::ErrorExtensions::GetRpcErrorType(&error);
            return type == GRPC::RpcErrorType::Service || type == GRPC::RpcErrorType::Unknown;
        });
    }
    // Reached when neither level was a cancellation or a failed call.
    return !Is<TemporaryFailureException>(e) && !Is<PlatformUnavailableException>(e);
}

} // namespace Brindle::Purchase
