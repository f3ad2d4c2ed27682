#pragma once

#include "game/Forward.h"

#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/base/Event.h"

namespace Lexmoor {

/// A screen is shown while the shop is open, and the player has come as far as the tutorial global
/// "min_level_for_shop" says.
class IsShopTutorialActiveTrigger : public Tutorial::TutorialComponent {
public:
    void Start() override;
    void Reset() override;

private:
    Subscription _screenShown;
};

} // namespace Lexmoor
