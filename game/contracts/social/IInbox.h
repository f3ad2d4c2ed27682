#pragma once

#include "game/contracts/social/InboxMessages.h"

namespace Lexmoor {

/// Where prizes and late purchases wait until the player claims them:
///
///     _inbox->SendToSelf(RewardInboxMessage("inbox_purchase_title", "inbox_purchase_body", "tid_accept", "store",
///                                           rewards, "inbox_" + subcategory), {"PURCHASE"});
class IInbox {
public:
    virtual ~IInbox() = default;

    /// To the player's own inbox, where it soon shows. The player document keeps it until the server has it, so it
    /// arrives once, also after a restart or an offline run: save the game together with what it is paid for.
    virtual void SendToSelf(const RewardInboxMessage& message, const std::vector<std::string>& tags) = 0;
    /// Whether a letter that the player hasn't claimed yet brings some of it.
    virtual bool Holds(std::string_view resource) const = 0;
};

} // namespace Lexmoor
