/*
 * Makes the controllers of the events known to the engine's registry by name. The types range from
 * the events screen and its tutorial popup to level events, trophies, tournaments and ranking
 * lists. Tutorials and daily puzzles add theirs through functions of their own, called from here
 * with the same registry.
 */
#include "game/events/Register.h"

#include "game/events/daily/DailyPuzzlesInstaller.h"
#include "game/events/levels/EventLaunchManager.h"
#include "game/events/levels/EventsPopupController.h"
#include "game/events/screen/EventCardController.h"
#include "game/events/screen/EventsScreenController.h"
#include "game/events/tournament/EventsButtonController.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/events/tournament/TournamentEventCardController.h"
#include "game/events/tournament/TournamentEventIntroPopupController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// Each type added here goes under a string equal to its class name. The compiler doesn't tie the
// two together: renaming a class leaves the string as it was, and a misspelt string still builds.
// Whatever looks a type up by name depends on the string, so change it only together with its
// users.
void RegisterEvents(Registry& registry) {
    registry.Add<BackgroundTitleController>("BackgroundTitleController");
    registry.Add<EventsScreenController>("EventsScreenController");
    registry.Add<EventsScreenTutorialPopupController>("EventsScreenTutorialPopupController");
    registry.Add<EventsScreenButtonController>("EventsScreenButtonController");
    registry.Add<EventsScreenButtonLockController>("EventsScreenButtonLockController");
    registry.Add<EventsScreenAlertController>("EventsScreenAlertController");
    // These two calls fill the same registry, so their names must not clash with the ones added
    // here.
    RegisterEventsTutorials(registry);
    RegisterDailyPuzzles(registry);

    registry.Add<EventRewardTrophyPopupController>("EventRewardTrophyPopupController");
    registry.Add<EventsPopupController>("EventsPopupController");
    registry.Add<LevelEndEventPopup>("LevelEndEventPopup");
    registry.Add<EventsTrophiesListController>("EventsTrophiesListController");
    registry.Add<TrophyListCell>("TrophyListCell");
    registry.Add<LevelEventCardController>("LevelEventCardController");

    registry.Add<EventsButtonController>("EventsButtonController");
    registry.Add<EventsRankingButtonController>("EventsRankingButtonController");
    registry.Add<EventsRankingController>("EventsRankingController");
    registry.Add<EventsRankingListController>("EventsRankingListController");
    registry.Add<EventsRankingCellController>("EventsRankingCellController");
    registry.Add<TournamentEventCardController>("TournamentEventCardController");
    registry.Add<TournamentEventIntroPopupController>("TournamentEventIntroPopupController");
}

} // namespace Lexmoor
