#include "game/modes/Register.h"

#include "game/modes/ButtonBadges.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterModes(Registry& registry) {
    registry.Add<AlertVisualController>("AlertVisualController");
    registry.Add<ButtonLockVisualController>("ButtonLockVisualController");
    registry.Add<UserAgreementCloseButtonHandler>("UserAgreementCloseButtonHandler");
    registry.Add<UserAgreementTextModifier>("UserAgreementTextModifier");
}

} // namespace Lexmoor
