/*
 * Reads and writes the inbox part of the player document, and merges in that of a document that
 * was beaten by this one. `Parse` and `Serialize` mirror each other over two keys, one for the
 * history and one for the outbox, so a change to one needs the same change in the other.
 * `InheritFrom` parses the beaten document into a temporary object and takes over only gifts and
 * outgoing messages.
 */
#include "game/social/inbox/InboxHistoryData.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/Categories.h"

namespace Lexmoor {

bool IsCompensation(std::string_view source) { return source == Tracking::CategoryFeatureRemoval; }

void InboxHistoryData::Parse(const AttrDic& document) {
    const AttrDic history = document["inbox_history_data"].AsDic();
    ClaimedInboxMessages = history["claimed_messages"].AsList().ToList<std::string>();
    const auto seen = history["seen_communication_messages"].AsList().ToList<std::string>();
    SeenInboxCommunicationMessages = {seen.begin(), seen.end()};

    // Entries are appended below, so whatever an earlier document left must go first.
    Gifts.clear();
    for (const auto& [id, reward] : history["gifts"].AsDic())
        Gifts.emplace_back(id, ResourcePoolParser::TryParse(reward));

    Outbox.clear();
    for (const Attr& entry : document["inbox_outbox"].AsList()) {
        const AttrDic message = entry.AsDic();
        // `IsQueued` is neither written nor read: it starts as false here, and so the message is
        // queued again once the game is loaded.
        Outbox.push_back({.Id = message.GetValue("message_id").ToString(),
                          .ReceiverUserId = message.GetValue("receiver_user_id").ToString(),
                          .Tags = message["tags"].AsList(),
                          .Payload = message["payload"].AsDic()});
    }
}

void InboxHistoryData::Serialize(AttrDic& document) const {
    AttrDic history;
    history.Set("claimed_messages", AttrList::Of(ClaimedInboxMessages));
    history.Set("seen_communication_messages",
                AttrList::Of({SeenInboxCommunicationMessages.begin(), SeenInboxCommunicationMessages.end()}));
    AttrDic gifts;
    for (const auto& [id, reward] : Gifts)
        gifts.Set(id, ResourcePoolParser::Serialize(reward));
    history.Set("gifts", gifts);
    document.Set("inbox_history_data", history);

    AttrList outbox;
    for (const Outgoing& message : Outbox) {
        AttrDic entry;
        entry.SetValue("message_id", message.Id);
        entry.SetValue("receiver_user_id", message.ReceiverUserId);
        entry.Set("tags", message.Tags);
        entry.Set("payload", message.Payload);
        outbox.Add(entry);
    }
    document.Set("inbox_outbox", outbox);
}

void InboxHistoryData::InheritFrom(const AttrDic& beaten, PlayerModel& player) {
    InboxHistoryData other;
    other.Parse(beaten);
    for (const auto& [id, reward] : other.Gifts) {
        // With gifts A and B in the beaten document and A already claimed here, only B is given.
        // Noting B as claimed and as a gift keeps a later merge from paying it twice.
        if (IsClaimed(id))
            continue;
        ClaimedInboxMessages.push_back(id);
        Gifts.emplace_back(id, reward);
        LXResourcesUtils::GiveReward(player, reward, "inbox", "other_device");
    }
    // An id that is already in the outbox is skipped, so no message is listed twice. Those taken
    // over come unqueued from `Parse` and wait for the game to be loaded.
    for (const Outgoing& message : other.Outbox)
        if (!IsCompensation(message.Payload.GetValue("source").ToString()) &&
            std::ranges::count(Outbox, message.Id, &Outgoing::Id) == 0)
            Outbox.push_back(message);
}

bool InboxHistoryData::IsClaimed(const std::string& messageId) const {
    return std::ranges::find(ClaimedInboxMessages, messageId) != ClaimedInboxMessages.end();
}

} // namespace Lexmoor
