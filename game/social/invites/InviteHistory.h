#pragma once

#include "game/contracts/social/InboxMessages.h"
#include "game/model/Sections.h"

#include "engine/base/Object.h"

namespace Lexmoor {

/// Whom the player invited, and who invited the player.
class InviteHistoryModel : public Object, public IPlayerSection {
public:
    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    /// Each invited player reports once.
    void InheritFrom(const AttrDic& beaten, PlayerModel& player) override;

    int InvitedPlayersCount() const { return static_cast<int>(_invited.size()); }
    /// The invited players' reports, in the order of their arrival.
    const std::vector<InviteInboxMessage>& Invited() const { return _invited; }
    bool HasInvitedPlayer(const std::string& playerId) const;
    void AddInviteData(const InviteInboxMessage& message);

    /// The amount of the last milestone that was claimed.
    int LastRewardMilestone = 0;
    /// Empty for who came by themselves.
    std::string ReferrerId;

private:
    std::vector<InviteInboxMessage> _invited;
};

} // namespace Lexmoor
