/*
 * Wires the daily puzzles and their stickers into the game by two separate routes. InstallBindings
 * fills the dependency container with config sections, the player's section and the calendar
 * button's source, while RegisterDailyPuzzles adds the component types to the registry by name.
 * Neither function calls the other, so a new model belongs in the first and a new component in the
 * second.
 */
#include "game/events/daily/DailyPuzzlesInstaller.h"

#include "game/events/daily/CalendarButtonController.h"
#include "game/events/daily/CalendarController.h"
#include "game/events/daily/CalendarViewFiller.h"
#include "game/events/daily/DailyPuzzleEndLevelPopupController.h"
#include "game/events/daily/DailyPuzzleGoalController.h"
#include "game/events/stickers/StickerPopup.h"
#include "game/events/stickers/StickersScrollList.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/ui/layout/GridLayout.h"

namespace Lexmoor {

void DailyPuzzlesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindConfigSection<DailyPuzzleCollection>(container);
    BindConfigSection<StickersModelCollection>(container);
    BindPlayerSection<PlayerDailyPuzzleModel>(container);
    // A second way to the player section bound above, not a second section: records changed
    // through one type must show through the other.
    container.Bind<IDailyPuzzle>().ToLookup<PlayerDailyPuzzleModel>();
    container.Bind<CalendarButtonSource>().ToSingle();
    container.Bind<IMapWidgetSource>().ToLookup<CalendarButtonSource>();
}

void RegisterDailyPuzzles(Registry& registry) {
    // The strings repeat the class names, but the compiler does not tie the two together. Renaming
    // a class leaves its string as it was.
    registry.Add<CalendarButtonController>("CalendarButtonController");
    registry.Add<CalendarController>("CalendarController");
    registry.Add<CalendarDayController>("CalendarDayController");
    registry.Add<CalendarIconController>("CalendarIconController");
    registry.Add<CalendarPopupTutorialController>("CalendarPopupTutorialController");
    registry.Add<CalendarViewFiller>("CalendarViewFiller");
    registry.Add<DailyPuzzleEndLevelPopupController>("DailyPuzzleEndLevelPopupController");
    registry.Add<DailyPuzzleGoalController>("DailyPuzzleGoalController");
    registry.Add<StickerController>("StickerController");
    registry.Add<StickerPopup>("StickerPopup");
    registry.Add<StickersScrollList>("StickersScrollList");
    registry.Add<TodaysLandscape>("TodaysLandscape");
}

} // namespace Lexmoor
