/*
 * Runs a session named "Foreground" from the moment the game is loaded or comes back until it
 * leaves, restarts or quits. The app's events drive it all: Init subscribes to them, and the
 * handlers end in StartSession or StopSession.
 */
#include "framework/runtime/device/monitoring/AppForegroundSessionHandler.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/device/monitoring/SessionService.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::Monitoring {

void AppForegroundSessionHandler::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_sessionService);
    injector.Required(_appEvents);
    // Init uses both services, so it depends on the two requests above.
    injector.Initializer<&AppForegroundSessionHandler::Init>(this);
}

void AppForegroundSessionHandler::Init() {
    using Self = AppForegroundSessionHandler;
    _appEvents->WillGoBackground().Add(Bind<&Self::StopSession>(this));
    _appEvents->WasOnBackground().Add(Bind<&Self::OnWasOnBackground>(this));
    _appEvents->GameWasLoaded().Add(Bind<&Self::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(Bind<&Self::OnGameWillRestart>(this));
    _appEvents->ApplicationQuit().Add(Bind<&Self::StopSession>(this));
}

void AppForegroundSessionHandler::OnGameWasLoaded() {
    _gameWasLoaded = true;
    StartSession();
}

void AppForegroundSessionHandler::OnWasOnBackground() {
    // A return to the foreground before the game is loaded starts nothing; OnGameWasLoaded does it
    // later.
    if (_gameWasLoaded)
        StartSession();
}

void AppForegroundSessionHandler::OnGameWillRestart() {
    _gameWasLoaded = false;
    StopSession();
}

void AppForegroundSessionHandler::StartSession() {
    // Ends a session that still runs, so two starts in a row never overlap.
    StopSession();
    _session = _sessionService->Create("Foreground");
    _session->Start();
}

void AppForegroundSessionHandler::StopSession() {
    // The member is emptied first, so a second stop, such as quitting from the background, does
    // nothing.
    if (const auto session = std::exchange(_session, nullptr))
        session->Stop();
}

} // namespace Brindle::Monitoring
