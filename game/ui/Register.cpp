#include "game/ui/Register.h"

#include "game/ui/popups/UserAgreementWords.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterGameUi(Registry& registry) {
    registry.Add<UserAgreementViewControllerWords>("UserAgreementViewControllerWords");
}

} // namespace Lexmoor
