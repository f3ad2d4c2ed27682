/*
 * Enters the user agreement popup's two components into the registry, each under a string equal to
 * its class name.
 */
#include "game/modes/Register.h"

#include "game/modes/popups/UserAgreementPopupInserter.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterModes(Registry& registry) {
    registry.Add<UserAgreementCloseButtonHandler>("UserAgreementCloseButtonHandler");
    registry.Add<UserAgreementTextModifier>("UserAgreementTextModifier");
}

} // namespace Lexmoor
