/*
 * Keeps track of announced tournaments, joins the player when they begin, and looks after the
 * ranking, the score and the prize. Announcements from the game data and from ranking answers pass
 * through EnqueueTournament, which starts a routine that waits for the start and then joins. The
 * ranking is held twice: as the server sent it, which is what gets saved, and composed with the
 * opponents, which is what the player sees and what prizes go by. Loading a player document
 * cancels requests and routines first, so that nothing begun for one player reaches the next.
 */
#include "game/events/tournament/TournamentService.h"

#include "game/contracts/social/Social.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/tournament/EventsRankingBotsModel.h"
#include "game/events/tournament/TournamentEventHandler.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/services/Clients.h"
#include "game/social/inbox/InboxManager.h"
#include "game/tracking/Categories.h"
#include "game/tracking/SmallTrackers.h"
#include "game/ui/popups/LMRpcExceptionExtensions.h"

#include "framework/backend/grpc/UntilAnswered.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

namespace Lexmoor {
namespace {

using lexmoor::rpc::Tournament;

constexpr const char* kRankingKey = "tournament_ranking";
// Only read, and preferred when it has content. Serialize writes under the newer key.
constexpr const char* kOldRankingKey = "event_ranking";
constexpr const char* kDefault = "default";

std::string OrDefault(const std::string& name) { return name.empty() ? kDefault : name; }

/// The player's other device may write the same letter.
std::string PrizeLetterOf(const PlayerEventTournamentModel& tournament) { return "prize-" + tournament.EventId; }

TournamentService::Announcement Read(const Tournament::Data& data) {
    return {data.id(),     data.start_ts().seconds(),      data.end_ts().seconds(),
            data.status(), OrDefault(data.ui_config_id()), OrDefault(data.rewards_config_id())};
}

} // namespace

void TournamentService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_requestContext);
    injector.Required(_routineRunner);
    injector.Required(_inbox);
    injector.Required(_events);
    injector.Required(_records);
    injector.Required(_player);
    injector.Required(_bots);
    injector.Initializer<&TournamentService::OnDependencyReady>(this);
}

void TournamentService::OnDependencyReady() { _inbox->MessagesTaken.Add(Bind<&TournamentService::SettleIfPaid>(this)); }

// --- Which tournaments there are -------------------------------------------------------------------------------------

Task<> TournamentService::EnqueueTournament(Announcement tournament) {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // A function, because it is asked again after the wait below: the same tournament may have
    // been announced a second time while the server was answering.
    const auto isKnown = [&] {
        return _events->HasEventStored(tournament.Id) ||
               std::ranges::count(_announced, tournament.Id, &Announcement::Id) > 0;
    };
    if (tournament.EndTimestamp <= now || isKnown())
        co_return;
    // In this status a tournament is announced only to players who are registered for it. A failed
    // request counts as not registered, and a later announcement can try again.
    if (tournament.Status == "balancing" && (!co_await IsPlayerRegistered(tournament.Id) || isKnown()))
        co_return;
    // Keeps the list sorted by start, with equal starts in order of arrival. GetFirstActivePreview
    // relies on this to find the soonest one.
    _announced.insert(
        std::ranges::upper_bound(_announced, tournament.StartTimestamp, {}, &Announcement::StartTimestamp), tournament);
    // The handle is kept so that Parse can stop the wait when another document is loaded.
    _waiting.push_back(_routineRunner->StartRoutine(AddWhenItBegins(tournament)));
    if (const auto look = _events->GetEventModelFromType(tournament.UiConfig))
        look->PreDownloadAssets();
    OnTournamentsChanged();
}

std::optional<TournamentService::Announcement> TournamentService::GetFirstActivePreview() const {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // Announcements stay in the list after their start, so those that have begun are passed over
    // here.
    const auto next =
        std::ranges::find_if(_announced, [now](const Announcement& each) { return each.StartTimestamp >= now; });
    return next == _announced.end() ? std::nullopt : std::optional(*next);
}

/// The server may refuse because it hasn't begun there: the clock is ahead. It is asked again, less and less often.
Routine TournamentService::AddWhenItBegins(Announcement tournament) {
    // The pause is 60 seconds, then 120, then 240 and so on. The clock is checked again before
    // each attempt, in case it has been set back meanwhile.
    for (double pause = 60;; pause *= 2) {
        while (DateUtils::NowServerTimestamp() < tournament.StartTimestamp)
            co_await RealSeconds(1);
        if (co_await Join(tournament))
            co_return;
        co_await RealSeconds(pause);
    }
}

