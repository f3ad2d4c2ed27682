/*
 * Sends a numbered funnel event for each step of the loading that finishes, if the player had not
 * registered when the first one did. Init hooks it to the manager's finished event and to the
 * restart event. The first finished step decides whether to track and sets the number; later ones
 * keep to that decision and count on. A restart clears it.
 */
#include "framework/startup/LoadingManagerFunnelTracker.h"

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/ILoadingManager.h"

#include "engine/base/Fields.h"

namespace Brindle::GameLoading {

void LoadingManagerFunnelTracker::Settings::VisitFields(FieldVisitor& fields) {
    fields.Field("stepLength", StepLength);
    fields.Field("startingId", StartingId);
    fields.Field("increment", Increment);
}

void LoadingManagerFunnelTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_loadingManager);
    injector.Required(_eventTracker);
    injector.Optional(_userService); // without a backend nobody registers
    injector.Required(_appEvents);
    injector.Initializer<&LoadingManagerFunnelTracker::Init>(this);
}

void LoadingManagerFunnelTracker::Init() {
    _loadingManager->OperationFinishedEvent().Add(Bind<&LoadingManagerFunnelTracker::OnOperationFinishedEvent>(this));
    _appEvents->GameWillRestart().Add(Bind<&LoadingManagerFunnelTracker::OnGameWillRestart>(this));
}

void LoadingManagerFunnelTracker::Dispose() {
    _loadingManager->OperationFinishedEvent().Remove(
        Bind<&LoadingManagerFunnelTracker::OnOperationFinishedEvent>(this));
    _appEvents->GameWillRestart().Remove(Bind<&LoadingManagerFunnelTracker::OnGameWillRestart>(this));
}

void LoadingManagerFunnelTracker::OnOperationFinishedEvent(const std::string& operationName) {
    // True only for the first step since the start or a restart. A player who registers during the
    // loading is therefore still tracked to its end.
    if (!std::exchange(_checkedUserRegistered, true)) {
        // Without a user service there is nobody to ask, and everybody counts as new.
        _trackFunnels = !_userService || !_userService->UserHasRegistered();
        _operationsCounter = _settings.StartingId;
    }
    if (!_trackFunnels)
        return;
    ServerEvents::FunnelOperation funnel;
    // Pads with zeros: with a StepLength of 7 the number 10000 becomes "0010000", and with an
    // increment of 100 the next step is "0010100".
    funnel.Step = Format("{0:D" + std::to_string(_settings.StepLength) + "}", _operationsCounter);
    funnel.Type = "Tech";
    funnel.Description = operationName;
    funnel.System = true;
    // Not waited for, so the loading doesn't depend on when the event is sent.
    _eventTracker->TrackFunnel(funnel, {}).Forget();
    _operationsCounter += _settings.Increment;
}

void LoadingManagerFunnelTracker::OnGameWillRestart() {
    // Makes the next finished step ask again and number from StartingId.
    _checkedUserRegistered = false;
    _trackFunnels = false;
}

} // namespace Brindle::GameLoading
