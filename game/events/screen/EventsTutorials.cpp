/*
 * Gives the tutorial system two components that watch the game through subscriptions. The first is
 * asked through Completed and renews its answer whenever a screen is shown; the second calls
 * Complete itself once a tournament wants an introduction that the player still needs. Both
 * subscribe in Start and let go in Reset, because the callbacks capture this. The function at the
 * end registers them by name.
 */
#include "game/events/Register.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventsScreenManager.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

/// Follows every screen that is shown: the events may open while the player is anywhere.
class IsEventsScreenTutorialActiveTrigger : public Tutorial::TutorialComponent {
public:
    void Start() override {
        _isReady = false;
        // Readiness is looked at only when a screen is shown, so a player who becomes ready in
        // between is noticed at the next screen.
        _screenShown = UI::Screens().ShownScreen().Subscribe(
            [this](UI::UIScreen&) { _isReady = Service<EventsScreenManager>().IsReadyToUnlock(); });
    }
    bool Completed() const override { return _isReady; }
    void Reset() override { _screenShown.Reset(); }

private:
    bool _isReady = false;
    Subscription _screenShown;
};

/// Waits until somebody wants to introduce a tournament of which the player hasn't heard.
class IsEventIntroductionScheduledTutorialComponent : public Tutorial::TutorialComponent {
public:
    void Start() override {
        _eventAdded = Service<EventsModel>().OnEventAdded.Subscribe([this] { Listen(); });
        // The tournament may be known already or come later, so one look is taken now and another
        // after each added event.
        Listen();
    }
    void Reset() override {
        TutorialComponent::Reset();
        _eventAdded.Reset();
        _triggered.Reset();
    }

private:
    void Listen() {
        const auto& events = Service<EventsModel>();
        _tournament = events.RunningEvent<TournamentEventModel>(false);
        // A running tournament goes first. The cast gives null when the next event is of another
        // kind, and then there is nothing to follow yet.
        if (!_tournament)
            _tournament = std::dynamic_pointer_cast<const TournamentEventModel>(events.NextEvent());
        if (_tournament)
            _triggered = _tournament->OnTryTriggerTutorial.Subscribe([this](const TournamentEventModel& tournament) {
                if (DoesEventNeedIntroduction(tournament))
                    Complete();
            });
    }
    static bool DoesEventNeedIntroduction(const TournamentEventModel& tournament) {
        const auto& records = Service<PlayerEventsModel>();
        const auto isKnown = [](const auto& record) { return record && record->Discovered; };
        // One discovered record is enough to skip the introduction, be it of the ended, the
        // running or this very tournament. A record that doesn't exist counts as not known.
        return Service<EventsModel>().CheckPlayerLevel() && !isKnown(records.EndedTournament()) &&
               !isKnown(records.RunningTournament()) && !isKnown(records.FindTournament(tournament.EventId));
    }

    Subscription _eventAdded;
    Subscription _triggered;
    std::shared_ptr<const TournamentEventModel> _tournament;
};

} // namespace

void RegisterEventsTutorials(Registry& registry) {
    registry.Add<IsEventsScreenTutorialActiveTrigger>("IsEventsScreenTutorialActiveTrigger");
    registry.Add<IsEventIntroductionScheduledTutorialComponent>("IsEventIntroductionScheduledTutorialComponent");
}

} // namespace Lexmoor
