#include "framework/backend/events/ServerEventsSupportInstaller.h"

#include "framework/backend/events/EmptyEventTracker.h"

namespace Brindle::ServerEvents {

void ServerEventsSupportInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.BindDefault<IEventTracker>().ToSingle<EmptyEventTracker>();
}

} // namespace Brindle::ServerEvents
