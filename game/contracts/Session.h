#pragma once

#include "game/Forward.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

/// The login failed, and the player goes on with what the device has stored.
inline bool IsSessionOffline() {
    const auto* watcher = FindService<Connectivity::ISessionWatcher>();
    return watcher && watcher->Session() == Connectivity::SessionMode::Offline;
}

/// Logged in, and the server answers now. Open screens follow `IConnectivityWatcher::ConnectivityChange`: a session
/// begins or ends only with a restart.
inline bool CanUseServer() {
    const auto* watcher = FindService<Connectivity::IConnectivityWatcher>();
    return !IsSessionOffline() && watcher && watcher->Connectivity() == Connectivity::ConnectivityStatus::Connected;
}

} // namespace Lexmoor
