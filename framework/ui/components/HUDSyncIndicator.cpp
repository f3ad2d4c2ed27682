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
    const auto* session = _sessionWatcher.Resolve();
    const bool isOffline = session && session->Session() == SessionMode::Offline;
    Object().SetActive(status != ConnectivityStatus::Connected || isOffline);
}

void HUDSyncIndicator::OnPointerUp(PointerData&) {
    if (auto* watcher = _connWatcher.Resolve())
        watcher->Reconnect();
}

} // namespace Brindle::UIComponents
