/*
 * Moves inbox messages between objects and the documents that the server stores. Constructors that
 * take `data` and `payload` read one; `Serialize` writes the id and the time, and `CreatePayload`
 * puts the type's name before the keys that each kind adds in its `FillPayload`. Both directions
 * name the keys on their own, so a key changed in one has to change in the other. No constructor
 * looks at `message_type`: whoever reads a document has to pick the class first. Only the hidden
 * kind also acts, by changing the player's resources.
 */
#include "game/contracts/social/InboxMessages.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

namespace Lexmoor {
namespace {

std::string TextOf(const AttrDic& payload, std::string_view key) { return payload.GetValue(key).ToString(); }

// An empty source reads as customer support. This holds for reading only: a reward made with an
// empty source keeps it until it has been written and read back.
std::string SourceOf(const AttrDic& payload) {
    const std::string source = TextOf(payload, "source");
    return source.empty() ? "customer_support" : source;
}

} // namespace

BaseInboxMessage::BaseInboxMessage(const AttrDic& data)
    : MessageId(TextOf(data, "message_id")), CreationTs(data.GetValue("creation_ts").ToLong()) {}

// `Type` and `FillPayload` are pure virtual here, so this must not be called while the base is
// still being constructed. The enumerator's name goes into the document: renaming one changes what
// is stored.
AttrDic BaseInboxMessage::CreatePayload() const {
    AttrDic payload;
    payload.SetValue("message_type", EnumName(Type()));
    FillPayload(payload);
    return payload;
}

AttrDic BaseInboxMessage::Serialize() const {
    AttrDic data;
    data.SetValue("creation_ts", CreationTs);
    data.SetValue("message_id", MessageId);
    data.Set("payload", CreatePayload());
    return data;
}

RewardInboxMessage::RewardInboxMessage(std::string titleTid, std::string bodyTid, std::string acceptButtonTid,
                                       std::string source, ResourcePool rewards, std::string subcategoryTrack)
    : TitleTid(std::move(titleTid)), BodyTid(std::move(bodyTid)), AcceptButtonTid(std::move(acceptButtonTid)),
      Source(std::move(source)), Rewards(std::move(rewards)), SubcategoryTrack(std::move(subcategoryTrack)) {}

RewardInboxMessage::RewardInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), TitleTid(TextOf(payload, "title_key")), BodyTid(TextOf(payload, "subject_key")),
      AcceptButtonTid(TextOf(payload, "accept_button_key")), Source(SourceOf(payload)),
      Rewards(ResourcePoolParser::Parse(payload["rewards"])), SubcategoryTrack(TextOf(payload, "subcategory_track")) {}

void RewardInboxMessage::FillPayload(AttrDic& data) const {
    data.SetValue("title_key", TitleTid);
    data.SetValue("subject_key", BodyTid);
    data.SetValue("accept_button_key", AcceptButtonTid);
    data.SetValue("source", Source);
    // Without a subcategory the key stays out, rather than standing there with an empty text.
    if (!SubcategoryTrack.empty())
        data.SetValue("subcategory_track", SubcategoryTrack);
    data.Set("rewards", ResourcePoolParser::Serialize(Rewards));
}

SurveyInboxMessage::SurveyInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), TitleTid(TextOf(payload, "title_key")), BodyTid(TextOf(payload, "subject_key")),
      AcceptButtonTid(TextOf(payload, "accept_button_key")), Url(TextOf(payload, "url")) {}

void SurveyInboxMessage::FillPayload(AttrDic& data) const {
    data.SetValue("title_key", TitleTid);
    data.SetValue("subject_key", BodyTid);
    data.SetValue("accept_button_key", AcceptButtonTid);
    data.SetValue("url", Url);
}

CommunicationInboxMessage::CommunicationInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), TitleTid(TextOf(payload, "title_key")), BodyTid(TextOf(payload, "subject_key")),
      ButtonTid(TextOf(payload, "button_key")), ShowButton(payload.GetValue("show_button").ToBool()) {}

void CommunicationInboxMessage::FillPayload(AttrDic& data) const {
    data.SetValue("title_key", TitleTid);
    data.SetValue("subject_key", BodyTid);
    data.SetValue("button_key", ButtonTid);
    data.SetValue("show_button", ShowButton);
}

TestInboxMessage::TestInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), Title(TextOf(payload, "title")), Subject(TextOf(payload, "subject")) {}

// These are plain texts, hence keys without the `_key` ending of the other kinds.
void TestInboxMessage::FillPayload(AttrDic& data) const {
    data.SetValue("title", Title);
    data.SetValue("subject", Subject);
}

InviteInboxMessage::InviteInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), InvitedUserId(TextOf(payload, "invited_user_id")) {}

void InviteInboxMessage::FillPayload(AttrDic& data) const { data.SetValue("invited_user_id", InvitedUserId); }

FriendshipInboxMessage::FriendshipInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), FriendUserId(TextOf(payload, "friend_user_id")) {}

void FriendshipInboxMessage::FillPayload(AttrDic& data) const { data.SetValue("friend_user_id", FriendUserId); }

HiddenInboxMessage::HiddenInboxMessage(const AttrDic& data, const AttrDic& payload)
    : BaseInboxMessage(data), Source(SourceOf(payload)) {
    for (const auto& [name, amount] : payload["resources"].AsDic())
        Resources.Add(name, amount.AsValue().ToLong());
}

// The sign turns around on the way to the player: 50 in the message takes 50, -20 gives 20. The
// message doesn't record that it ran, so a second call changes the player again.
void HiddenInboxMessage::Execute(PlayerModel& player) const {
    for (const auto& [name, amount] : Resources) {
        const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
        // Taking too many looks is an error; of the rest all goes that there is.
        const std::int64_t taken =
            type == ResourceType::VANITY_ITEM ? std::min(amount, player.Resources()[name]) : amount;
        // With one vanity item owned and three to take, `taken` is 1; with none owned it is 0, and
        // no change is made or tracked. A negative amount passes the minimum as it is: -2 against
        // 1 stays -2.
        if (taken != 0)
            LXResourcesUtils::ModifyResourceTracked(player, type, name, -taken, nullptr, Source, {}, {}, true);
    }
}

void HiddenInboxMessage::FillPayload(AttrDic& data) const {
    data.SetValue("source", Source);
    data.Set("resources", ResourcePoolParser::Serialize(Resources));
}

} // namespace Lexmoor
