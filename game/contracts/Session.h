#pragma once

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

/// The login failed, and the player goes on with what the device has stored.
inline bool IsSessionOffline() {
    const auto* watcher = FindService<Connectivity::ISessionWatcher>();
    return watcher && watcher->Session() == Connectivity::SessionMode::Offline;
}

} // namespace Lexmoor
