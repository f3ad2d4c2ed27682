#pragma once

// The player's inbox. Messages come with the login and when the server is asked. What the player has claimed is
// remembered here before the server hears of it, and what is sent until the server has it.
//
//     _inbox->SendMessage(InviteInboxMessage(ownId), friendId, {"INVITE"});
//     _inbox->ClaimReward(message.MessageId);

#include "game/contracts/social/IInbox.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/player/Compensation.h"
#include "game/social/inbox/InboxHistoryData.h"

#include "framework/backend/sync/Command.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::GRPC {
class IGRPCRequestContext;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Lexmoor {

struct InboxServiceClient;

class InboxManager : public Object,
                     public IInbox,
                     public ICompensationInbox,
                     public CustomDataParser,
                     public Scheduler::IUpdateable,
                     public Dependency::IInjectable {
public:
    /// In the order of their arrival.
    using MessageList = std::vector<std::shared_ptr<const BaseInboxMessage>>;

    void InjectMembers(Dependency::Injector& injector) override;

    /// What the inbox shows.
    const MessageList& Messages() const { return _messages; }
    /// Reports for the invitations, which consume them.
    const MessageList& Invites() const { return _invites; }
    const MessageList& Friendship() const { return _friendship; }
    /// A list of messages has come.
    Event<> InboxUpdated;
    /// The player has taken or deleted some. What follows from it is saved along with it.
    Event<> MessagesTaken;

    void ForceUpdate();
    /// Asks the server again and again; `disableOnNewMessage`: until it has something. Not without an interval.
    void EnableAutoUpdate(float intervalSeconds, bool disableOnNewMessage);
    void DisableAutoUpdate();
    bool AutoUpdateEnabled() const { return _autoUpdateInterval > 0; }
    /// Replaces all messages.
    void ParseMessages(const AttrList& data);

    void SendMessage(const BaseInboxMessage& message, const std::string& receiverUserId,
                     const std::vector<std::string>& tags);
    void SendToSelf(const RewardInboxMessage& message, const std::vector<std::string>& tags) override;
    bool Holds(std::string_view resource) const override;
    /// Pays it to the player, once, and saves that. Returns what they got; none when it is no longer there.
    std::optional<ResourcePool> ClaimReward(const std::string& messageId);
    void DeleteMessages(const std::vector<std::string>& messageIds);
    /// What a letter to the player would have brought was given without it: it counts as claimed, on every device.
    void NoteGiven(const std::string& letterId, const ResourcePool& reward);
    /// One that the player has sent to themselves, from any device.
    bool HasClaimedOwn(const std::string& letterId) const;
    void MarkSeen(const std::string& messageId);

    bool IsInboxActiveAndHasMessages() const;
    /// How many call for attention.
    int GetMessageAlertCount() const;
    bool HasRewardedMessages() const;

    // With the login's game data.
    void Parse(const Attr& gameData) override;
    void Update() override { RequestAllMessages().Forget(); }

    bool CanDeliver() const override;
    void SendToSelf(const Message& message, int pollSeconds) override;

private:
    void OnDependencyReady();
    void OnGameWasLoaded();
    void OnGameWillRestart();

    Task<> RequestAllMessages();
    void ParseMessage(const AttrDic& data);
    void ExecuteHiddenMessage(const HiddenInboxMessage& message);
    void PurgeClaimed(MessageList& messages);
    /// From the server, once the device knows for good that they are claimed. Else the next poll tries again.
    void RemoveClaimed();

    /// The server's id of a letter that the player has sent.
    std::string SentId(const std::string& letterId) const;
    void Queue(InboxHistoryData::Outgoing& message);
    void OnSent(const std::string& id, const ErrorPtr& error);

    InboxServiceClient* _client = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;
    ConfigModel* _config = nullptr;
    IPlayerData* _playerData = nullptr;
    PlayerModel* _player = nullptr;
    InboxHistoryData* _history = nullptr;

    MessageList _messages;
    MessageList _invites;
    MessageList _friendship;
    std::set<std::string> _claimed;
    float _autoUpdateInterval = -1;
    bool _disableAutoUpdateOnNewMessage = false;
    CancellationSource _requests;
};

} // namespace Lexmoor
