#include "framework/integrations/providers/google/GoogleServices.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/TaskExtensions.h"

#include <nlohmann/json.hpp>

namespace Brindle::Google {
namespace {

void Require(bool isSo, const char* why) {
    if (!isSo)
        throw ArgumentException(why);
}

template <class E>
int ClientValue(E value, E last) {
    Require(value >= E{} && value <= last, "the leaderboard's options hold no such value");
    return static_cast<int>(value) + 1;
}

} // namespace

Task<> Login(IGoogle& google, bool silent, ErrorDelegate callback) {
    ErrorPtr error;
    try {
        co_await google.Login(silent);
    } catch (const Exception& failure) {
        error = std::make_shared<Error>(failure.what());
    }
    if (callback)
        callback(error);
}

void EngineGoogle::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Optional(_eventTracker);
    injector.Optional(_http);
}

Task<bool> EngineGoogle::Login(bool silent, CancellationToken cancellationToken) {
    if (_client->IsAuthenticated())
        co_return true;
    SetConnecting(true);
    try {
        const bool isAuthenticated = co_await WithCancellation(_client->Authenticate(silent), cancellationToken);
        if (!isAuthenticated)
            throw InvalidOperationException("Cannot connect to Google Play Games");
        if (const auto player = _client->LocalPlayer()) {
            _localUser = player;
            TrackPlayerStats().Forget();
        }
        _accessToken = _client->ServerAuthCode();
        if (_accessToken.empty())
            throw InvalidOperationException("Error when requesting access token.");
    } catch (...) {
        SetConnecting(false);
        throw;
    }
    SetConnecting(false);
    co_return true;
}

void EngineGoogle::SetConnecting(bool isConnecting) {
    _isConnecting = isConnecting;
    _stateChange();
}

void EngineGoogle::Logout() {
    _client->SignOut();
    _stateChange();
}

Task<> EngineGoogle::TrackPlayerStats() {
    const auto statistics = co_await _client->LoadStatistics();
    if (!statistics || !_eventTracker)
        co_return;
    const nlohmann::ordered_json user{{"avg_session_length", statistics->averageSessionLength},
                                      {"churn_probability", statistics->churnProbability},
                                      {"days_since_last_played", statistics->daysSinceLastPlayed},
                                      {"number_purchases", statistics->numberOfPurchases},
                                      {"number_sessions", statistics->numberOfSessions},
                                      {"session_percentile", statistics->sessionPercentile},
                                      {"spend_percentile", statistics->spendPercentile},
                                      {"spend_probability", -1.0}};
    _eventTracker->Track("user.google_player_stats", {{"user", user}}, ServerEvents::TrackOptions::System).Forget();
}

Task<std::optional<std::vector<GoogleUser>>> EngineGoogle::LoadFriends(CancellationToken cancellationToken) {
    return WithCancellation(_client->LoadFriends(), cancellationToken);
}

Task<std::optional<std::vector<GoogleAchievement>>>
EngineGoogle::LoadAchievements(CancellationToken cancellationToken) {
    return WithCancellation(_client->LoadAchievements(), cancellationToken);
}

Task<bool> EngineGoogle::UpdateAchievementSteps(const std::string& achievementId, int steps,
                                                CancellationToken cancellationToken) {
    Require(!achievementId.empty(), "achievementId");
    Require(steps > 0, "steps should be positive");
    return WithCancellation(_client->IncrementAchievement(achievementId, steps), cancellationToken);
}

Task<bool> EngineGoogle::UpdateAchievementProgress(const std::string& achievementId, double progress,
                                                   CancellationToken cancellationToken) {
    Require(!achievementId.empty(), "achievementId");
    Require(progress > 0 && progress < 100, "progress should be between 0 and 100");
    return WithCancellation(_client->ReportProgress(achievementId, progress), cancellationToken);
}

Task<bool> EngineGoogle::ResetAchievement(std::string achievementId, CancellationToken cancellationToken) {
    Require(!achievementId.empty(), "achievementId");
    Require(!_accessToken.empty(), "empty access token");
    if (ManagementHost.empty() || !_http)
        co_return false;
    using Strings::StringUtils;
    Network::HttpRequest request{
        .Url = ManagementHost +
               Format("/games/v1management/achievements/{0}/reset", StringUtils::EscapeUriData(achievementId)),
        .Method = Network::HttpMethod::POST,
        .Body = StringUtils::ToQuery(std::map<std::string, std::string>{{"access_token", _accessToken}})};
    request.AddHeader(Network::HttpRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
    const TaskCompletion<bool> answer;
    _http->Send(request,
                [answer](const Network::HttpResponse& response) { answer.TrySetResult(!response.HasError()); });
    co_return co_await WithCancellation(answer.GetTask(), cancellationToken);
}

Task<GoogleLeaderboard> EngineGoogle::LoadLeaderboard(const std::string& leaderboardId,
                                                      const GoogleLeaderboardLoadOptions& options,
                                                      CancellationToken cancellationToken) {
    Require(!leaderboardId.empty(), "leaderboardId");
    const IPlayGamesClient::LeaderboardPage page{
        .start = ClientValue(options.Start, GoogleLeaderboardStart::PlayerCentered),
        .rowCount = options.RowCount,
        .collection = ClientValue(options.Collection, GoogleLeaderboardCollection::Social),
        .timeSpan = ClientValue(options.TimeSpan, GoogleLeaderboardTimeSpan::AllTime)};
    return WithCancellation(LoadScores(leaderboardId, page), cancellationToken);
}

Task<GoogleLeaderboard> EngineGoogle::LoadScores(std::string leaderboardId, IPlayGamesClient::LeaderboardPage page) {
    const auto leaderboard = co_await _client->LoadScores(std::move(leaderboardId), page);
    if (!leaderboard)
        throw InvalidOperationException("Couldn't load leaderboard scores");
    co_return *leaderboard;
}

Task<bool> EngineGoogle::UpdateLeaderboard(const std::string& leaderboardId, std::int64_t score,
                                           CancellationToken cancellationToken) {
    Require(!leaderboardId.empty(), "leaderboardId");
    return WithCancellation(_client->ReportScore(leaderboardId, score), cancellationToken);
}

void EngineGoogle::ShowLeaderboardsUI(const std::string& leaderboardId) {
    Require(!leaderboardId.empty(), "leaderboardId");
    _client->ShowLeaderboard(leaderboardId);
}

void EngineGoogle::IncrementEvent(const std::string& eventId, int quantity) {
    Require(!eventId.empty(), "eventId");
    Require(quantity > 0, "quantity should be positive");
    _client->IncrementEvent(eventId, static_cast<std::uint32_t>(quantity));
}

Task<bool> EmptyGoogle::Login(bool, CancellationToken) {
    _isConnected = true;
    _stateChange();
    co_return true;
}

void EmptyGoogle::Logout() {
    _isConnected = false;
    _stateChange();
}

} // namespace Brindle::Google
