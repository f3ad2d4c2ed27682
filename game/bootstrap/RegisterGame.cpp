/*
 * Fills the current registry with the types of the framework and of each game module, by handing
 * the same registry to one register function after another. The two installers at the end are
 * added directly under their names. A module whose function isn't called here stays unknown to the
 * registry, even if its code is linked in.
 */
#include "game/bootstrap/RegisterGame.h"

#include "game/adverts/Register.h"
#include "game/board/Register.h"
#include "game/bootstrap/GameInstaller.h"
#include "game/bootstrap/session/GameServicesInstaller.h"
#include "game/collections/Register.h"
#include "game/cosmetics/Register.h"
#include "game/duels/Register.h"
#include "game/engagement/Register.h"
#include "game/events/Register.h"
#include "game/extras/Register.h"
#include "game/features/Register.h"
#include "game/hud/Register.h"
#include "game/loading/Register.h"
#include "game/map/Register.h"
#include "game/minigames/Register.h"
#include "game/model/Register.h"
#include "game/modes/Register.h"
#include "game/profile/Register.h"
#include "game/rewards/Register.h"
#include "game/settings/Register.h"
#include "game/social/Register.h"
#include "game/store/Register.h"
#include "game/tracking/Register.h"
#include "game/tutorials/Register.h"
#include "game/ui/Register.h"
#include "game/ui/startup/StartScene.h"

#include "framework/keystone/RegisterKeystone.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterGame() {
    // Whichever registry is current at the time of the call gets everything, so it has to be set
    // up before.
    Registry& registry = Registry::Current();
    RegisterKeystone(registry);

    RegisterModel(registry);
    RegisterTracking(registry);
    RegisterGameUi(registry);
    RegisterStartScene(registry);
    RegisterCosmetics(registry);
    RegisterRewards(registry);
    RegisterModes(registry);
    RegisterHud(registry);
    RegisterBoard(registry);
    RegisterMap(registry);
    RegisterSettings(registry);
    RegisterProfile(registry);
    RegisterLoading(registry);
    RegisterGameTutorials(registry);
    RegisterSocial(registry);
    RegisterStore(registry);
    RegisterAdverts(registry);
    RegisterEvents(registry);
    RegisterFeatures(registry);
    RegisterCollections(registry);
    RegisterMinigames(registry);
    RegisterDuels(registry);
    RegisterExtras(registry);
    RegisterEngagement(registry);
    // The string is the name the type is looked up by. It is independent of the class name, so
    // renaming the class must leave it alone if existing assets are to find it.
    registry.Add<GameInstaller>("GameInstaller");
    registry.Add<GameServicesInstaller>("GameServicesInstaller");
}

} // namespace Lexmoor
