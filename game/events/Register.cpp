#include "game/events/Register.h"

#include "game/events/daily/DailyPuzzlesInstaller.h"
#include "game/events/screen/EventCardController.h"
#include "game/events/screen/EventsScreenController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterEvents(Registry& registry) {
    registry.Add<BackgroundTitleController>("BackgroundTitleController");
    registry.Add<EventsScreenController>("EventsScreenController");
    registry.Add<EventsScreenTutorialPopupController>("EventsScreenTutorialPopupController");
    registry.Add<EventsScreenButtonController>("EventsScreenButtonController");
    registry.Add<EventsScreenButtonLockController>("EventsScreenButtonLockController");
    registry.Add<EventsScreenAlertController>("EventsScreenAlertController");
    RegisterEventsTutorials(registry);
    RegisterDailyPuzzles(registry);
}

} // namespace Lexmoor
