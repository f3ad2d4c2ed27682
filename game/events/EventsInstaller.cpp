#include "game/events/EventsInstaller.h"

#include "game/events/daily/DailyPuzzlesInstaller.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/skins/EventsSkinsModel.h"

namespace Lexmoor {

void EventsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<EventsScreenManager>().ToSingle();
    container.Bind<IMenuAlertSource>().ToLookup<EventsScreenManager>();
    container.Bind<IPopupInserterSource>().ToLookup<EventsScreenManager>();
    container.Install<DailyPuzzlesInstaller>();
    BindConfigSection<EventsSkinsModel>(container);
    container.Bind<IEventsSkinsModel>().ToLookup<EventsSkinsModel>();
}

} // namespace Lexmoor
