/*
 * Sets up the container for tracking and defines the hydrater that adds the language to event
 * data. The tracking manager and the two small trackers are bound as singles, and their interfaces
 * look up those bindings, so callers of either kind reach the same object.
 */
#include "game/tracking/TrackingManagerInstaller.h"

#include "game/model/player/PlayerModel.h"
#include "game/tracking/SmallTrackers.h"
#include "game/tracking/TrackingManager.h"

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/core/json/JsonToken.h"
#include "framework/dependency/Service.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

/// Every event, whoever sends it, says in which language the player's puzzles are.
class LanguageHydrater : public Object, public ServerEvents::IEventHydrater {
public:
    void Hydrate(const std::string&, Json::JsonToken& data) override {
        // Set at the top level of the data, apart from the "language" inside the offer popups'
        // "popup", which is the active interface language.
        data["language"] = Service<PlayerModel>().CampaignLanguage();
    }
};

} // namespace

void TrackingManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<TrackingManager>().ToSingle();
    // A lookup and not a second single, because the manager holds the funnel id and source:
    // purchase callbacks must reach the instance on which the offer or shop set them.
    container.Bind<ITrackingManagerResourcesModified>().ToLookup<TrackingManager>();
    container.Bind<IMarketingFlagSender>().ToLookup<TrackingManager>();
    container.Bind<Purchase::IPurchasePhaseListener>().ToLookup<TrackingManager>();
    container.Bind<ServerEvents::IEventHydrater>().ToSingle<LanguageHydrater>();

    container.Bind<GameRestartTrackingManager>().ToSingle();
    container.Bind<IGameRestartTracker>().ToLookup<GameRestartTrackingManager>();
    container.Bind<EventsTrackingManager>().ToSingle();
}

} // namespace Lexmoor
