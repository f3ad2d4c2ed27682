/*
 * Keeps an indicator visible while the connection is down or the session is offline. OnStart
 * subscribes to changes and applies the present status once, since it would otherwise wait for the
 * next change. A tap runs TryAgain, which tries to reconnect up to twice and, on success, turns to
 * the restarter.
 */
#include "framework/ui/components/HUDSyncIndicator.h"

namespace Brindle::UIComponents {

using Connectivity::ConnectivityStatus;
using Connectivity::SessionMode;

namespace {

constexpr double kConnectSeconds = 1;

} // namespace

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
    // A connection alone does not hide it: Connected with an offline session still shows the
    // object, so that it can be tapped.
    Object().SetActive(status != ConnectivityStatus::Connected || IsSessionOffline());
}

bool HUDSyncIndicator::IsSessionOffline() const {
    const auto* session = _sessionWatcher.Resolve();
    return session && session->Session() == SessionMode::Offline;
}

void HUDSyncIndicator::OnPointerUp(PointerData&) { TryAgain().Forget(); }

Task<> HUDSyncIndicator::TryAgain() {
    auto* watcher = _connWatcher.Resolve();
    if (!watcher)
        co_return;
    bool isThere = co_await watcher->Reconnect();
    if (!isThere) { // the first try may only have opened the connection anew
        co_await Delay(kConnectSeconds);
        isThere = co_await watcher->Reconnect();
    }
    if (auto* restarter = _restarter.Resolve(); restarter && isThere)
        restarter->RestartUnasked(Bind(this, [=, this] {
            // A function rather than a value, so it sees the session and the connection as they
            // are when it is called.
            return IsSessionOffline() && watcher->Connectivity() == ConnectivityStatus::Connected;
        }));
}

} // namespace Brindle::UIComponents
