#pragma once

#include "framework/core/logging/Error.h"

#include <string>

namespace Brindle::ServerEvents {
class IEventTrackerErrors;
}

namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::GameLoading {

class IGlobalErrorHandler;

class GlobalErrorHandlerExtensions {
public:
    // The line that tells those who help the player what failed, for whom and on which device:
    // "login-16-1A2B:5f3a09c1".
    static std::string GetErrorSignature(const ErrorPtr& error);
    static std::string GetLoginErrorSignature(const ErrorPtr& error);
    static std::string GetCommandQueueErrorSignature(const ErrorPtr& error);
    static std::string GetCommandQueueCommandErrorSignature(const ErrorPtr& error, const std::string& id);
    static std::string GetEventTrackerErrorSignature(const ErrorPtr& error);

    /// The command with that id went wrong for good: the game has to begin anew.
    static void HandleSyncError(IGlobalErrorHandler& handler, ServerSync::ICommandQueue& queue, const ErrorPtr& error,
                                const std::string& id);

    // Let the handler tell the player when the state or the events can't reach the backend any more.
    static void Setup(IGlobalErrorHandler& handler, ServerSync::ICommandQueue& queue);
    static void Setup(IGlobalErrorHandler& handler, ServerEvents::IEventTrackerErrors& tracker);
};

} // namespace Brindle::GameLoading
