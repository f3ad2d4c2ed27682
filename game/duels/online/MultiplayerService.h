#pragma once

// The game's door to the server's duels. It listens for as long as the game is loaded, and calls without waiting:
//
//     _service->NotificationReceived.Add(Bind<&Search::OnNotification>(this));
//     _service->JoinCompetitive(table, Bind(this, [this](const PlatformError* error) { ... }));
//
// Callbacks get none for an error on success, and nothing from a call that was cancelled.

#include "game/Forward.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Connectivity {
class IConnectivityWatcher;
}

namespace lexmoor::rpc {
class MultiPlayer_Friendly_PendingFriendlyMatchesResponse;
class MultiPlayer_Friendly_RequestMatchResponse;
class MultiPlayer_Notification;
} // namespace lexmoor::rpc

namespace Lexmoor {

class IPlayerData;
struct MultiPlayerServiceClient;

using GRPC::PlatformError;

class MultiplayerService : public Object, public Dependency::IInjectable, public Dependency::IDisposable {
public:
    using Notification = lexmoor::rpc::MultiPlayer_Notification;
    using RequestMatchResponse = lexmoor::rpc::MultiPlayer_Friendly_RequestMatchResponse;
    using PendingFriendlyMatchesResponse = lexmoor::rpc::MultiPlayer_Friendly_PendingFriendlyMatchesResponse;
    using Done = Callback<const PlatformError*>;
    template <class Response>
    using Answered = Callback<const Response&, const PlatformError*>;

    static constexpr int DefaultServerNotificationsReconnectDelay = 5;
    /// Real seconds.
    int ServerNotificationsReconnectDelay = DefaultServerNotificationsReconnectDelay;

    /// The stream of notifications was opened, again perhaps.
    Event<> ServiceStarted;
    Event<const Notification&> NotificationReceived;
    /// The stream has failed, and with it whatever the player searched, asked or played. It comes back by itself.
    Event<const PlatformError&> NotificationError;

    // `table` and `language` are the configured name of the language's levels.
    void JoinCompetitive(const std::string& table, Done done, CancellationToken token);
    void LeaveCompetitive(const std::string& table, Done done = {});
    void RequestFriendlyMatch(std::uint64_t opponentId, const std::string& language,
                              Answered<RequestMatchResponse> done);
    void AcceptFriendlyMatch(const std::string& requestId, Done done = {});
    void DeclineFriendlyMatch(const std::string& requestId, Done done = {});
    void CancelFriendlyMatch(const std::string& requestId, Done done = {});
    void BusyFriendlyMatch(const std::string& requestId, Done done = {});
    void PendingFriendlyMatches(Answered<PendingFriendlyMatchesResponse> done);
    void ResolveWord(const std::string& matchId, const std::string& word, int extraPoints, Done done = {});
    /// Asked until the server has heard it, or the stream ends, which leaves the match as well.
    void LeaveMatch(const std::string& matchId);
    /// Said by whoever plays the match that starts. One that nobody takes, as the player has gone on, is left at once.
    void TakeMatch(const std::string& matchId) { _takenMatch = matchId; }

    /// In place of the stream before.
    void RegisterForNotifications();
    void UnregisterForNotifications();

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override { UnregisterForNotifications(); }

private:
    void Init();
    void GameWasLoaded();
    Task<> Listen(CancellationToken token);
    void Deliver(const Notification& notification);
    /// With the player's id.
    template <class Request>
    Request NewRequest() const;

    MultiPlayerServiceClient* _client = nullptr;
    IPlayerData* _playerData = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Connectivity::IConnectivityWatcher* _connectivityWatcher = nullptr;

    /// Of the stream, and of its return after a failure.
    CancellationSource _notifications;
    /// Brings it back earlier.
    Subscription _reconnection;
    std::string _takenMatch;
};

} // namespace Lexmoor
