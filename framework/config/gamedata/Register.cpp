/*
 * Makes the types of the configuration pipeline known to a registry, each under a fixed name, once
 * the config objects have been registered by their own function.
 */
#include "framework/config/gamedata/Register.h"

#include "framework/config/gamedata/GameDataLoader.h"
#include "framework/config/gamedata/GameDataLoaderInstaller.h"
#include "framework/config/gamedata/GameDataUserMigrationService.h"
#include "framework/config/objects/Register.h"
#include "framework/config/service/ConfigServiceInstaller.h"
#include "framework/config/tabular/TableMapping.h"

#include "engine/assets/Registry.h"

namespace Brindle::GameData {

void RegisterGameData(Registry& registry) {
    RegisterConfigObjects(registry);
    // The names are written out and not derived from the types: renaming a class leaves its
    // registered name as it is, while editing a string changes it.
    registry.Add<GameDataLoaderAsset>("GameDataLoaderAsset");
    registry.Add<Json::JsonInstaller>("JsonInstaller");
    registry.Add<Config::ConfigServiceInstaller>("ConfigServiceInstaller");
    registry.Add<TabularData::TabularDataInstaller>("TabularDataInstaller");
    registry.Add<GameDataLoaderInstaller>("GameDataLoaderInstaller");
    registry.Add<GameDataUserMigration::GameDataUserMigrationInstaller>("GameDataUserMigrationInstaller");
}

} // namespace Brindle::GameData
