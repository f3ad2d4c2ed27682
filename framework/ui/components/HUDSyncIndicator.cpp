#include "framework/ui/components/HUDSyncIndicator.h"

namespace Brindle::UIComponents {

using Connectivity::ConnectivityStatus;
using Connectivity::SessionMode;

void HUDSyncIndicator::OnStart() {
    auto* watcher = _connWatcher.Resolve();
    if (!watcher) {
        Object().SetActive(false);
        return;
    }
    _connectivityChange = watcher->ConnectivityChange().Subscribe(Bind<&HUDSyncIndicator::Show>(this));
    Show(watcher->Connectivity());
}

void HUDSyncIndicator::Show(ConnectivityStatus status) {
    Object().SetActive(status != ConnectivityStatus::Connected || IsSessionOffline());
}

bool HUDSyncIndicator::IsSessionOffline() const {
    const auto* session = _sessionWatcher.Resolve();
    return session && session->Session() == SessionMode::Offline;
}

void HUDSyncIndicator::OnPointerUp(PointerData&) {
    auto* watcher = _connWatcher.Resolve();
    auto* restarter = _restarter.Resolve();
    if (watcher && restarter && watcher->Connectivity() == ConnectivityStatus::Connected && IsSessionOffline())
        restarter->RestartGame();
    else if (watcher)
        watcher->Reconnect();
}

} // namespace Brindle::UIComponents
