#pragma once

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/base/Object.h"

namespace Lexmoor {

/// A letter from this source pays for what the player's document held. The other device's may still hold it, and then
/// writes its own.
bool IsCompensation(std::string_view source);

/// What the player document knows of the inbox.
class InboxHistoryData : public Object, public IPlayerSection {
public:
    /// A message on its way to the server.
    struct Outgoing {
        /// Drawn here, so that the server knows one that comes again.
        std::string Id;
        std::string ReceiverUserId;
        AttrList Tags;
        AttrDic Payload;
        /// In the command queue of this run.
        bool IsQueued = false;
    };

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    /// The server has deleted what was claimed on the other device, and nobody else sends what has not left it yet.
    void InheritFrom(const AttrDic& beaten, PlayerModel& player) override;

    bool IsClaimed(const std::string& messageId) const;

    /// Claimed, deleted or applied. Only grows: the server may still bring them.
    std::vector<std::string> ClaimedInboxMessages;
    /// What those brought that come once, by their ids.
    std::vector<std::pair<std::string, ResourcePool>> Gifts;
    std::set<std::string> SeenInboxCommunicationMessages;
    std::vector<Outgoing> Outbox;
};

} // namespace Lexmoor
