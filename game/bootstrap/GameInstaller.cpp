#include "game/bootstrap/GameInstaller.h"

#include "game/absent/AbsentInstaller.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/bootstrap/loading/GameLoaderInstaller.h"
#include "game/cosmetics/VanityManagerInstaller.h"
#include "game/map/MapInstaller.h"
#include "game/map/MenusInstaller.h"
#include "game/model/ModelInstallers.h"
#include "game/rewards/RewardsInstaller.h"
#include "game/services/GameSocialInstaller.h"
#include "game/tracking/TrackingManagerInstaller.h"
#include "game/ui/GameUiKitInstaller.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

// Sections, features and listeners of equal priority take their turns in this order.
void GameInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Install<GameModelInstaller>();
    container.Install<GameSocialInstaller>();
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
    container.Install<MenusInstaller>();
    container.Install<AbsentInstaller>();
}

void GameInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("initialJsonGameResource", Settings.InitialJsonGameResource);
    fields.Field("initialJsonConfigVersionResource", Settings.InitialJsonConfigVersionResource);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
