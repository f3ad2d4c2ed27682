/*
 * Turns each tutorial event into a funnel operation and hands it to the game's event tracker.
 * Every event takes the same way through Track(), which asks the current source for the operation.
 * That source is the observer's own one unless a step's action has put another in its place.
 */
#include "framework/ui/tutorials/observers/EventTrackerTutorialObserver.h"

#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/components/TrackingDataTutorialComponent.h"
#include "framework/ui/tutorials/observers/StringAdditionalDataSource.h"

namespace Brindle::Tutorial {

// There is a source even when the content names none; the field can replace it.
EventTrackerTutorialObserver::EventTrackerTutorialObserver()
    : _additionalDataSource(std::make_shared<StringAdditionalDataSource>()) {}

// Two packs are needed as they deduce differently: a checkpoint is `const std::string&` in the
// event's signature but `const std::string` in Args.
template <class... Parameters, class... Args>
void EventTrackerTutorialObserver::Track(Source::Operation (Source::*event)(Parameters...), Args&... args) {
    auto* tracker = _gameEventTracker.Resolve();
    Source* source = (_currentAdditionalDataSource ? _currentAdditionalDataSource : _additionalDataSource).get();
    if (!tracker || !source)
        return;
    // A source that returns no operation keeps the event untracked. The result of the tracking
    // isn't waited for.
    if (const auto operation = (source->*event)(args...))
        tracker->TrackFunnel(*operation, {}).Forget();
}

void EventTrackerTutorialObserver::OnTriggered(ITutorial& tutorial) { Track(&Source::OnTriggered, tutorial); }

void EventTrackerTutorialObserver::OnCheckpointReached(ITutorial& tutorial, const std::string& checkpoint) {
    Track(&Source::OnCheckpointReached, tutorial, checkpoint);
}

void EventTrackerTutorialObserver::OnStepStarted(ITutorial& tutorial, ITutorialStep& step) {
    // The source changes before the tracking, so this step's own start already goes to the new
    // one. Steps without tracking data keep the source as it is.
    if (const auto* data = As<ITrackingDataTutorialComponent>(step.Action()))
        _currentAdditionalDataSource =
            data->ClearAdditionalTrackingData() ? nullptr : data->AdditionalTrackingDataSource();
    Track(&Source::OnStepStarted, tutorial, step);
}

void EventTrackerTutorialObserver::OnStepCompleted(ITutorial& tutorial, ITutorialStep& step) {
    Track(&Source::OnStepCompleted, tutorial, step);
}

void EventTrackerTutorialObserver::OnCompleted(ITutorial& tutorial) {
    Track(&Source::OnCompleted, tutorial);
    // Cleared only after the tracking, so the completion still goes to the step's source.
    _currentAdditionalDataSource = nullptr;
}

void EventTrackerTutorialObserver::OnReset(ITutorial& tutorial) { Track(&Source::OnReset, tutorial); }

void EventTrackerTutorialObserver::VisitFields(FieldVisitor& fields) {
    fields.Field("additionalDataSource", _additionalDataSource);
}

} // namespace Brindle::Tutorial
