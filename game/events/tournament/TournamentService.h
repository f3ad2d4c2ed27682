#pragma once

// Tournaments are the server's: it says when they run and who takes part, and keeps the scores. Here one becomes an
// event once it has begun. The ranking that the player saw last decides the prize, which is paid once: on the ranking
// screen, or by message when the next tournament begins.

#include "game/board/end/EndLevelNeighbours.h"
#include "game/events/tournament/EventsRankingData.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/model/Sections.h"
#include "game/model/config/ConfigParser.h"

#include "framework/core/logging/Error.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "engine/base/Task.h"

namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Lexmoor {

class EventsModel;
class EventsRankingBotsModel;
class IBoardTrackingInfoHelper;
class InboxManager;
class PlayerEventsModel;
class PlayerModel;
struct PlayerEventTournamentModel;
struct TournamentEventModel;
struct TournamentServiceClient;

class TournamentService : public Object,
                          public IPlayerSection,
                          public ITournamentModeSource,
                          public ITournamentPreviewController,
                          public AppEvents::IGameWasLoadedListener,
                          public Dependency::IInjectable {
public:
    /// As the server announces it.
    struct Announcement {
        std::string Id = {};
        // In server seconds.
        std::int64_t StartTimestamp = 0;
        std::int64_t EndTimestamp = 0;
        std::string Status = {};
        /// The event of the configuration that it looks like.
        std::string UiConfig = {};
        std::string RewardsConfig = {};
    };

    ~TournamentService() override { _requests.Cancel(); }

    /// There is one more to come, it has begun, or its prize was taken by letter.
    Event<> OnTournamentsChanged;
    /// One that is known or over is passed over.
    Task<> EnqueueTournament(Announcement tournament);

    /// As the player sees it; not valid while there is none.
    const EventsRankingData& Ranking() const { return _composed; }
    /// Not valid unless the ranking is this tournament's.
    EventsRankingData RankingOf(const PlayerEventTournamentModel& tournament) const;
    /// The player's place among the players, without the opponents; 0 without a ranking.
    int PositionAmongPlayers() const { return _ranking.PlayerPosition; }
    std::int64_t SecondsSinceLastRankingDataUpdate() const;
    /// The error is none when a new ranking is there.
    Task<ErrorPtr> LoadRanking();
    Task<> UpdateScore(std::string tournamentId, std::int64_t score);
    /// A won level's points join the total.
    std::int64_t GiveLevelPoints(const IBoardTrackingInfoHelper* board);
    /// Ends it once the ranking screen was seen. A prize that was given there comes on no other device.
    void Settle(PlayerEventTournamentModel& tournament, const ResourcePool& prize);

    /// None when none is announced.
    std::optional<Announcement> GetFirstActivePreview() const;
    bool HasActivePreview() const override { return GetFirstActivePreview().has_value(); }

    std::shared_ptr<EventModeHandlers> CreateTournamentEventHandler(bool isInfiniteContent) override;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    /// The better score counts. The prize of a past tournament that only the other device knows comes by letter.
    void InheritFrom(const AttrDic& beaten, PlayerModel& player) override;
    /// A level that a change of the puzzle language completes has no end in which its points are given.
    void OnNewLevelCompleted(PlayerModel&) override { GiveLevelPoints(nullptr); }
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    Routine AddWhenItBegins(Announcement tournament);
    /// False when the server refuses.
    Task<bool> Join(Announcement tournament);
    Task<bool> IsPlayerRegistered(std::string tournamentId);
    void GivePendingReward();
    /// Ends the last one if the letter with its prize was taken, on whichever device.
    void SettleIfPaid();
    /// By letter, if this place has one.
    void SendPrize(const PlayerEventTournamentModel& tournament, const EventsRankingData& ranking);
    void SetRanking(EventsRankingData ranking);
    /// Drops the ranking and the opponents.
    void Reset();

    TournamentServiceClient* _client = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    InboxManager* _inbox = nullptr;
    EventsModel* _events = nullptr;
    PlayerEventsModel* _records = nullptr;
    PlayerModel* _player = nullptr;
    EventsRankingBotsModel* _bots = nullptr;

    /// As the server has it.
    EventsRankingData _ranking;
    EventsRankingData _composed;
    std::int64_t _lastUpdate = 0;
    std::vector<Announcement> _announced;
    // Ended when another player's document is loaded.
    CancellationSource _requests;
    std::vector<RoutineHandle> _waiting;
};

/// Reads which one the login announces.
class TournamentParser : public Object, public CustomDataParser, public Dependency::IInjectable {
public:
    void Parse(const Attr& gameData) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    TournamentService* _service = nullptr;
};

} // namespace Lexmoor
