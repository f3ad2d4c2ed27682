#pragma once

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/scene/Component.h"
#include "engine/ui/input/Handlers.h"

namespace Brindle::UIComponents {

/// Is seen while the game has no connection, and tries again when it is tapped: when the server answers, an offline
/// session ends with a restart. Its object needs a `Button` as well, which takes the press.
class HUDSyncIndicator : public Component, public IPointerUpHandler {
public:
    void OnStart() override;
    void OnPointerUp(PointerData& pointer) override;

private:
    void Show(Connectivity::ConnectivityStatus status);
    Task<> TryAgain();
    bool IsSessionOffline() const;

    Dependency::ServiceLazyResolve<Connectivity::IConnectivityWatcher> _connWatcher;
    Dependency::ServiceLazyResolve<Connectivity::ISessionWatcher> _sessionWatcher;
    Dependency::ServiceLazyResolve<AppEvents::IRestarter> _restarter;
    Subscription _connectivityChange;
};

} // namespace Brindle::UIComponents
