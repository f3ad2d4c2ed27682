#include "framework/serversync/events/ServerEventsInstaller.h"

#include "framework/backend/events/EmptyGameEventTracker.h"
#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/serversync/events/AppEventsTracker.h"
#include "framework/serversync/events/EventTracker.h"
#include "framework/serversync/events/OfflineEventsService.h"
#include "framework/serversync/taxonomy/TaxonomyServices.h"

#include "engine/base/Fields.h"

namespace Brindle::ServerEvents {

using Dependency::IDisposable;

namespace {

// The lookup adds the same object to the IEventHydrater bindings, of which EventTracker holds a
// list, so a further hydrater needs only another call of this.
template <class T>
void BindHydrater(Dependency::IBindingContainer& container) {
    container.Bind<T>().ToSingle();
    container.Bind<IEventHydrater>().ToLookup<T>();
}

} // namespace

void ServerEventsInstaller::OfflineEventsData::VisitFields(FieldVisitor& fields) {
    fields.Field("allowPackets", AllowPackets);
    fields.Field("allowTracks", AllowTracks);
}

void ServerEventsInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", UseEmpty);
    fields.Field("offlineEvents", OfflineEvents);
    fields.Field("eventBreadcrumbs", EventBreadcrumbs);
}

void ServerEventsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Returns before the installer is bound as IInitializable, so this branch doesn't register
    // Initialize, whose startup tracker has no binding here.
    if (Settings.UseEmpty) {
        container.Bind<IGameEventTracker>().ToSingle<EmptyGameEventTracker>();
        container.Bind<IOfflineEventsService>().ToSingle<EmptyOfflineEventsService>();
        return;
    }
    container.Bind<IInitializable>().ToInstance(this);
    BindTracker(container);

    BindHydrater<EventsHydrationService>(container);
    container.Bind<IDisposable>().ToLookup<EventsHydrationService>();
    BindHydrater<TaxonomyEventValidityHydrationService>(container);
    BindHydrater<GameTaxonomyHydrationService>(container);
    container.BindDefault<IGameTaxonomyProvider>().ToSingle<BaseTaxonomyProvider>();

    container.Bind<AppEventsTracker>().ToSingle();
    container.Bind<IDisposable>().ToLookup<AppEventsTracker>();
    container.Listen<IEventTracker>().ThenResolve<AppEventsTracker>();
    container.Bind<ITaxonomyStartupEventsTracker>().ToSingle<TaxonomyStartupEventsTracker>();
    container.BindDefault<ITaxonomyStartupItemsProvider>().ToSingle<TaxonomyDefaultStartupItemsProvider>();
}

void ServerEventsInstaller::BindTracker(Dependency::IBindingContainer& container) {
    // The callback reads Settings when the tracker is created, not now, so the installer must
    // still exist then. The offline service below takes a copy of its settings at binding time
    // instead.
    container.Bind<EventTracker>().ToSingle([this](auto&, EventTracker& tracker) {
        // These travel by request, so their copies on the device depend on allowTracks, not on
        // allowPackets.
        tracker.UnauthorizedEvents = {"game.start",  "game.open",    "game.background", "game.loading",
                                      "game.loaded", "game.restart", "errors.*"};
        tracker.EventBreadcrumbs = Settings.EventBreadcrumbs;
    });
    container.Bind<IDisposable>().ToLookup<EventTracker>();
    container.Bind<IEventTracker>().ToLookup<EventTracker>();
    container.Bind<IGameEventTracker>().ToLookup<EventTracker>();
    container.Bind<IEventTrackerErrors>().ToLookup<EventTracker>();
    GRPC::BindGrpcClient<GRPC::TrackServiceClient>(container);

    container.Bind<OfflineEventsService>().ToMethod([allowed = Settings.OfflineEvents] {
        return std::make_unique<OfflineEventsService>(allowed.AllowPackets, allowed.AllowTracks);
    });
    container.Bind<IOfflineEventsService>().ToLookup<OfflineEventsService>();
    // Through this lookup a login reaches the same object that holds the copies, which then
    // changes to the new user's folder.
    container.Bind<Login::ILoginUserListener>().ToLookup<OfflineEventsService>();
    GRPC::BindGrpcClient<GRPC::OfflineServiceClient>(container);
}

void ServerEventsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The result is dropped on purpose: resolving is what creates the tracker.
    container.Resolve<ITaxonomyStartupEventsTracker>();
}

} // namespace Brindle::ServerEvents
