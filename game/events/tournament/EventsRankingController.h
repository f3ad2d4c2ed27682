#pragma once

// The ranking of a tournament. While it runs, it leads to the next level; when it is over, it pays the prize.

#include "game/events/tournament/EventsRankingData.h"
#include "game/model/resources/ResourcePool.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/ui/BackButtonManager.h"

#include "framework/core/logging/Error.h"

namespace Lexmoor {

class CounterComponent;
struct EventRewardsModel;
struct PlayerEventTournamentModel;
struct TournamentEventModel;

/// Tells the player that the ranking can't be loaded, once.
class EventsRankingErrors {
public:
    /// None is no error.
    void OnError(const ErrorPtr& error);

private:
    bool _hasShown = false;
};

/// A ranked player with the points and the prize of the place.
class EventsRankingCellController : public RankingListCell {
public:
    void SetData(const RankingUserData& row, bool isPlayer, const EventRewardsModel& rewards,
                 const std::string& pointsIcon);

    void VisitFields(FieldVisitor& fields) override;

private:
    struct RewardSlot {
        Ref<SceneObject> Container;
        Ref<Image> Picture;
        Ref<Text> Amount;

        void Show(const ResourcePool* reward, const std::string& visual) const;
        void VisitFields(FieldVisitor& fields);
    };

    Ref<Image> _pointsIcon;
    RewardSlot _mainReward;
    RewardSlot _secondaryReward;
};

class EventsRankingListController : public RecyclingList {
public:
    /// Comes to the player's row, unless somebody is reading.
    void SetData(const EventsRankingData& ranking, const EventRewardsModel& rewards, const std::string& pointsIcon);

    void OnEndDrag(PointerData& pointer) override;

private:
    void Fill(SceneObject& row, int index) override;

    EventsRankingData _ranking;
    const EventRewardsModel* _rewards = nullptr;
    std::string _pointsIcon;
    double _lastDragEnd = -1;
};

class EventsRankingController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "EventsRankingPopup";

    enum class EventState { Running, Finished, RewardGiven };

    void CloseScreen() override;
    void Close();
    void PlayLevel();
    void OnInfoPressed();
    /// After a tournament without a prize.
    void DisplayFinalMessage();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void ShowRunning(const TournamentEventModel& event);
    Routine RefreshRegularly();
    Routine ShowLastRanking();
    Routine Load();
    Routine EndWithEvent();
    void ShowEnded();
    void FillInfo();
    void SetButtons(bool hasReward);
    void ClaimReward();

    Ref<EventsRankingListController> _list;
    Ref<Image> _background;
    Ref<LocalizedTextBase> _title;
    Ref<Text> _position;
    Ref<SceneObject> _timeLeft;
    Ref<CounterComponent> _countdown;
    Ref<SceneObject> _eventEnded;
    Ref<SceneObject> _continueButton;
    Ref<SceneObject> _playLevelButton;
    Ref<LocalizedTextBase> _playLevelText;
    Ref<SceneObject> _infoButton;
    Ref<SceneObject> _closeButton;

    /// The player's record; without a tournament a blank one.
    std::shared_ptr<PlayerEventTournamentModel> _tournament;
    EventState _state = EventState::RewardGiven;
    /// The last one that was there: a paid prize takes it from the service.
    EventsRankingData _ranking;
    EventsRankingErrors _errors;
};

/// Makes its button one that opens the ranking.
class EventsRankingButtonController : public Component {
public:
    void OnStart() override;
};

} // namespace Lexmoor