Task<bool> TournamentService::Join(Announcement tournament) {
    // A record shows that the player was let in earlier, perhaps before a restart. The server
    // isn't asked again then, and the ranking is kept.
    const bool hasJoinedBefore = _records->FindTournament(tournament.Id) != nullptr;
    if (!hasJoinedBefore && !co_await IsPlayerRegistered(tournament.Id))
        co_return false;
    if (!hasJoinedBefore) {
        // Must come before Reset, because the old prize is worked out from the composed ranking
        // that Reset clears.
        GivePendingReward();
        Reset();
    }
    _records->AutoClaimPastTournaments(tournament.Id);
    _events->AddEvent(tournament.Id, tournament.StartTimestamp, tournament.EndTimestamp, tournament.UiConfig,
                      tournament.RewardsConfig);
    OnTournamentsChanged();
    co_return true;
}

/// False also in an offline session, or when another player has been loaded meanwhile.
Task<bool> TournamentService::IsPlayerRegistered(std::string tournamentId) {
    Tournament::IsPlayerRegisteredRequest request;
    *request.mutable_context() = _requestContext->Create();
    request.set_tournament_id(tournamentId);
    // Taken before the wait. Parse replaces _requests, so a token fetched afterwards would belong
    // to the new player and would not be cancelled.
    const CancellationToken token = _requests.Token();
    try {
        const auto response =
            co_await GRPC::UntilAnswered(request, _client->IsPlayerRegisteredAsync, {.Cancellation = token});
        co_return response.is_registered() && !token.IsCancelled();
    } catch (const GRPC::RpcException& failure) {
        // Reported as not registered, which makes AddWhenItBegins try again after its pause.
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "IsPlayerRegistered");
        co_return false;
    }
}

std::shared_ptr<EventModeHandlers> TournamentService::CreateTournamentEventHandler(bool isInfiniteContent) {
    return std::make_shared<TournamentEventHandler>(isInfiniteContent);
}

void TournamentParser::Parse(const Attr& gameData) {
    // Despite its plural key, the entry describes a single tournament. If it is missing or not a
    // dictionary, there is nothing to announce.
    const Attr entry = gameData.IsDic() ? gameData.AsDic()["tournaments"] : Attr();
    if (!entry.IsDic())
        return;
    const AttrDic data = entry.AsDic();
    _service
        ->EnqueueTournament({.Id = data.GetValue("id").ToString(),
                             .StartTimestamp = data.GetValue("start").ToLong(),
                             .EndTimestamp = data.GetValue("end").ToLong(),
                             .Status = data.GetValue("status").ToString(),
                             .UiConfig = OrDefault(data.GetValue("ui_config_id").ToString()),
                             .RewardsConfig = OrDefault(data.GetValue("rewards_config_id").ToString())})
        .Forget();
}

void TournamentParser::InjectMembers(Dependency::Injector& injector) { injector.Required(_service); }

// --- The ranking -----------------------------------------------------------------------------------------------------

Task<ErrorPtr> TournamentService::LoadRanking() {
    Tournament::RankingRequest request;
    *request.mutable_context() = _requestContext->Create();
    const CancellationToken token = _requests.Token();
    Tournament::RankingResponse response;
    try {
        response = co_await _client->RankingAsync(request, {.Cancellation = token});
    } catch (const GRPC::RpcException& failure) {
        // The ranking known so far is kept when the request fails.
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "Ranking");
        co_return ErrorHandling::Error::FromException(std::current_exception());
    }
    // The answer belongs to a player who is no longer loaded, so it is dropped without an error.
    if (token.IsCancelled())
        co_return nullptr;
    EventsRankingData ranking = EventsRankingData::Create(response);
    if (!ranking.IsValid() || !response.has_tournament_data()) {
        // An answer without the player's row or the tournament means the stored ranking no longer
        // holds, so it is cleared as well.
        Reset();
        const auto error =
            std::make_shared<ErrorHandling::Error>("Invalid tournament ranking data. May not have active tournament");
        Log::e(error->Msg);
        co_return error;
    }
    // Lets the client learn of a tournament that the game data didn't bring. One that is known
    // already is ignored there.
    EnqueueTournament(Read(response.tournament_data())).Forget();
    SetRanking(std::move(ranking));
    _lastUpdate = DateUtils::NowServerTimestamp();
    co_return nullptr;
}

