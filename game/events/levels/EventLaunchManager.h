#pragma once

// From an event's card to the event, and the popups that wait on its map.

#include "game/events/model/PlayerEventsModel.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class EventLaunchManager {
public:
    /// Opens the running event's map, or says that the event needs a newer game.
    static void LaunchEvent();
};

enum class LevelEventMapViewPopupPriorities { END_EVENT, REWARD_TROPHY };

/// Shows the trophy of an event whose levels are all won.
class EventRewardTrophyPopupInserter : public PopupInserter {
public:
    EventRewardTrophyPopupInserter(std::shared_ptr<const LevelEventModel> event,
                                   std::shared_ptr<PlayerEventLevelsModel> record, int levelCount)
        : _event(std::move(event)), _record(std::move(record)), _levelCount(levelCount) {}

protected:
    void DisplayImpl() override;
    bool IsDone() override { return _record->Rewarded; }
    bool IsNotReady() override { return _levelCount == 0 || _record->Level < _levelCount; }

private:
    std::shared_ptr<const LevelEventModel> _event;
    std::shared_ptr<PlayerEventLevelsModel> _record;
    int _levelCount;
};

/// Leaves the map when the event is over.
class EndEventPopupInserter : public PopupInserter {
public:
    EndEventPopupInserter(std::shared_ptr<const EventModel> event, Callback<> leave)
        : _event(std::move(event)), _leave(std::move(leave)) {}

protected:
    void DisplayImpl() override;
    bool IsNotReady() override { return !_event->IsFinished(); }

private:
    std::shared_ptr<const EventModel> _event;
    Callback<> _leave;
};

class EventRewardTrophyPopupController : public Component {
public:
    static constexpr const char* kTemplate = "EventRewardTrophyPopup";

    /// The trophy has been seen from now on.
    void Setup(const LevelEventModel& event, PlayerEventLevelsModel& record);

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowTrophy();

    Ref<Image> _trophy;
    Ref<SceneObject> _effect;
    float _fromScale = 0.3f;
};

} // namespace Lexmoor
