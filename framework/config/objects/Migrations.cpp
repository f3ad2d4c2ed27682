/*
 * Dates each migration, sorts the list from old to new and finds ids that occur twice. Equal sort
 * keys may end up in either order, because the sort isn't stable.
 */
#include "framework/config/objects/Migrations.h"

#include <algorithm>

namespace Brindle::GameDataUserMigration {

AppVersion MigrationConfig::CreatedAtVersion() const {
    const AppVersion version(_createdAtVersion);
    // Text that parses to the default version without spelling it as ToString does counts as
    // 1.0.0; text that does spell it keeps that version.
    return version == AppVersion() && _createdAtVersion != version.ToString() ? AppVersion("1.0.0") : version;
}

void MigrationConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("_id", Id);
    fields.Field("_createdAtVersion", _createdAtVersion);
    fields.Field("_enabled", Enabled);
    BaseConfig::VisitFields(fields);
}

void MigrationsListConfig::InitData() {
    // Of equal versions the one with fewer numbers is older: 1.2 comes before 1.2.0.
    std::ranges::sort(Migrations(), {}, [](const auto& migration) {
        const AppVersion version = migration->CreatedAtVersion();
        return std::pair(version, std::ranges::count(version.ToString(), '.'));
    });
}

// Counts every id over the whole list, so the result is the first repeated one in list order.
std::optional<std::string> MigrationsListConfig::FindRepeated() const {
    for (const auto& migration : _migrations.Configs)
        if (std::ranges::count(_migrations.Configs, migration->Id, [](const auto& other) { return other->Id; }) > 1)
            return migration->Id;
    return std::nullopt;
}

void MigrationsListConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("_migrations", _migrations);
    BaseConfig::VisitFields(fields);
}

} // namespace Brindle::GameDataUserMigration
