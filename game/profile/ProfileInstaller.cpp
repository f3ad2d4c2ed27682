#include "game/profile/ProfileInstaller.h"

#include "game/profile/EditProfilePopupController.h"
#include "game/profile/ProfilePopupController.h"
#include "game/profile/ProfileTrackingManager.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void ProfileInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IProfileTrackingManager>().ToSingle<ProfileTrackingManager>();
    container.Bind<IVanityAvatarListener>().ToSingle<ProfileAvatarListener>();
}

void RegisterProfile(Registry& registry) {
    registry.Add<ProfileButtonController>("ProfileButtonController");
    registry.Add<ProfilePopupController>("ProfilePopupController");
    registry.Add<StatController>("StatController");
    registry.Add<EditProfilePopupController>("EditProfilePopupController");
}

} // namespace Lexmoor
