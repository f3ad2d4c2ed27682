#include "game/events/EventsInstaller.h"

#include "game/events/screen/EventsScreenManager.h"

namespace Lexmoor {

void EventsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<EventsScreenManager>().ToSingle();
    container.Bind<IMenuAlertSource>().ToLookup<EventsScreenManager>();
    container.Bind<IPopupInserterSource>().ToLookup<EventsScreenManager>();
}

} // namespace Lexmoor
