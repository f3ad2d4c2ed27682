// All of the kit that looks into the backend's messages.

#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/LMRpcExceptionExtensions.h"

#include "framework/backend/messages/ProtobufJson.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {

// One of these six kinds is enough. An error that carries none of them, such as an empty one,
// gives false.
bool LMRpcExceptionExtensions::IsSafeError(const GRPC::PlatformError& error) {
    return error.has_cancelled_error() || error.has_timeout_error() || error.has_offline_mode_error() ||
           error.has_unavailable_error() || error.has_maintenance_error() || error.has_force_upgrade_error();
}

// Turns the whole message into one diagnostic string, so `Show` needs to know nothing of the
// backend's types.
NiceErrorPopupController& NiceErrorPopupController::Init(const GRPC::PlatformError& error, Callback<> onClosePopup) {
    return Show(GRPC::ProtobufJson::ToDiagnosticString(error), onClosePopup);
}

} // namespace Lexmoor
