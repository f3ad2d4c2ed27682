/*
 * Hands the figures of a stopped session to the event tracker as JSON.
 */
#include "framework/runtime/device/monitoring/SessionTracker.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Monitoring {

void SessionTracker::InjectMembers(Dependency::Injector& injector) { injector.Required(_eventTracker); }

void SessionTracker::OnStopped(const SessionData& sessionData) {
    // The JSON is built before the call, so the tracker does not depend on the session's data.
    // Forget means that nobody here waits for the outcome.
    _eventTracker->Track("performance.trace", sessionData.ToJsonObject(), ServerEvents::TrackOptions::System, {})
        .Forget();
}

} // namespace Brindle::Monitoring
