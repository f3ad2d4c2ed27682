#include "game/absent/Register.h"

#include "game/modes/ButtonBadges.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

/// For the button of a page whose feature the game lacks.
class AbsentFeatureLock : public ButtonLockController {
public:
    bool IsUnlocked() const override { return false; }
};

} // namespace

void RegisterAbsent(Registry& registry) { registry.Add<AbsentFeatureLock>("AbsentFeatureLock"); }

} // namespace Lexmoor
