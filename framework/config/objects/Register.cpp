/*
 * Enters the migrations list in the given registry, under the name by which it is made.
 */
#include "framework/config/objects/Register.h"

#include "framework/config/objects/Migrations.h"

#include "engine/assets/Registry.h"

namespace Brindle::GameData {

void RegisterConfigObjects(Registry& registry) {
    registry.Add<GameDataUserMigration::MigrationsListConfig>("MigrationsListConfig");
}

} // namespace Brindle::GameData
