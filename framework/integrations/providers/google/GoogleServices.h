/*
 * Gives the game two forms of `IGoogle`: one works through an injected games client, the other
 * answers from its own fields with no service behind it. The first asks the client whether it is
 * connected on each call, but keeps the connecting flag, the user, the token and the change event
 * itself. Injection has to come first there, because the inline calls that use the client don't
 * check it for null. The second needs no injection: its loads bring nothing and its updates answer
 * false.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/providers/google/IGoogle.h"

#include "engine/base/Object.h"

namespace Brindle::ServerEvents {
// Declared by name only: the class below holds mere pointers to these types, so whoever includes
// this header needn't take in their definitions.
class IEventTracker;
}
namespace Brindle::Network {
class IHttpClient;
}

namespace Brindle::Google {

/// Over the phone's client.
class EngineGoogle : public Object, public IGoogle, public Dependency::IInjectable {
public:
    /// Where achievements are reset, for testers. Without a host nothing is sent.
    std::string ManagementHost;

    void InjectMembers(Dependency::Injector& injector) override;

    bool IsAvailable() const override { return true; }
    // Asked of the client each time, so there is no second flag here that could fall out of step
    // with it.
    bool IsConnected() const override { return _client->IsAuthenticated(); }
    bool IsConnecting() const override { return _isConnecting; }
    Event<>& StateChangeEvent() override { return _stateChange; }

    // A reference to the field, not a snapshot. Copy the user before a `co_await` if the old value
    // is still needed after it.
    const std::optional<GoogleUser>& LocalUser() const override { return _localUser; }
    const std::string& AccessToken() const override { return _accessToken; }
    Task<bool> Login(bool silent, CancellationToken cancellationToken) override;
    void Logout() override;

    Task<std::optional<std::vector<GoogleUser>>> LoadFriends(CancellationToken cancellationToken) override;
    Task<std::optional<std::vector<GoogleAchievement>>> LoadAchievements(CancellationToken cancellationToken) override;
    Task<bool> UpdateAchievementSteps(const std::string& achievementId, int steps,
                                      CancellationToken cancellationToken) override;
    Task<bool> UpdateAchievementProgress(const std::string& achievementId, double progress,
                                         CancellationToken cancellationToken) override;
    // The id comes by value: a coroutine's frame keeps its own copy of such a parameter, so the
    // caller's string may end while the call is suspended.
    Task<bool> ResetAchievement(std::string achievementId, CancellationToken cancellationToken) override;
    void ShowAchievementsUI() override { _client->ShowAchievements(); }
    Task<GoogleLeaderboard> LoadLeaderboard(const std::string& leaderboardId,
                                            const GoogleLeaderboardLoadOptions& options,
                                            CancellationToken cancellationToken) override;
    Task<bool> UpdateLeaderboard(const std::string& leaderboardId, std::int64_t score,
                                 CancellationToken cancellationToken) override;
    void ShowLeaderboardsUI(const std::string& leaderboardId) override;
    void IncrementEvent(const std::string& eventId, int quantity) override;

private:
    Task<> TrackPlayerStats();
    // The id is taken by value here too, so it lasts as long as the load.
    Task<GoogleLeaderboard> LoadScores(std::string leaderboardId, IPlayGamesClient::LeaderboardPage page);

    void SetConnecting(bool isConnecting);

    // Raw pointers that this class doesn't free. They are null until injection, and what they
    // point to must outlive this object.
    IPlayGamesClient* _client = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Network::IHttpClient* _http = nullptr;
    bool _isConnecting = false;
    std::optional<GoogleUser> _localUser;
    std::string _accessToken;
    Event<> _stateChange;
};

/// For builds without the service: it pretends that somebody logs in.
class EmptyGoogle : public Object, public IGoogle {
public:
    // False even while `IsConnected` is true, which is how a caller tells a pretended login from
    // one with a service behind it.
    bool IsAvailable() const override { return false; }
    bool IsConnected() const override { return _isConnected; }
    bool IsConnecting() const override { return false; }
    Event<>& StateChangeEvent() override { return _stateChange; }

    const std::optional<GoogleUser>& LocalUser() const override { return _localUser; }
    const std::string& AccessToken() const override { return _accessToken; }
    Task<bool> Login(bool silent, CancellationToken cancellationToken) override;
    void Logout() override;

    // No list at all, which is not the same as an empty list: that would mean a player without
    // friends.
    Task<std::optional<std::vector<GoogleUser>>> LoadFriends(CancellationToken) override { co_return std::nullopt; }
    Task<std::optional<std::vector<GoogleAchievement>>> LoadAchievements(CancellationToken) override {
        co_return std::nullopt;
    }
    // False without an exception, so a caller that checks the result needs no branch of its own
    // for such builds.
    Task<bool> UpdateAchievementSteps(const std::string&, int, CancellationToken) override { co_return false; }
    Task<bool> UpdateAchievementProgress(const std::string&, double, CancellationToken) override { co_return false; }
    Task<bool> ResetAchievement(std::string, CancellationToken) override { co_return false; }
    void ShowAchievementsUI() override {}
    Task<GoogleLeaderboard> LoadLeaderboard(const std::string&, const GoogleLeaderboardLoadOptions&,
                                            CancellationToken) override {
        // The return type has no "none", so the answer is a default-made leaderboard. Callers
        // can't test for absence as they do with friends and achievements.
        co_return GoogleLeaderboard();
    }
    Task<bool> UpdateLeaderboard(const std::string&, std::int64_t, CancellationToken) override { co_return false; }
    void ShowLeaderboardsUI(const std::string&) override {}
    void IncrementEvent(const std::string&, int) override {}

private:
    bool _isConnected = false;
    std::optional<GoogleUser> _localUser{{"DebugGoogleUserID", "DebugGoogleUserName"}};
    std::string _accessToken;
    Event<> _stateChange;
};

} // namespace Brindle::Google
