#pragma once

#include "framework/Forward.h"
#include "framework/login/Messages.h"

#include <cstdint>
#include <functional>

namespace Brindle::Login {

class ILink;

/// Asks the player which of two accounts to go on with.
class ILinkingHandler {
public:
    virtual ~ILinkingHandler() = default;

    virtual void ConfirmLink(std::uint64_t userId, ILink* link, LinkType type, const LinkInfo& data,
                             std::function<void(Decision)> callback) = 0;
    /// The backend has heard the decision, or couldn't. Where another user goes on, the game restarts instead.
    virtual void OnDecisionSettled() {}
    /// The player has signed out: a question about this link that still waits is answered with `CANCEL`.
    virtual void DropQuestion(ILink&) {}
};

} // namespace Brindle::Login
