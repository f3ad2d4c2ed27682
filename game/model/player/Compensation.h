#pragma once

// When the configuration withdraws the select power-up, those who hold some get their price back by mail.

#include "game/model/resources/ResourcePool.h"

namespace Lexmoor {

/// The inbox's side, where there is one.
class ICompensationInbox {
public:
    struct Message {
        std::string TitleKey;
        std::string BodyKey;
        std::string AcceptButtonKey;
        std::string Source;
        ResourcePool Reward;
        std::string TrackingSubcategory;
        std::vector<std::string> Tags;
    };

    virtual ~ICompensationInbox() = default;

    virtual bool CanDeliver() const = 0;
    /// To the player's own inbox, which then looks for it at once and every `pollSeconds` until it has come.
    virtual void SendToSelf(const Message& message, int pollSeconds) = 0;
};

void CheckResourceCompensations(PlayerModel& player);
/// Takes nothing while the message can't be delivered.
void CompensateSelectHint(PlayerModel& player, const std::string& titleKey, const std::string& bodyKey);

} // namespace Lexmoor
