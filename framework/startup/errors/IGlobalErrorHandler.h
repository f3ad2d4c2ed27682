#pragma once

#include "framework/core/logging/Error.h"
#include "framework/login/ILinkingHandler.h"

#include <functional>
#include <string>

namespace br::rpc::cindral {
class Error_ForceUpgrade;
class Error_Maintenance;
} // namespace br::rpc::cindral

namespace Brindle::GameLoading {

using ForceUpgrade = br::rpc::cindral::Error_ForceUpgrade;
using Maintenance = br::rpc::cindral::Error_Maintenance;

/// Tells the player what went wrong with the start or the connection, and hands on what they chose.
class IGlobalErrorHandler {
public:
    using Finished = std::function<void()>;
    /// True for the popup's first button.
    using Answered = std::function<void(bool)>;

    virtual ~IGlobalErrorHandler() = default;

    /// A line below the texts by which those who help the player know the error.
    virtual void SetSignature(std::string signature) = 0;
    virtual bool Debug() const = 0;
    virtual void SetDebug(bool isDebug) = 0;

    virtual void ShowForceUpgrade(const ForceUpgrade& error, Finished finished) = 0;
    virtual void ShowSuggestedUpgrade(const Login::SuggestedUpgrade& data, Answered finished) = 0;
    /// Restarts the game by itself.
    virtual void ShowSync(const ErrorPtr& error) = 0;
    virtual void ShowMaintenance(const Maintenance& error, Finished finished) = 0;
    virtual void ShowGenericLoginMessage(const Login::GenericMessage& message, Answered finished) = 0;
    virtual void ShowConnection(Finished finished) = 0;
    virtual void ShowInvalidSecurityToken(Finished finished) = 0;
    virtual void ShowLogin(bool showSupportButton, Finished finished) = 0;
    virtual void ShowLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type, const Login::LinkInfo& data,
                          std::function<void(Login::Decision)> callback) = 0;
    virtual void ShowLoginRequired(Finished finished) = 0;
    virtual void ShowAccessRestricted() = 0;
};

} // namespace Brindle::GameLoading
