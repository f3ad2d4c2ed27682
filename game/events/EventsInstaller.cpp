/*
 * Binds the services of the events: the screen, skins, level events, tournaments and their ranking
 * bots, with the daily puzzles left to an installer of their own. Classes that serve several
 * interfaces are bound once and then looked up under each interface, so that all users share one
 * object and its state.
 */
#include "game/events/EventsInstaller.h"

#include "game/events/daily/DailyPuzzlesInstaller.h"
#include "game/events/levels/EventsPopupController.h"
#include "game/events/model/EventsModel.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/skins/EventSkinManager.h"
#include "game/events/skins/EventsSkinsModel.h"
#include "game/events/tournament/EventsButtonController.h"
#include "game/events/tournament/EventsRankingBotsModel.h"
#include "game/events/tournament/TournamentEventCardController.h"
#include "game/events/tournament/TournamentService.h"

namespace Lexmoor {

void EventsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<EventsScreenManager>().ToSingle();
    // A lookup leads to the manager bound above. Another ToSingle would risk a second manager with
    // a state of its own.
    container.Bind<IMenuAlertSource>().ToLookup<EventsScreenManager>();
    container.Bind<IPopupInserterSource>().ToLookup<EventsScreenManager>();
    container.Install<DailyPuzzlesInstaller>();
    container.Bind<EventSkinManager>().ToSingle();
    container.Bind<IEventSkinManager>().ToLookup<EventSkinManager>();
    BindConfigSection<EventsSkinsModel>(container);
    container.Bind<IEventsSkinsModel>().ToLookup<EventsSkinsModel>();

    BindConfigSection<EventsModel>(container);
    container.Bind<IEventsModel>().ToLookup<EventsModel>();
    BindPlayerSection<PlayerEventsModel>(container);
    // The same interface is bound again for the tournaments below, so whoever uses it has to take
    // a list of providers and not just one.
    container.Bind<IEventCardProvider>().ToSingle<LevelEventCardProvider>();

    BindConfigSection<EventsRankingBotsConfig>(container);
    BindPlayerSection<EventsRankingBotsModel>(container); // before the ranking, among which they stand
    BindPlayerSection<TournamentService>(container);
    container.Bind<CustomDataParser>().ToSingle<TournamentParser>();
    // The three lookups need the TournamentService bound above as a player section; they create
    // nothing themselves.
    container.Bind<ITournamentModeSource>().ToLookup<TournamentService>();
    container.Bind<ITournamentPreviewController>().ToLookup<TournamentService>();
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<TournamentService>();
    container.Bind<IEventCardProvider>().ToSingle<TournamentCardProvider>();
    container.Bind<IEndLevelWidgetSource>().ToSingle<EventsButtonSource>();
}

} // namespace Lexmoor
