/*
 * Builds the signatures under which errors are shown, and connects the command queue and the event
 * tracker to the handler. A signature is put together from a prefix for the source, a number for
 * the kind of error and a part for the player. On a failure the signature is set first and
 * ShowSync called after it, since the handler copies the signature into the popup as it opens.
 */
#include "framework/startup/errors/GlobalErrorHandlerExtensions.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/backend/events/IEventTrackerErrors.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <sstream>

namespace Brindle::GameLoading {
namespace {

constexpr size_t kDeviceIdLength = 8;

/// "-1A2B:5f3a09c1"; nothing while the user or the device is unknown.
std::string PlayerSignature() {
    const auto* user = FindService<Login::IUserService>();
    auto* device = FindService<Hardware::IDeviceInfo>();
    const std::string uid = device ? device->Uid() : "";
    if (!user || user->UserId() == 0 || uid.empty())
        return {};
    std::ostringstream signature;
    // User 6699 is written as 1A2B; the uppercase flag affects the number only, not the device
    // text.
    signature << '-' << std::hex << std::uppercase << user->UserId() << ':';
    // A uid of fewer than eight characters is left out, and the signature then ends with the
    // colon.
    if (uid.size() >= kDeviceIdLength)
        signature << uid.substr(0, kDeviceIdLength);
    return signature.str();
}

} // namespace

std::string GlobalErrorHandlerExtensions::GetErrorSignature(const ErrorPtr& error) {
    const auto* rpcError = GRPC::ErrorExtensions::RpcError(error);
    // An RPC error counts by its case number, another error by its Code, and null gives 0. Case 16
    // with the player's part makes "16-1A2B:5f3a09c1".
    const int kind = rpcError ? rpcError->Error_case() : error ? error->Code : 0;
    return std::to_string(kind) + PlayerSignature();
}

std::string GlobalErrorHandlerExtensions::GetLoginErrorSignature(const ErrorPtr& error) {
    return "login-" + GetErrorSignature(error);
}

std::string GlobalErrorHandlerExtensions::GetCommandQueueErrorSignature(const ErrorPtr& error) {
    return "queue-" + GetErrorSignature(error);
}

std::string GlobalErrorHandlerExtensions::GetCommandQueueCommandErrorSignature(const ErrorPtr& error,
                                                                               const std::string& id) {
    return "cmd-" + id + "-" + GetErrorSignature(error);
}

std::string GlobalErrorHandlerExtensions::GetEventTrackerErrorSignature(const ErrorPtr& error) {
    return "track-" + GetErrorSignature(error);
}

void GlobalErrorHandlerExtensions::HandleSyncError(IGlobalErrorHandler& handler, ServerSync::ICommandQueue& queue,
                                                   const ErrorPtr& error, const std::string& id) {
    // Stopped first, so that the queue isn't left running behind the popup until the restart.
    queue.Stop();
    handler.SetSignature(GetCommandQueueCommandErrorSignature(error, id));
    handler.ShowSync(error);
}

void GlobalErrorHandlerExtensions::Setup(IGlobalErrorHandler& handler, ServerSync::ICommandQueue& queue) {
    // The lambda holds plain references, so the handler and the queue must outlive the
    // subscription.
    queue.GeneralError().Add([&handler, &queue](const ErrorPtr& error) {
        queue.Stop();
        handler.SetSignature(GetCommandQueueErrorSignature(error));
        handler.ShowSync(error);
    });
}

void GlobalErrorHandlerExtensions::Setup(IGlobalErrorHandler& handler, ServerEvents::IEventTrackerErrors& tracker) {
    tracker.GeneralError().Add([&handler](const ErrorPtr& error) {
        const auto* rpcError = GRPC::ErrorExtensions::RpcError(error);
        // Only a lost session leads to the restart popup; other tracker errors are passed over
        // here.
        if (!rpcError || !rpcError->has_session_lost_error())
            return;
        handler.SetSignature(GetEventTrackerErrorSignature(error));
        handler.ShowSync(error);
    });
}

} // namespace Brindle::GameLoading
