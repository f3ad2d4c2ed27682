#pragma once

// What lies in an inbox. The server stores each message as a document: "message_id", "creation_ts" and a "payload" with
// the keys of its kind.

#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Enum.h"

namespace Lexmoor {

class PlayerModel;

class BaseInboxMessage {
public:
    enum class MessageType { INVALID, SURVEY, INVITE, FRIENDSHIP, TEST, REWARD, COMMUNICATION, HIDDEN };

    /// One that the game makes has no time, and gets its id when it is sent. One that has an id of its own by then
    /// arrives once, however often it is sent.
    BaseInboxMessage() = default;
    explicit BaseInboxMessage(const AttrDic& data);
    virtual ~BaseInboxMessage() = default;

    virtual MessageType Type() const = 0;
    AttrDic CreatePayload() const;
    AttrDic Serialize() const;

    std::string MessageId;
    /// In milliseconds; it only orders messages.
    std::int64_t CreationTs = 0;

protected:
    virtual void FillPayload(AttrDic& data) const = 0;
};
ENUM_NAMES(BaseInboxMessage::MessageType, INVALID, SURVEY, INVITE, FRIENDSHIP, TEST, REWARD, COMMUNICATION, HIDDEN)

/// Something to claim. The texts are keys.
class RewardInboxMessage : public BaseInboxMessage {
public:
    RewardInboxMessage(std::string titleTid, std::string bodyTid, std::string acceptButtonTid, std::string source,
                       ResourcePool rewards, std::string subcategoryTrack = {});
    RewardInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::REWARD; }

    std::string TitleTid;
    std::string BodyTid;
    std::string AcceptButtonTid;
    /// The category under which analytics see the gain.
    std::string Source;
    ResourcePool Rewards;
    std::string SubcategoryTrack;

protected:
    void FillPayload(AttrDic& data) const override;
};

/// Opens a page, in whose address {0} stands for the player's id.
class SurveyInboxMessage : public BaseInboxMessage {
public:
    SurveyInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::SURVEY; }

    std::string TitleTid;
    std::string BodyTid;
    std::string AcceptButtonTid;
    std::string Url;

protected:
    void FillPayload(AttrDic& data) const override;
};

class CommunicationInboxMessage : public BaseInboxMessage {
public:
    CommunicationInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::COMMUNICATION; }

    std::string TitleTid;
    std::string BodyTid;
    std::string ButtonTid;
    bool ShowButton = false;

protected:
    void FillPayload(AttrDic& data) const override;
};

/// Its texts are shown as they are.
class TestInboxMessage : public BaseInboxMessage {
public:
    TestInboxMessage(std::string title, std::string subject) : Title(std::move(title)), Subject(std::move(subject)) {}
    TestInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::TEST; }

    std::string Title;
    std::string Subject;

protected:
    void FillPayload(AttrDic& data) const override;
};

/// Somebody whom the player invited has begun to play.
class InviteInboxMessage : public BaseInboxMessage {
public:
    explicit InviteInboxMessage(std::string userId) : InvitedUserId(std::move(userId)) {}
    InviteInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::INVITE; }

    std::string InvitedUserId;

protected:
    void FillPayload(AttrDic& data) const override;
};

/// Somebody has accepted the player's invitation.
class FriendshipInboxMessage : public BaseInboxMessage {
public:
    explicit FriendshipInboxMessage(std::string userId) : FriendUserId(std::move(userId)) {}
    FriendshipInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::FRIENDSHIP; }

    std::string FriendUserId;

protected:
    void FillPayload(AttrDic& data) const override;
};

/// Takes resources away without a word, for customer support.
class HiddenInboxMessage : public BaseInboxMessage {
public:
    HiddenInboxMessage(const AttrDic& data, const AttrDic& payload);

    MessageType Type() const override { return MessageType::HIDDEN; }
    /// Of each resource as much as the player has, at most.
    void Execute(PlayerModel& player) const;
    /// What it adds to the player's.
    ResourcePool Given() const { return ResourcePool::Max(ResourcePool() - Resources, std::int64_t{0}); }

    /// What it takes; a negative amount gives.
    ResourcePool Resources;
    std::string Source;

protected:
    void FillPayload(AttrDic& data) const override;
};

} // namespace Lexmoor
