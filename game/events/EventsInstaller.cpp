#include "game/events/EventsInstaller.h"

namespace Lexmoor {

void EventsInstaller::InstallBindings(Dependency::IBindingContainer&) {}

} // namespace Lexmoor
