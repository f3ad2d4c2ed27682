#pragma once

// What the player has done in events: the trophies, and a record for each event. That of a tournament goes with its
// prize.

#include "game/events/model/EventKinds.h"
#include "game/model/Sections.h"
#include "game/model/levels/UnwonBoards.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

namespace Lexmoor {

class EventsModel;

struct PlayerEventModel {
    virtual ~PlayerEventModel() = default;

    std::string EventId;
    /// Whether the reward is claimed, or the event closed for the player.
    bool Rewarded = false;

    virtual EventModel::Type EventType() const = 0;
    /// A level event's stays also when it is over: the clock may be wrong.
    virtual bool ShouldBeSaved() const { return true; }
    virtual void Read(const AttrDic& data);
    virtual AttrDic Write() const;
};

struct PlayerEventLevelsModel : PlayerEventModel {
    /// The highest one completed.
    int Level = 0;
    /// None in older documents.
    std::int64_t EndTimestamp = 0;
    Lexmoor::UnwonBoards UnwonBoards;

    void OnLevelCompleted(int completedLevel);
    void OnLevelRewarded(int level);

    EventModel::Type EventType() const override { return EventModel::Type::LEVELS; }
    void Read(const AttrDic& data) override;
    AttrDic Write() const override;

private:
    int _lastLevelRewarded = 0;
};

/// Keeps the tournament's look and end: its prize may be claimed when the configuration has long forgotten it.
struct PlayerEventTournamentModel : PlayerEventModel {
    /// The player knows of it.
    bool Discovered = false;
    bool EnterLevelTutorialShown = false;

    std::string EventBigIcon;
    std::string EventRibbon;
    std::string EventBanner;
    std::string EventCardBg;
    std::string RankingBackgroundFinished;
    std::string RibbonText;
    Color ColorElements = kWhite;
    Color ButtonPositionColor = kWhite;
    /// Empty when the tournament isn't the server's, and in older documents.
    std::string RewardConfig;
    std::int64_t EndTimestamp = 0;

    const EventRewardsModel& Prizes(const EventsModel& events) const;

    void UpdateEventModel(const TournamentEventModel& event);

    EventModel::Type EventType() const override { return EventModel::Type::TOURNAMENT; }
    bool ShouldBeSaved() const override { return !Rewarded; }
    void Read(const AttrDic& data) override;
    AttrDic Write() const override;
};

class PlayerEventsModel : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    /// Pictures, in the order in which they were won.
    const std::vector<std::string>& Trophies() const { return _trophies; }
    void AddTrophy(std::string eventTrophy) { _trophies.push_back(std::move(eventTrophy)); }

    // The player's record of an event, made when there is none. Who keeps it may outlive the player document.
    std::shared_ptr<PlayerEventLevelsModel> GetPlayerEventModel(const LevelEventModel& event);
    /// With a new tournament the player's points begin anew.
    std::shared_ptr<PlayerEventTournamentModel> GetPlayerEventModel(const TournamentEventModel& event);

    bool HasBegun(const LevelEventModel& event) const;
    /// All of its levels, and has seen the trophy.
    bool HasWon(const LevelEventModel& event) const;
    /// None when the player takes no part.
    std::shared_ptr<PlayerEventTournamentModel> FindTournament(const std::string& eventId) const;
    // The latest whose prize is not settled: one that is over, and one that still runs.
    std::shared_ptr<PlayerEventTournamentModel> EndedTournament() const { return UnsettledTournament(true); }
    std::shared_ptr<PlayerEventTournamentModel> RunningTournament() const { return UnsettledTournament(false); }

    /// One that the player has joined on another device.
    void AddTournament(std::shared_ptr<PlayerEventTournamentModel> record) {
        _savedEvents.push_back(std::move(record));
    }
    /// All other tournaments are closed: only one at a time stays open.
    void AutoClaimPastTournaments(const std::string& runningEventId);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    template <class Record>
    std::shared_ptr<Record> Find(const std::string& eventId) const;
    std::shared_ptr<PlayerEventLevelsModel> FindLevels(const LevelEventModel& event) const;
    std::shared_ptr<PlayerEventTournamentModel> UnsettledTournament(bool isOver) const;

    PlayerModel* _player = nullptr;

    std::vector<std::string> _trophies;
    std::vector<std::shared_ptr<PlayerEventModel>> _savedEvents;
};

/// The points of tournaments, in all and of the level.
void ResetEventPoints(PlayerModel& player);

} // namespace Lexmoor
