/*
 * Turns events of the app's life into tracked events, and stamps events with foreground time. Init
 * hooks the tracking methods to the app's signals and Dispose unhooks the same ones; each passes
 * through Track, which marks it as a system event, so that EventTracker sends it by request and
 * not through the command queue. EventsHydrationService stands apart: the scheduler's updates add
 * up its time, and Hydrate writes the sum into an event's data.
 */
#include "framework/serversync/events/AppEventsTracker.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/startup/LoadingTimeHandler.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerEvents {

using AppEvents::AppSource;
using Json::JsonToken;

namespace {

const char* SourceName(const AppSource& source) {
    // Asked before the origin, so a link with applink_data counts as facebook even when it came by
    // a push notification.
    if (StringUtils::ToQueryDictionary(source.Url()).contains("applink_data"))
        return "facebook";
    switch (source.Origin()) {
    case AppEvents::AppSourceOrigin::LocalNotification:
        return "local";
    case AppEvents::AppSourceOrigin::PushNotification:
        return "push";
    case AppEvents::AppSourceOrigin::Url:
        return "url";
    case AppEvents::AppSourceOrigin::Shortcut:
        return "appshortcut";
    default:
        return "app";
    }
}

} // namespace

void AppEventsTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_eventTracker);
    injector.Required(_loadingTimeHandler);
    injector.Initializer<&AppEventsTracker::Init>(this);
}

void AppEventsTracker::Init() {
    _appEvents->ReceivedAppSource().Add(Bind<&AppEventsTracker::TrackGameOpen>(this));
    _appEvents->WillGoBackground().Add(Bind<&AppEventsTracker::TrackGameBackground>(this));
    _appEvents->GameWasLoaded().Add(Bind<&AppEventsTracker::TrackGameLoaded>(this));
    _appEvents->GameWillRestart().Add(Bind<&AppEventsTracker::TrackGameRestart>(this));
    // The services that add to events may not be ready before the next frame.
    MainThread::Post([this, life = _life.Token()] {
        // The posted call may run after Dispose, when this may be gone; the token is the lambda's
        // own and tells it so.
        if (!life.IsCancelled())
            TrackGameStart();
    });
}

void AppEventsTracker::Dispose() {
    _life.Cancel();
    _appEvents->ReceivedAppSource().Remove(Bind<&AppEventsTracker::TrackGameOpen>(this));
    _appEvents->WillGoBackground().Remove(Bind<&AppEventsTracker::TrackGameBackground>(this));
    _appEvents->GameWasLoaded().Remove(Bind<&AppEventsTracker::TrackGameLoaded>(this));
    _appEvents->GameWillRestart().Remove(Bind<&AppEventsTracker::TrackGameRestart>(this));
}

void AppEventsTracker::Track(const std::string& eventName, const JsonToken& data) {
    _eventTracker->Track(eventName, data, TrackOptions::System);
}

void AppEventsTracker::TrackGameStart() {
    Track("game.start", nullptr);
    Track("game.loading", nullptr);
}

void AppEventsTracker::TrackGameLoaded() {
    // The flag is never set back, so a second GameWasLoaded tracks nothing.
    if (std::exchange(_gameLoadedTracked, true))
        return;
    JsonToken data = JsonToken::object();
    // A time of zero or less is left out; the data are then {}.
    if (_loadingTimeHandler->Time() > 0)
        data["time"] = _loadingTimeHandler->Time();
    Track("game.loaded", data);
}

void AppEventsTracker::TrackGameOpen(const AppSource& source) {
    if (source.OpenedApp())
        Track("game.open", {{"origin", EventTrackerAppSourceExtension::ToEventTrackerOriginData(source)}});
}

void AppEventsTracker::TrackGameBackground() { Track("game.background", nullptr); }

void AppEventsTracker::TrackGameRestart() { Track("game.restart", nullptr); }

JsonToken EventTrackerAppSourceExtension::ToEventTrackerOriginData(const AppSource& source) {
    // The query of the parameters takes the place of an empty link, and either goes through
    // MaskSecrets before it is tracked.
    return {{"source", SourceName(source)},
            {"detail", AppSource::MaskSecrets(source.Url().empty() ? source.ParametersQuery() : source.Url())}};
}

void EventsHydrationService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_updateScheduler);
    injector.Initializer<&EventsHydrationService::Init>(this);
}

void EventsHydrationService::Init() { _updateScheduler->Add(this); }

void EventsHydrationService::Dispose() { _updateScheduler->Remove(this); }

void EventsHydrationService::Hydrate(const std::string&, JsonToken& data) {
    // Doesn't overwrite: an event that brings its own foreground_time keeps it. The data must be
    // an object or null, or emplace throws.
    data.emplace(ParamNameForegroundTime, ForegroundTime);
}

} // namespace Brindle::ServerEvents
