#pragma once

#include "framework/Forward.h"

namespace Brindle::GameDataUserMigration {

/// Brings what an earlier version of the game saved up to date.
class IGameDataUserMigrationService {
public:
    virtual ~IGameDataUserMigrationService() = default;

    // Around the moment in which the game's managers get the data.
    virtual void TriggerMigrationBeforeManagers() = 0;
    virtual void TriggerMigrationAfterManagers() = 0;
};

} // namespace Brindle::GameDataUserMigration
