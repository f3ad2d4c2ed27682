#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <vector>

namespace Brindle::GameManagers {

class IGameManager;

/// Hands the game's data to its managers.
class IGameManagersService {
public:
    virtual ~IGameManagersService() = default;

    virtual void Initialize(std::vector<IGameManager*> managers) = 0;
    /// Over when all managers are ready; fails with the first one that fails.
    virtual Task<> OnGameDataAvailable() = 0;
};

} // namespace Brindle::GameManagers
