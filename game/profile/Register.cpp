/*
 * Makes the profile's components known to the registry under their class names, including the row
 * component that the profile popup uses for its statistics.
 */
#include "game/profile/Register.h"

#include "game/profile/EditProfilePopupController.h"
#include "game/profile/ProfilePopupController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterProfile(Registry& registry) {
    registry.Add<ProfileButtonController>("ProfileButtonController");
    registry.Add<ProfilePopupController>("ProfilePopupController");
    registry.Add<StatController>("StatController");
    registry.Add<EditProfilePopupController>("EditProfilePopupController");
}

} // namespace Lexmoor
