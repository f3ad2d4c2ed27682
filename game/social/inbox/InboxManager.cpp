/*
 * Keeps the player's inbox in step with the server: it receives messages, sends them, and settles
 * what the player claims. An answer from the server replaces the three message lists, while the
 * history in the player document decides which messages were already taken. Claimed ids gather in
 * `_claimed` until the game is saved, and only then are the messages deleted on the server.
 * Outgoing messages wait in the history's outbox until the server accepts or refuses them, so they
 * outlast a restart of the game.
 */
#include "game/social/inbox/InboxManager.h"

#include "game/contracts/Session.h"
#include "game/contracts/social/SocialData.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/Documents.h"
#include "game/services/Clients.h"
#include "game/social/inbox/InboxCommands.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "Lexmoor/Rpc/inbox_service.pb.h"

namespace Lexmoor {
namespace {

using MessageType = BaseInboxMessage::MessageType;

constexpr float kRewardPollSeconds = 10;

// A message without a type counts as an invite. Other names are matched in upper case, so "reward"
// gives `REWARD`, and an unknown name gives `INVALID`, which `ParseMessage` logs and leaves out.
MessageType TypeOf(std::string name) {
    if (name.empty())
        return MessageType::INVITE;
    std::ranges::transform(name, name.begin(), [](char letter) { return static_cast<char>(std::toupper(letter)); });
    return ParseEnum<MessageType>(name).value_or(MessageType::INVALID);
}

/// The server won't take it from this player, now or later.
bool IsRefusal(const ErrorHandling::Error& error) { return error.Code >= 400 && error.Code < 500; }

auto FindMessage(const InboxManager::MessageList& messages, const std::string& id) {
    return std::ranges::find(messages, id, [](const auto& message) -> const auto& { return message->MessageId; });
}

} // namespace

void InboxManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_requestContext);
    injector.Required(_appEvents);
    injector.Required(_scheduler);
    injector.Required(_commandQueue);
    injector.Required(_config);
    injector.Required(_playerData);
    injector.Required(_player);
    injector.Required(_history);
    injector.Initializer<&InboxManager::OnDependencyReady>(this);
}

void InboxManager::OnDependencyReady() {
    _appEvents->GameWasLoaded().Add(0, Bind<&InboxManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&InboxManager::OnGameWillRestart>(this));
}

void InboxManager::OnGameWasLoaded() {
    // Ids may have been left in `_claimed` by messages parsed earlier or by a save that failed;
    // this tries them again.
    RemoveClaimed();
    for (InboxHistoryData::Outgoing& message : _history->Outbox)
        if (!message.IsQueued)
            Queue(message);
}

void InboxManager::OnGameWillRestart() {
    DisableAutoUpdate();
    // A fresh source takes the place of the cancelled one, so requests made after the restart get
    // a token that still works.
    std::exchange(_requests, {}).Cancel();
    _messages.clear(); // the next player's are others
    _invites.clear();
    _friendship.clear();
    _claimed.clear();
}

// --- Receiving -------------------------------------------------------------------------------------------------------

void InboxManager::Parse(const Attr& gameData) {
    // Data without this key leaves the lists as they are, whereas an empty list under it clears
    // them.
    if (gameData.IsDic() && gameData.AsDic().ContainsKey("messages"))
        ParseMessages(gameData.AsDic()["messages"].AsList());
}

void InboxManager::ForceUpdate() {
    // Flushed before asking, so that waiting additions and deletions are sent off ahead of the
    // request.
    _commandQueue->Flush();
    RequestAllMessages().Forget();
}

Task<> InboxManager::RequestAllMessages() {
    lexmoor::rpc::Inbox::Messages::Request request;
    *request.mutable_context() = _requestContext->Create();
    request.set_user_id(_playerData->IdAsULong());
    // Taken before the wait, because a restart swaps `_requests`; the token still belongs to the
    // source that was current when the request began.
    const CancellationToken token = _requests.Token();
    lexmoor::rpc::Inbox::Messages::Response response;
    try {
        response = co_await _client->GetMessagesAsync(request, {.Cancellation = token});
    } catch (const GRPC::RpcException&) {
        co_return; // the next request tries again
    }
    // An answer that comes after a restart is dropped, or it would fill the lists with the
    // previous player's messages.
    if (!token.IsCancelled())
        ParseMessages(Documents::FromJson(response.data().payload()).AsList());
}

