/*
 * Deletes the player's account, first at the backend and then on this device. A failed or
 * cancelled request throws before anything local has changed. Once the backend has agreed there is
 * no way back, so the local steps are tried one after another and the first error is raised only
 * at the end.
 */
#include "framework/login/services/account/AccountDeleter.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/login/services/Clients.h"
#include "framework/login/services/account/UserService.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Login {
namespace {

constexpr double kTimeoutSeconds = 5;

// With an error code `remove_all` reports failures instead of throwing, and a missing folder isn't
// one. A failure is only logged, as the account is already gone.
void RemoveFolder(const std::string& folder) {
    std::error_code error;
    if (std::filesystem::remove_all(folder, error); error)
        Log::e("AccountDeleter", folder + ": " + error.message());
}

} // namespace

void AccountDeleter::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_userService);
    injector.Required(_restarter);
    injector.OptionalList(_listeners);
}

Task<> AccountDeleter::RemoveUser(CancellationToken cancellationToken, ActionAfterDeletion action) {
    // Fetched before the identity is cleared; afterwards `UserId` would no longer name the folder
    // to delete.
    const std::string folder = UserFolder(_userService->UserId());
    cindral::User::Remove::Request request;
    *request.mutable_request_context() = _requestContext->CreateContext();
    try {
        co_await _client->RemoveUserAsync(request, {.Timeout = kTimeoutSeconds, .Cancellation = cancellationToken});
    } catch (const GRPC::RpcException& failure) {
        // A cancelled call also arrives as an `RpcException` and is turned into the exception that
        // callers of a cancelled task expect.
        if (GRPC::RpcExceptionExtensions::GetError(failure).has_cancelled_error())
            throw TaskCancelledException("The deletion was cancelled.");
        // Must throw: if it returned, the local deletion below would go on although the backend
        // had refused.
        GRPC::RpcExceptionExtensions::ThrowErrorException(failure, "RemoveUserAsync");
    }

    ErrorCollector errors;
    // The listeners run while the old id is still stored. An exception ends this step but not the
    // ones after it.
    errors.Try([this] {
        for (IAccountDeletionListener* listener : _listeners)
            listener->OnAccountDeleted();
        // Only now: under the old id the backend overrules whatever progress is left here, under a new one it doesn't.
        _userService->ClearStoredUser();
    });
    // Has a `Try` of its own, so an error in the step before doesn't prevent the restart.
    if (action == ActionAfterDeletion::Restart)
        errors.Try([this] { _restarter->RestartGame(); });
    RemoveFolder(folder); // after the restart's handlers, which may write into it
    // Comes last so that an error can't skip the clean-up. The caller may thus get an exception
    // although the backend has deleted the account.
    errors.RaiseFirst();
}

} // namespace Brindle::Login
