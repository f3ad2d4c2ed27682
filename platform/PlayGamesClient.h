#pragma once

// The games service's client on the phone. On the desktop the game plays it.

#include "engine/base/Task.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

class Texture;

class IPlayGamesClient {
public:
    struct Profile {
        std::string id;
        std::string name;
        bool isUnderage = false;
        std::shared_ptr<Texture> image = nullptr;
    };
    struct Achievement {
        std::string id;
        std::string title;
        std::string achievedDescription;
        std::string unachievedDescription;
        int currentSteps = 0;
        int totalSteps = 0;
        double percentCompleted = 0;
        bool isIncremental = false;
        bool isCompleted = false;
        std::shared_ptr<Texture> image = nullptr;

        const std::string& Description() const { return isCompleted ? achievedDescription : unachievedDescription; }
    };
    struct Score {
        std::string userId;
        std::int64_t rank = 0;
        std::int64_t score = 0;
    };
    struct Leaderboard {
        std::string id;
        std::string title;
        Score playerScore;
        std::vector<Score> scores;
    };
    struct LeaderboardPage {
        int start = 1; // 1 with the best, 2 around the player
        int rowCount = 0;
        int collection = 1; // 1 all, 2 friends
        int timeSpan = 1;   // 1 today, 2 this week, 3 ever
    };
    struct Statistics {
        float averageSessionLength = 0;
        float churnProbability = 0;
        int daysSinceLastPlayed = 0;
        int numberOfPurchases = 0;
        int numberOfSessions = 0;
        float sessionPercentile = 0;
        float spendPercentile = 0;
    };

    virtual ~IPlayGamesClient() = default;

    /// Only once this run has authenticated somebody.
    virtual bool IsAuthenticated() const = 0;
    /// `isSilent` asks nobody: only a player whom the device knows gets in. False when nobody does.
    virtual Task<bool> Authenticate(bool isSilent) = 0;
    virtual void SignOut() = 0;
    /// None until somebody is authenticated.
    virtual std::optional<Profile> LocalPlayer() const = 0;
    virtual std::string ServerAuthCode() const = 0;
    virtual Task<std::optional<Statistics>> LoadStatistics() = 0;

    virtual Task<std::optional<std::vector<Profile>>> LoadFriends() = 0;
    virtual Task<std::optional<std::vector<Achievement>>> LoadAchievements() = 0;
    virtual Task<bool> ReportProgress(std::string achievementId, double percent) = 0;
    virtual Task<bool> IncrementAchievement(std::string achievementId, int steps) = 0;
    virtual void ShowAchievements() = 0;
    virtual Task<std::optional<Leaderboard>> LoadScores(std::string leaderboardId, LeaderboardPage page) = 0;
    virtual Task<bool> ReportScore(std::string leaderboardId, std::int64_t score) = 0;
    virtual void ShowLeaderboard(std::string leaderboardId) = 0;
    virtual void IncrementEvent(std::string eventId, std::uint32_t quantity) = 0;
};

} // namespace Engine
