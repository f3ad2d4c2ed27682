#pragma once

#include "server/rpc/Call.h"

#include <stdexcept>

namespace Server {

/// Raised by a service to fail its call with one of the platform's errors. What it had changed is undone.
class Refusal : public std::runtime_error {
public:
    /// Malformed, too large, or senseless.
    static Refusal BadRequest(const std::string& why);
    /// The caller isn't who the request says.
    static Refusal SessionLost();
    static Refusal InvalidSecurityToken();
    static Refusal AccessRestricted();
    static Refusal InvalidLinkData(const std::string& why);
    static Refusal InvalidLinkProviderToken();
    /// An error that the service itself defines: a message of that type, with a text.
    static Refusal ServiceError(const std::string& typeName, const std::string& why);
    /// Any `Error`, in its JSON form.
    static Refusal FromJson(const std::string& error);

    const Ending& GetEnding() const { return _ending; }

private:
    Refusal(Status code, const std::string& message, const std::string& errorJson, const std::string& trackingId);

    Ending _ending;
};

/// Refuses the call as a bad request unless it is so.
inline void Require(bool isSo, const char* why) {
    if (!isSo)
        throw Refusal::BadRequest(why);
}

} // namespace Server
