/*
 * Declares the card that shows one tournament in one of five states, and the provider that creates
 * it and reports news about it to the events page. The card keeps its state, event, record and end
 * time as one set that a refresh replaces together. The provider keeps no state of a tournament
 * itself and asks the service and the two models each time.
 */
#pragma once

// The tournament on the events page.

#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventCardController.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/ui/Forward.h"

#include "engine/base/Task.h"

namespace Lexmoor {

class TournamentService;

class TournamentEventCardController : public BaseEventCardController {
public:
    static constexpr const char* kTemplate = "TournamentEventCard";

    // PendingClaim is an ended tournament with a valid ranking whose prize is unsettled. Active
    // also covers one that is known from the player's record alone.
    enum class State { LockedByLevel, Active, Preview, PendingClaim, Inactive };

    void Show(bool isNew);
    void Refresh();

    bool IsEventActive() const override { return _state == State::Active; }
    bool IsEventUnlocked() const override;
    // _isNew is set by Show and not cleared by a refresh, so a new card keeps its alert as long as
    // it lives.
    bool HasAlert() const override { return _state == State::PendingClaim || _isNew; }
    std::int64_t TimeLeft() const override;
    void ClickCardAction() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    State ComputeState();
    void UpdateVisualState();
    void SetBubble();
    void SetRanking();
    Task<> LoadRanking();
    void ShowRank(const EventsRankingData& ranking);

    Ref<SceneObject> _openButton;
    Ref<LocalizedTextBase> _buttonText;
    Ref<SceneObject> _bubble;
    Ref<SceneObject> _bubbleLock;
    Ref<LocalizedTextBase> _bubbleText;
    Ref<LocalizedTextBase> _rankTitle;
    /// The player's row of the ranking.
    Ref<EventsRankingCellController> _rank;
    /// In the event's colour.
    std::vector<Ref<Graphic>> _tinted;

    State _state = State::Inactive;
    bool _isNew = false;
    /// What is shown: the running tournament, or the look of one to come; none for one that only the player knows.
    std::shared_ptr<const TournamentEventModel> _event;
    // Set when the state is Active or PendingClaim, and null otherwise.
    std::shared_ptr<PlayerEventTournamentModel> _record;
    // In server seconds: the end of a running tournament, or the start of one in preview. It has
    // no meaning in the other states.
    std::int64_t _end = 0;
    EventsRankingErrors _errors;
};

class TournamentCardProvider : public Object, public IEventCardProvider, public Dependency::IInjectable {
public:
    bool IsActive() const override { return true; }
    bool HasEventCardAlert() const override;
    int EventCardUnlockLevel() const override;
    BaseEventCardController* InstantiateEventCard(SceneObject& parent) override;
    bool IsNewEventPopupAvailable() const override { return UndiscoveredTournament() != nullptr; }
    void ShowNewEventPopup() override;
    bool IsFastPlayEvent() const override { return false; }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    // Null when none runs or when the player has already discovered it.
    std::shared_ptr<const TournamentEventModel> UndiscoveredTournament() const;

    TournamentService* _service = nullptr;
    EventsModel* _events = nullptr;
    PlayerEventsModel* _records = nullptr;
    EventNews _news;
};

} // namespace Lexmoor
