#pragma once

// Fast play: a new player goes from level to level, and meets the map only at the end of the first world.

#include "game/model/Forward.h"

namespace Engine {
class SceneObject;
}

namespace Lexmoor {

class GameFlowHelper {
public:
    static bool IsSagaMapDisabled(const PlayerModel& player, bool endLevelPopup = false);
    static bool IsFastPlayActive(const PlayerModel& player);

    // The button that leads from a level to the map.
    static void HandleLevelBackButton(SceneObject& backButton, const PlayerModel& player);
    static void ActivateLevelBackButtonFromTutorial(SceneObject& backButton, bool visible);
};

} // namespace Lexmoor