// Rebuilds all three lists from the answer. Claimed messages are purged before `InboxUpdated`, so
// that listeners don't see them, and the deletions come last, when parsing and purging have
// gathered their ids.
void InboxManager::ParseMessages(const AttrList& data) {
    _messages.clear();
    _invites.clear();
    _friendship.clear();
    for (const Attr& message : data)
        ParseMessage(message.AsDic());
    PurgeClaimed(_messages);
    PurgeClaimed(_invites);
    PurgeClaimed(_friendship);
    if (data.Count() > 0 && _disableAutoUpdateOnNewMessage)
        DisableAutoUpdate();
    InboxUpdated();
    RemoveClaimed();
}

void InboxManager::ParseMessage(const AttrDic& data) {
    const std::string id = data.GetValue("message_id").ToString();
    const AttrDic payload = data["payload"].AsDic();
    const std::string typeName = payload.GetValue("message_type").ToString();
    if (FindMessage(_messages, id) != _messages.end())
        return Log::e("Error: Duplicated message id: " + id);
    const auto add = [&]<class Message>(MessageList& list, std::type_identity<Message>) {
        // The check above covers only `_messages`; this one keeps an id from entering the invites
        // or friendship messages twice, without logging it.
        if (FindMessage(list, id) == list.end())
            list.push_back(std::make_shared<Message>(data, payload));
    };
    try {
        switch (TypeOf(typeName)) {
        case MessageType::SURVEY:
            return add(_messages, std::type_identity<SurveyInboxMessage>());
        case MessageType::TEST:
            return add(_messages, std::type_identity<TestInboxMessage>());
        case MessageType::REWARD:
            return add(_messages, std::type_identity<RewardInboxMessage>());
        case MessageType::COMMUNICATION:
            return add(_messages, std::type_identity<CommunicationInboxMessage>());
        case MessageType::INVITE:
            return add(_invites, std::type_identity<InviteInboxMessage>());
        case MessageType::FRIENDSHIP:
            return add(_friendship, std::type_identity<FriendshipInboxMessage>());
        case MessageType::HIDDEN:
            // Hidden messages take effect at once and enter none of the lists.
            return ExecuteHiddenMessage(HiddenInboxMessage(data, payload));
        case MessageType::INVALID:
            return Log::e(Format("The message with ID[{0}] has an invalid type ({1})", id, typeName));
        }
    } catch (const ResourceException&) { // it would give a negative amount
        // Only this message is lost: the loop in `ParseMessages` goes on with the next one.
        Log::x(std::current_exception());
    }
}

void InboxManager::ExecuteHiddenMessage(const HiddenInboxMessage& message) {
    // Noted even when the message was claimed before: the server still has it, so it has to be
    // deleted again.
    _claimed.insert(message.MessageId);
    if (_history->IsClaimed(message.MessageId))
        return;
    _history->ClaimedInboxMessages.push_back(message.MessageId); // whatever comes of it
    // Only what gives something is recorded as a gift, for `InheritFrom` to pay out should this
    // document be beaten.
    if (const ResourcePool given = message.Given(); !given.IsEmpty())
        _history->Gifts.emplace_back(message.MessageId, given);
    message.Execute(*_player);
}

void InboxManager::PurgeClaimed(MessageList& messages) {
    std::erase_if(messages, [this](const auto& message) {
        const bool isClaimed = _history->IsClaimed(message->MessageId);
        // The server still sends this message, so its deletion is asked for once more.
        if (isClaimed)
            _claimed.insert(message->MessageId);
        return isClaimed;
    });
}

void InboxManager::RemoveClaimed() {
    // The save has to come first. Were the message deleted before the claim is on disk, a crash in
    // between could lose the reward for good. When saving fails, the ids stay in `_claimed` for
    // the next call.
    if (_claimed.empty() || !Service<IGameSaver>().SaveLocalGame())
        return;
    // The set is emptied as it is taken, so that each id is queued for deletion once.
    for (const std::string& messageId : std::exchange(_claimed, {}))
        _commandQueue->Add(std::make_shared<InboxDeleteMessageCommand>(messageId));
}

