#pragma once

// The player's account at the games service.

#include "framework/login/services/linking/LoginButtons.h"

#include "engine/base/Task.h"
#include "platform/PlayGamesClient.h"

namespace Brindle::Google {

using GoogleUser = IPlayGamesClient::Profile;
using GoogleAchievement = IPlayGamesClient::Achievement;
using GoogleLeaderboard = IPlayGamesClient::Leaderboard;

enum class GoogleLeaderboardStart { TopScores, PlayerCentered };
enum class GoogleLeaderboardCollection { Public, Social };
enum class GoogleLeaderboardTimeSpan { Daily, Weekly, AllTime };

struct GoogleLeaderboardLoadOptions {
    GoogleLeaderboardStart Start = GoogleLeaderboardStart::TopScores;
    int RowCount = 0;
    GoogleLeaderboardCollection Collection = GoogleLeaderboardCollection::Public;
    GoogleLeaderboardTimeSpan TimeSpan = GoogleLeaderboardTimeSpan::Daily;
};

/// An empty id and an amount that is out of bounds are an `ArgumentException`, at once.
class IGoogle : public Login::ILoginStatus {
public:
    /// Who logged in last; none before.
    virtual const std::optional<GoogleUser>& LocalUser() const = 0;
    /// Lets the backend ask who logged in; never to be logged.
    virtual const std::string& AccessToken() const = 0;
    /// A login that fails raises why.
    virtual Task<bool> Login(bool silent, CancellationToken cancellationToken = {}) = 0;
    virtual void Logout() = 0;

    // A cancelled call ends at once, though the service may still do what it was asked.

    // None where there is nothing to be had.
    virtual Task<std::optional<std::vector<GoogleUser>>> LoadFriends(CancellationToken cancellationToken = {}) = 0;
    virtual Task<std::optional<std::vector<GoogleAchievement>>>
    LoadAchievements(CancellationToken cancellationToken = {}) = 0;

    virtual Task<bool> UpdateAchievementSteps(const std::string& achievementId, int steps,
                                              CancellationToken cancellationToken = {}) = 0;
    virtual Task<bool> UpdateAchievementProgress(const std::string& achievementId, double progress,
                                                 CancellationToken cancellationToken = {}) = 0;
    virtual Task<bool> ResetAchievement(std::string achievementId, CancellationToken cancellationToken = {}) = 0;
    virtual void ShowAchievementsUI() = 0;

    virtual Task<GoogleLeaderboard> LoadLeaderboard(const std::string& leaderboardId,
                                                    const GoogleLeaderboardLoadOptions& options,
                                                    CancellationToken cancellationToken = {}) = 0;
    virtual Task<bool> UpdateLeaderboard(const std::string& leaderboardId, std::int64_t score,
                                         CancellationToken cancellationToken = {}) = 0;
    virtual void ShowLeaderboardsUI(const std::string& leaderboardId) = 0;
    virtual void IncrementEvent(const std::string& eventId, int quantity) = 0;
};

/// For callers that wait by callback, which may be none.
Task<> Login(IGoogle& google, bool silent, ErrorDelegate callback);

} // namespace Brindle::Google
