/*
 * Binds both event tracker interfaces to empty implementations by default, so that code asking for
 * a tracker gets one that does nothing.
 */
#include "framework/backend/events/ServerEventsSupportInstaller.h"

#include "framework/backend/events/EmptyEventTracker.h"
#include "framework/backend/events/EmptyGameEventTracker.h"

namespace Brindle::ServerEvents {

void ServerEventsSupportInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.BindDefault<IEventTracker>().ToSingle<EmptyEventTracker>();
    container.BindDefault<IGameEventTracker>().ToSingle<EmptyGameEventTracker>();
}

} // namespace Brindle::ServerEvents
