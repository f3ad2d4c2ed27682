/*
 * Binds the profile's tracking interface and its avatar listener, each to a single shared
 * instance, when the container is set up.
 */
#include "game/profile/ProfileInstaller.h"

#include "game/profile/ProfileTrackingManager.h"

namespace Lexmoor {

void ProfileInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IProfileTrackingManager>().ToSingle<ProfileTrackingManager>();
    container.Bind<IVanityAvatarListener>().ToSingle<ProfileAvatarListener>();
}

} // namespace Lexmoor
