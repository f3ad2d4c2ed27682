#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

namespace Brindle::GameData {
class BaseGameConfig;
class BaseGameModel;
} // namespace Brindle::GameData

namespace Brindle::GameManagers {

/// A service bound under this key gets the game's data during the start-up, as soon as the login has loaded it.
class IGameManager {
public:
    virtual ~IGameManager() = default;

    virtual Task<> OnGameDataLoaded(GameData::BaseGameConfig& config, GameData::BaseGameModel& model) = 0;
    /// Every other manager has its data, too.
    virtual Task<> OnAllManagersLoaded() = 0;
    /// The data goes, as the game restarts or the start is tried again: once for each `OnGameDataLoaded`, also for one
    /// that has failed or is still at work.
    virtual void OnGameDataCleanup() = 0;
};

} // namespace Brindle::GameManagers