void TournamentService::SetRanking(EventsRankingData ranking) {
    _ranking = std::move(ranking);
    // The opponents need the tournament's time before they are asked for below. When none is
    // running they keep the time they had.
    if (const auto running = _events->RunningEvent<TournamentEventModel>(false))
        _bots->SetTime(running->StartTimestamp, running->EndTimestamp);
    // Always composed anew from the server's ranking, so opponents from an earlier composition
    // aren't added twice.
    _composed = _ranking.With(_bots->GetCurrentBots(_ranking.PlayerPoints(), _ranking));
}

void TournamentService::Reset() {
    _ranking = _composed = {};
    _bots->ResetEventData();
}

EventsRankingData TournamentService::RankingOf(const PlayerEventTournamentModel& tournament) const {
    // A ranking without an id is accepted for whichever tournament is asked about. One with
    // another tournament's id gives an empty ranking, which isn't valid.
    if (!_composed.TournamentId.empty() && _composed.TournamentId != tournament.EventId)
        return {};
    EventsRankingData ranking = _composed;
    // The server may have asked for the player's name before there was one.
    for (RankingUserData& row : ranking.Players)
        if (row.Position == ranking.PlayerPosition)
            row.Player = *Service<IGameSocialUserManager>().LocalPlayerSocialData();
    return ranking;
}

std::int64_t TournamentService::SecondsSinceLastRankingDataUpdate() const {
    // After Parse the last update is 0, so the ranking counts as very old until one has been
    // loaded.
    return DateUtils::NowServerTimestamp() - _lastUpdate;
}

Task<> TournamentService::UpdateScore(std::string tournamentId, std::int64_t score) {
    Tournament::UpdateScoreRequest request;
    *request.mutable_context() = _requestContext->Create();
    request.set_tournament_id(tournamentId);
    request.set_score(score);
    try {
        co_await GRPC::UntilAnswered(request, _client->UpdateScoreAsync, {.Cancellation = _requests.Token()});
    } catch (const GRPC::RpcException& failure) {
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "UpdateScore");
        co_return; // the next won level sends the new total, or the next start
    }
    // Asked for after the server has taken the score, so that the new ranking can reflect it.
    LoadRanking().Forget();
}

/// The connection may have been away when the last level was won, or the server has lost its scores.
void TournamentService::OnGameWasLoaded() {
    const auto running = _events->RunningEvent<TournamentEventModel>();
    if (running && _records->FindTournament(running->EventId))
        UpdateScore(running->EventId, LXResourcesUtils::GetResource(*_player, ResourceType::EVENT_POINTS)).Forget();
}

std::int64_t TournamentService::GiveLevelPoints(const IBoardTrackingInfoHelper* board) {
    using enum ResourceType;
    const std::int64_t points = LXResourcesUtils::GetResource(*_player, CURRENT_LEVEL_EVENT_POINTS);
    if (points > 0)
        LXResourcesUtils::ModifyResourceTracked(*_player, EVENT_POINTS, points, board, Tracking::CategoryMap);
    // Emptied in any case, so a second call for the same level gives 0. With 7 points here and a
    // total of 40, the total becomes 47 and 7 is returned.
    LXResourcesUtils::SetResource(*_player, CURRENT_LEVEL_EVENT_POINTS, 0);
    return points;
}

/// Of a tournament that is over.
void TournamentService::GivePendingReward() {
    const auto tournament = _records->EndedTournament();
    if (!tournament)
        return;
    SendPrize(*tournament, RankingOf(*tournament));
    // Marked even when the place earned no prize, so that the tournament is settled either way.
    tournament->Rewarded = true;
}

void TournamentService::SendPrize(const PlayerEventTournamentModel& tournament, const EventsRankingData& ranking) {
    // Place and points are both taken from the composed ranking, so the prize matches what the
    // player was shown. Without a reward neither a letter nor a tracking event is sent.
    const auto* prize = tournament.Prizes(*_events).RewardOf(ranking.PlayerPosition, ranking.PlayerPoints());
    if (!prize)
        return;
    Service<EventsTrackingManager>().TrackEventsPriceCollected(ranking.PlayerPosition);
    RewardInboxMessage letter("inbox_past_tournament_title", "inbox_past_tournament_body", "tid_accept",
                              Tracking::CategoryEvent, prize->Total());
    letter.MessageId = PrizeLetterOf(tournament);
    _inbox->SendToSelf(letter, {"REWARD"});
}