// --- Asking regularly ------------------------------------------------------------------------------------------------

void InboxManager::EnableAutoUpdate(float intervalSeconds, bool disableOnNewMessage) {
    // Any earlier registration is removed first, so the scheduler never holds this object twice;
    // an interval of zero or less therefore just turns the polling off.
    DisableAutoUpdate();
    if (intervalSeconds <= 0)
        return;
    _scheduler->Add(this, intervalSeconds);
    _autoUpdateInterval = intervalSeconds;
    _disableAutoUpdateOnNewMessage = disableOnNewMessage;
}

void InboxManager::DisableAutoUpdate() {
    if (!AutoUpdateEnabled())
        return;
    _scheduler->Remove(this);
    _autoUpdateInterval = -1;
    _disableAutoUpdateOnNewMessage = false;
}

// --- Sending ---------------------------------------------------------------------------------------------------------

void InboxManager::SendMessage(const BaseInboxMessage& message, const std::string& receiverUserId,
                               const std::vector<std::string>& tags) {
    // The message enters the outbox before it is queued, so the document keeps it until `OnSent`
    // removes it. An id brought by the message is kept; otherwise a new one is drawn, and it stays
    // the same however often the message is sent.
    Queue(_history->Outbox.emplace_back(
        InboxHistoryData::Outgoing{.Id = message.MessageId.empty() ? RandomUtils::GetUuid() : message.MessageId,
                                   .ReceiverUserId = receiverUserId,
                                   .Tags = AttrList::Of(tags),
                                   .Payload = message.CreatePayload()}));
}

// The reward takes the way over the server: it is sent, the queue is flushed, and the inbox is
// polled until an answer brings at least one message.
void InboxManager::SendToSelf(const RewardInboxMessage& message, const std::vector<std::string>& tags) {
    SendMessage(message, _playerData->Id(), tags);
    ForceUpdate();
    EnableAutoUpdate(kRewardPollSeconds, true);
}

// Looks at messages still in the outbox as well, so a reward on its way to the server already
// counts. An amount of zero does not.
bool InboxManager::Holds(std::string_view resource) const {
    const auto brings = [=](const AttrDic& payload) {
        return payload["rewards"].AsDic().GetValue(resource).ToLong() > 0;
    };
    return std::ranges::any_of(_messages, [&](const auto& letter) { return brings(letter->CreatePayload()); }) ||
           std::ranges::any_of(_history->Outbox, brings, &InboxHistoryData::Outgoing::Payload);
}

bool InboxManager::CanDeliver() const {
    const auto* users = FindService<Login::IUserService>();
    // The user service may be absent, so it is checked before its session id is read.
    return !IsSessionOffline() && users && users->SessionId() != 0;
}

void InboxManager::SendToSelf(const Message& message, int pollSeconds) {
    SendMessage(RewardInboxMessage(message.TitleKey, message.BodyKey, message.AcceptButtonKey, message.Source,
                                   message.Reward, message.TrackingSubcategory),
                _playerData->Id(), message.Tags);
    ForceUpdate();
    EnableAutoUpdate(static_cast<float>(pollSeconds), true);
}

// Player "42" and letter "welcome" give "42-welcome". `NoteGiven` and `HasClaimedOwn` both build
// their ids here and so agree on them; another form would no longer match the claims already in
// the document.
std::string InboxManager::SentId(const std::string& letterId) const { return _playerData->Id() + "-" + letterId; }

void InboxManager::Queue(InboxHistoryData::Outgoing& message) {
    message.IsQueued = true;
    // The callback keeps a copy of the id rather than the reference, because the outbox is a
    // vector whose elements move when it grows or shrinks.
    _commandQueue->Add(std::make_shared<InboxAddMessageCommand>(message),
                       [this, id = message.Id](const auto&, const ErrorPtr& error) { OnSent(id, error); });
}

