#pragma once

// Which events there are, and which one is on: the running one that began first. The table "events" has the level
// events, with their times, and the looks of the tournaments, which the server announces.

#include "game/events/model/EventKinds.h"
#include "game/model/Sections.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <map>

namespace Lexmoor {

class EventsModel : public Object, public IConfigSection, public IEventsModel, public Dependency::IInjectable {
public:
    /// A tournament has begun.
    Event<> OnEventAdded;

    const EventModel* CurrentEvent(bool checkPlayerLevel) const override { return Running(checkPlayerLevel).get(); }
    /// None also when it is of another kind. Who keeps it may outlive the configuration.
    template <class T>
    std::shared_ptr<const T> RunningEvent(bool checkPlayerLevel = true) const {
        return std::dynamic_pointer_cast<const T>(Running(checkPlayerLevel));
    }
    // While nothing is on: what begins next, and what began last.
    std::shared_ptr<const EventModel> NextEvent() const;
    std::shared_ptr<const EventModel> LastEvent() const;
    /// Also one that is over; none when there is no such event.
    std::shared_ptr<const EventModel> FindEvent(const std::string& eventId) const;
    bool HasEventStored(const std::string& eventId) const { return FindEvent(eventId) != nullptr; }

    /// A tournament in the look of that name; without one, nothing.
    void AddEvent(const std::string& tournamentId, std::int64_t startTimestamp, std::int64_t endTimestamp,
                  const std::string& look, const std::string& rewardConfig);
    /// The look of a tournament to come; none when the configuration has no such look.
    std::shared_ptr<const TournamentEventModel> GetEventModelFromType(const std::string& look) const;
    /// Without prizes for an unknown name.
    const EventRewardsModel& GetRewardsFromConfig(const std::string& rewardConfig) const;

    int MinimumLevelForEvents() const;
    bool CheckPlayerLevel() const;
    /// Seconds after which a ranking is asked for again.
    std::int64_t RankingRefreshTime() const;

    void Parse(const AttrDic& config) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    using EventPtr = std::shared_ptr<const EventModel>;

    EventPtr Running(bool checkPlayerLevel) const;
    /// The first that isn't over.
    std::vector<EventPtr>::const_iterator FirstOpen() const;
    /// Whether it has brought an event, or the look of one.
    bool ReadRow(const AttrDic& config, const AttrDic& row, EventModel::Type type);
    void Insert(EventPtr event);
    void ParseRewards(const Attr& rows);

    ConfigModel* _config = nullptr;
    PlayerModel* _player = nullptr;

    /// By their start.
    std::vector<EventPtr> _events;
    std::vector<std::shared_ptr<const TournamentEventModel>> _bluePrints;
    std::map<std::string, EventRewardsModel> _rewards;
};

} // namespace Lexmoor
