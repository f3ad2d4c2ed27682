/*
 * Follows an offline session from its begin to the analytics event about it. The record lives in
 * `_current` while the session runs, goes to storage when the game is sent to the background or
 * restarts, and is sent from there at the next load. ConnectivityTracker is independent of this
 * and reports changes of the link as they happen.
 */
#include "framework/backend/session/OfflineSessionTracker.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <nlohmann/json.hpp>

namespace Brindle::Connectivity {

using ServerEvents::TrackOptions;

// SendSaved passes this object on unchanged, so the keys are both the stored format and the fields
// of the event.
Json::JsonToken OfflineSessionTracker::SessionData::ToJsonObject() const {
    return {{"reason", Reason},
            {"session_begin", BeginTime},
            {"session_end", EndTime},
            {"restart_suggested", RestartSuggested},
            {"connectivity", HadConnectivity}};
}

void OfflineSessionTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_eventTracker);
    injector.Required(_storage, Storage::VolatileTag);
    injector.Initializer<&OfflineSessionTracker::Init>(this);
}

void OfflineSessionTracker::Init() {
    _appEvents->GameWasLoaded().Add(Bind<&OfflineSessionTracker::OnGameWasLoaded>(this));
    _appEvents->WillGoBackground().Add(Bind<&OfflineSessionTracker::SaveEnd>(this));
    _appEvents->WasOnBackground().Add(Bind<&OfflineSessionTracker::OnWasOnBackground>(this));
    // Before the session is reset, which forgets the connectivity.
    _appEvents->GameWillRestart().Add(1, Bind<&OfflineSessionTracker::OnGameWillRestart>(this));
}

void OfflineSessionTracker::BeginOfflineSession(const std::string& reason) {
    const std::int64_t now = TimeUtils::Timestamp();
    // Replaces an earlier record. Equal times mark a session that still runs.
    _current = {.Reason = reason, .BeginTime = now, .EndTime = now};
}

void OfflineSessionTracker::RestartSuggested() {
    if (_current)
        _current->RestartSuggested = true;
}

// Holds the latest status, not whether there ever was a connection: Disconnected and Unknown both
// clear it.
void OfflineSessionTracker::ConnectivityChanged(ConnectivityStatus status) {
    if (_current)
        _current->HadConnectivity = status == ConnectivityStatus::Connected;
}

// SaveEnd writes nothing until the flag is set, so a session begun during this start cannot
// overwrite the older record before it is sent.
void OfflineSessionTracker::OnGameWasLoaded() {
    SendSaved().Forget();
    _isGameLoaded = true;
}

// The session goes on, but the stored copy stays in case the game never gets to save again. Begun
// at 100 and left at 160, it is stored with end 160; after the return, leaving at 300 stores 300
// under the same key.
void OfflineSessionTracker::OnWasOnBackground() {
    if (_current)
        _current->EndTime = _current->BeginTime;
}

// The save must come first, as SaveEnd does nothing without a record or with the flag cleared.
void OfflineSessionTracker::OnGameWillRestart() {
    SaveEnd();
    _current.reset();
    _isGameLoaded = false;
}

void OfflineSessionTracker::SaveEnd() {
    if (!_current || !_isGameLoaded)
        return;
    _current->EndTime = TimeUtils::Timestamp();
    _storage->SaveAsync(SavedSessionDataKey, _current->ToJsonObject()).Forget();
}

Task<> OfflineSessionTracker::SendSaved() {
    const std::optional<Json::JsonToken> saved = _storage->Load(SavedSessionDataKey);
    if (!saved || !saved->is_object())
        co_return;
    // Awaited only after the removal, which therefore does not wait for the delivery.
    const auto sent = _eventTracker->Track(EventNameOfflineSession, *saved, TrackOptions::System);
    _storage->Remove(SavedSessionDataKey); // the tracker keeps it from now on
    co_await sent;
}

void ConnectivityTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_watcher);
    injector.Required(_eventTracker);
    injector.Initializer<&ConnectivityTracker::Init>(this);
}

void ConnectivityTracker::Init() {
    _watcher->ConnectivityChange().Add(Bind<&ConnectivityTracker::OnConnectivityChange>(this));
}

// Unknown counts as not connected, so stopping the pings while Connected also sends an event with
// false.
void ConnectivityTracker::OnConnectivityChange(ConnectivityStatus status) {
    _eventTracker->Track(EventNameConnectivityChanged, {{"connected", status == ConnectivityStatus::Connected}},
                         TrackOptions::System);
}

} // namespace Brindle::Connectivity
