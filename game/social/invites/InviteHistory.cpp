/*
 * Keeps the invited players' reports, the referrer and the last claimed milestone, and moves them
 * between memory and the save document. Parse and Serialize must agree on the keys and nesting.
 * Parsing, merging and adding all check HasInvitedPlayer first, so a player is in the list at most
 * once.
 */
#include "game/social/invites/InviteHistory.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"

namespace Lexmoor {

void InviteHistoryModel::Parse(const AttrDic& document) {
    const AttrDic history = document["invited_players"].AsDic();
    // Cleared first, so a second Parse replaces the list, and the check for duplicates sees only
    // this document. Of two entries with the same id the first stays.
    _invited.clear();
    for (const Attr& entry : history["invited_players"].AsList()) {
        const std::string id = entry.AsDic().GetValue("player_id").ToString();
        const AttrDic record = entry.AsDic()["payload"].AsDic();
        if (HasInvitedPlayer(id))
            Log::e("Error: Duplicated invited player id: " + id);
        else
            _invited.emplace_back(record, record["payload"].AsDic()).InvitedUserId = id;
    }
    ReferrerId = history.GetValue("referrer_id").ToString();
    LastRewardMilestone = history.GetValue("last_reward_milestone").ToInt();
}

void InviteHistoryModel::Serialize(AttrDic& document) const {
    AttrList invited;
    for (const InviteInboxMessage& message : _invited) {
        AttrDic entry;
        entry.SetValue("player_id", message.InvitedUserId);
        entry.Set("payload", message.Serialize());
        invited.Add(entry);
    }
    AttrDic history;
    history.Set("invited_players", invited);
    history.SetValue("referrer_id", ReferrerId);
    history.SetValue("last_reward_milestone", LastRewardMilestone);
    document.Set("invited_players", history);
}

// Takes over only the reports that are lacking here. With A and B here and B and C in the beaten
// save, the result is A, B, C, with B's report from here. Referrer and milestone stay as they are.
void InviteHistoryModel::InheritFrom(const AttrDic& beaten, PlayerModel&) {
    InviteHistoryModel other;
    other.Parse(beaten);
    for (const InviteInboxMessage& message : other._invited)
        if (!HasInvitedPlayer(message.InvitedUserId))
            AddInviteData(message);
}

bool InviteHistoryModel::HasInvitedPlayer(const std::string& playerId) const {
    return std::ranges::count(_invited, playerId, &InviteInboxMessage::InvitedUserId) > 0;
}

void InviteHistoryModel::AddInviteData(const InviteInboxMessage& message) {
    if (HasInvitedPlayer(message.InvitedUserId))
        return Log::e("Error: Duplicated invited user");
    _invited.push_back(message);
}

} // namespace Lexmoor