void InboxManager::OnSent(const std::string& id, const ErrorPtr& error) {
    const auto message = std::ranges::find(_history->Outbox, id, &InboxHistoryData::Outgoing::Id);
    // The outbox may have changed since the message was queued, so the entry can be gone.
    if (message == _history->Outbox.end())
        return;
    const bool isDelivered = ErrorHandling::Error::IsNullOrEmpty(error);
    // Read before the erase below, which invalidates the iterator.
    const bool isOwn = message->ReceiverUserId == _playerData->Id();
    // A refusal such as 404 removes the message for good, whereas 503 leaves it in the outbox. It
    // is still marked as queued then, so it is queued again only after the document has been
    // parsed anew.
    if (isDelivered || IsRefusal(*error))
        _history->Outbox.erase(message);
    // A message to oneself is now on the server, so it is fetched right away instead of at the
    // next poll.
    if (isDelivered && isOwn)
        RequestAllMessages().Forget();
}

// --- What the player does with them ----------------------------------------------------------------------------------

std::optional<ResourcePool> InboxManager::ClaimReward(const std::string& messageId) {
    const auto found = FindMessage(_messages, messageId);
    const auto reward =
        found == _messages.end() ? nullptr : std::dynamic_pointer_cast<const RewardInboxMessage>(*found);
    // Nothing is given for an unknown id or for a message that is not a reward. As a claimed
    // message leaves the list, a second claim of the same id ends here too.
    if (!reward)
        return std::nullopt;
    const ResourcePool given =
        LXResourcesUtils::GiveReward(*_player, reward->Rewards, reward->Source, reward->SubcategoryTrack);
    // The gift holds the message's own reward, not the result of `GiveReward`. A compensation is
    // not recorded, so it is never paid to the document of another device.
    if (!IsCompensation(reward->Source))
        _history->Gifts.emplace_back(messageId, reward->Rewards); // the other device may need the pieces
    // This also saves the game, so it comes after the reward and the gift: all of them then reach
    // the disk together with the claim.
    DeleteMessages({messageId});
    return given;
}

void InboxManager::DeleteMessages(const std::vector<std::string>& messageIds) {
    for (const std::string& id : messageIds) {
        for (MessageList* messages : {&_messages, &_invites, &_friendship})
            std::erase_if(*messages, [&](const auto& message) { return message->MessageId == id; });
        // The id is noted whether or not a list held it. `NoteGiven` relies on this to claim a
        // letter that has not arrived.
        _history->ClaimedInboxMessages.push_back(id);
        _claimed.insert(id);
    }
    MessagesTaken();
    RemoveClaimed();
}

// For a reward that was given without claiming its letter. Should a letter with this id arrive
// later, `PurgeClaimed` takes it out of the list, and `HasClaimedOwn` answers true from now on.
void InboxManager::NoteGiven(const std::string& letterId, const ResourcePool& reward) {
    _history->Gifts.emplace_back(SentId(letterId), reward);
    DeleteMessages({SentId(letterId)});
}

bool InboxManager::HasClaimedOwn(const std::string& letterId) const { return _history->IsClaimed(SentId(letterId)); }

void InboxManager::MarkSeen(const std::string& messageId) {
    _history->SeenInboxCommunicationMessages.insert(messageId);
}

bool InboxManager::IsInboxActiveAndHasMessages() const {
    // Only `_messages` counts here; invites and friendship messages alone don't make the inbox
    // active.
    return _config->GetGlobal<bool>("inbox_enabled") &&
           _playerData->Level() >= _config->GetGlobal<int>("inbox_min_level") && !_messages.empty();
}

// A communication counts until it is seen, anything else for as long as it is in the list. One
// reward and two communications, one of them seen, give 2.
int InboxManager::GetMessageAlertCount() const {
    return static_cast<int>(std::ranges::count_if(_messages, [this](const auto& message) {
        return message->Type() != MessageType::COMMUNICATION ||
               !_history->SeenInboxCommunicationMessages.contains(message->MessageId);
    }));
}

bool InboxManager::HasRewardedMessages() const {
    return std::ranges::any_of(_messages, [](const auto& message) { return message->Type() == MessageType::REWARD; });
}

} // namespace Lexmoor
