#pragma once

// Saves the game at any moment, for a kill in any frame to find. What the player is given or pays stands in the same
// save as what it is for: a kill between the two would cost them one of them, or give it twice.

#include "game/model/resources/ResourcePool.h"

#include "engine/base/Event.h"

#include <string>

namespace Engine {
class Random;
}

namespace Lexmoor::Autoplay {

class Saves {
public:
    /// Once the game has its services.
    void ListenToGame();
    /// Raises a `Failure` at a payment that comes before or after its reason.
    void WatchFrame(PlayerModel& player, Random& chance);

private:
    // The last save: the resources, and all but what follows from them.
    ResourcePool _owned;
    std::string _notes;
    Subscription _payments;
};

} // namespace Lexmoor::Autoplay
