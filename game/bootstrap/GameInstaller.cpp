/*
 * Puts the game together by installing the installers of its parts into one container, in a fixed
 * order. Most are named by type alone, while the loader and the duels are given settings that this
 * installer holds. VisitFields opens those settings to a field visitor, so they have to be filled
 * before InstallBindings hands them on.
 */
#include "game/bootstrap/GameInstaller.h"

#include "game/adverts/AdvertsInstaller.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/bootstrap/loading/GameLoaderInstaller.h"
#include "game/collections/CollectionsInstaller.h"
#include "game/cosmetics/VanityManagerInstaller.h"
#include "game/engagement/EngagementInstaller.h"
#include "game/errors/ErrorsInstaller.h"
#include "game/events/EventsInstaller.h"
#include "game/extras/ExtrasInstaller.h"
#include "game/features/FeaturesInstaller.h"
#include "game/map/MapInstaller.h"
#include "game/minigames/MinigamesInstaller.h"
#include "game/model/ModelInstallers.h"
#include "game/profile/ProfileInstaller.h"
#include "game/rewards/RewardsInstaller.h"
#include "game/services/GameSocialInstaller.h"
#include "game/settings/SettingsInstaller.h"
#include "game/social/SocialInstaller.h"
#include "game/store/StoreInstaller.h"
#include "game/tracking/TrackingManagerInstaller.h"
#include "game/ui/GameUiKitInstaller.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

// Sections, features and listeners of equal priority take their turns in this order.
void GameInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Moving a line compiles just as well but changes who comes first among equal priorities, so a
    // new installer's place in the list matters.
    container.Install<GameModelInstaller>();
    container.Install<GameSocialInstaller>();
    // Made here and passed as an object, because it needs the settings in its constructor. The
    // duels below are installed the same way.
    container.Install(std::make_shared<GameLoaderInstaller>(Settings));
    container.Install<EconomyInstaller>();
    container.Install<DictionaryInstaller>();

    container.Install<LevelManagerInstaller>();
    container.Install<GameUiKitInstaller>();

    // The features.
    container.Install<TrackingManagerInstaller>();
    container.Install<VanityManagerInstaller>();
    container.Install<RewardsInstaller>();

    container.Install<MapInstaller>();
    container.Install<FireflyInstaller>();
    container.Install<ErrorsInstaller>();
    container.Install<SettingsInstaller>();
    container.Install<ProfileInstaller>();

    container.Install<SocialInstaller>();
    container.Install<StoreInstaller>();
    container.Install<AdvertsInstaller>();
    // Before the features: a duel's tokens take their tiles first, since the two players' features differ.
    container.Install(std::make_shared<DuelsInstaller>(Duels));
    container.Install<EventsInstaller>();
    container.Install<FeaturesInstaller>();
    container.Install<CollectionsInstaller>();
    container.Install<MinigamesInstaller>();
    container.Install<ExtrasInstaller>();
    container.Install<EngagementInstaller>();
}

// The strings are the names under which a visitor knows the values, apart from the member names:
// renaming a member leaves them as they are, renaming a string doesn't. The two resource names are
// listed singly, the duels' settings as one field, and the base class adds its own fields last.
void GameInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("initialJsonGameResource", Settings.InitialJsonGameResource);
    fields.Field("initialJsonConfigVersionResource", Settings.InitialJsonConfigVersionResource);
    fields.Field("duels", Duels);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