void TournamentService::SettleIfPaid() {
    const auto tournament = _records->EndedTournament();
    if (!tournament || !_inbox->HasClaimedOwn(PrizeLetterOf(*tournament)))
        return;
    // The prize came with the letter, so an empty one is passed and nothing more is noted in the
    // inbox.
    Settle(*tournament, {});
    OnTournamentsChanged();
}

void TournamentService::Settle(PlayerEventTournamentModel& tournament, const ResourcePool& prize) {
    tournament.Rewarded = true;
    // The ranking is gone after this, so a caller must have read the place and the prize before.
    Reset();
    if (!prize.IsEmpty()) // else another device may still know of a better place
        _inbox->NoteGiven(PrizeLetterOf(tournament), prize);
}

// --- The player document ---------------------------------------------------------------------------------------------

/// The opponents are read by now.
void TournamentService::Parse(const AttrDic& document) {
    // Replacing the source before cancelling the old one gives later requests a fresh token, while
    // those under way see theirs cancelled.
    std::exchange(_requests, {}).Cancel();
    for (const RoutineHandle& routine : std::exchange(_waiting, {}))
        routine.Stop();
    _announced.clear();
    _lastUpdate = 0;
    const AttrDic old = document[kOldRankingKey].AsDic();
    EventsRankingData ranking = old.Count() > 0 ? EventsRankingData::DeserializeDeprecated(old)
                                                : EventsRankingData::Deserialize(document[kRankingKey].AsDic());
    // Cleared even when the document has no valid ranking, or the former player's would remain.
    _ranking = _composed = {};
    if (ranking.IsValid())
        SetRanking(std::move(ranking));
}

void TournamentService::Serialize(AttrDic& document) const {
    // Only the server's ranking is saved. The opponents are added again by SetRanking when the
    // document is read.
    if (_ranking.IsValid())
        document.Set(kRankingKey, _ranking.Serialize());
}

/// The inbox had its turn, and knows the prizes that were taken on either device.
void TournamentService::InheritFrom(const AttrDic& beaten, PlayerModel& player) {
    // Merges what the document that lost knows about its tournament into the one that was kept. It
    // either sends the prize of a tournament that is over, or takes over a running one with the
    // highest score known.
    SettleIfPaid();

    PlayerEventsModel records;
    records.Parse(beaten);
    EventsRankingData ranking = EventsRankingData::Deserialize(beaten[kRankingKey].AsDic());
    // Points may have been won before the first ranking came.
    const auto tournament =
        ranking.IsValid() ? records.FindTournament(ranking.TournamentId) : records.RunningTournament();
    if (!tournament || _inbox->HasClaimedOwn(PrizeLetterOf(*tournament)))
        return;
    const bool isOwn = tournament->EventId == _ranking.TournamentId;
    if (!isOwn && tournament->EndTimestamp <= DateUtils::NowServerTimestamp()) {
        // A copy, so that reading the other document's opponents for this one prize doesn't
        // disturb those of the current ranking.
        EventsRankingBotsModel bots = *_bots;
        bots.Parse(beaten);
        return SendPrize(*tournament, ranking.With(bots.GetCurrentBots(ranking.PlayerPoints(), ranking)));
    }

    if (!_records->FindTournament(tournament->EventId)) {
        GivePendingReward(); // of an earlier one
        // The earlier prize is sent before this, while its ranking still exists. The points are
        // reset before own is read below, so that those of the earlier tournament can't enter the
        // maximum.
        Reset();
        ResetEventPoints(player);
        _records->AddTournament(tournament);
    }
    const auto points = ResourceType::EVENT_POINTS;
    const std::int64_t own = LXResourcesUtils::GetResource(player, points);
    // The server may not have heard of all.
    const std::int64_t other =
        beaten["resources"].AsDic().GetValue(LXResourcesUtils::ResourceTypeToName(points)).ToLong();
    // With 0 here, 47 in the other document and 40 in its ranking, the player goes on with 47.
    LXResourcesUtils::SetResource(player, points, std::max({own, other, ranking.PlayerPoints()}));
    // For the same tournament the ranking with more points stays, and on a tie the one already
    // here.
    if (!ranking.IsValid() || (isOwn && ranking.PlayerPoints() <= _ranking.PlayerPoints()))
        return;
    // Read before SetRanking, which composes the ranking with these opponents.
    _bots->Parse(beaten);
    SetRanking(std::move(ranking));
}

} // namespace Lexmoor
