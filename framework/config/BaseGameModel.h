#pragma once

#include "framework/Forward.h"

#include "engine/base/Asset.h"
#include "engine/base/Fields.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Brindle::GameDataUserMigration {

/// The migrations that the player has behind them.
struct MigrationsListModel {
    std::vector<std::string> MigrationsDone;
    void VisitFields(FieldVisitor& fields) { fields.Field("_migrationsDone", MigrationsDone); }
};

} // namespace Brindle::GameDataUserMigration

namespace Brindle::GameData {

/// Whose data this is.
struct PlayerInfoData {
    std::uint64_t UserId = 0;
    void VisitFields(FieldVisitor& fields) { fields.Field("UserId", UserId); }
};

/// The root of the player's saved state. A game derives its own.
class BaseGameModel : public DataAsset, public std::enable_shared_from_this<BaseGameModel> {
public:
    PlayerInfoData PlayerData;
    /// Nothing saved has been read yet: the player is new.
    bool IsFirstLoading = true;
    GameDataUserMigration::MigrationsListModel Migrations;
    /// Under which the consent platform knows the player; empty while they have not agreed.
    std::string ConsentManagementPlatformUserId;

    /// Whether this copy of a player's state wins over another one. What can be spent tells nothing: the later copy may
    /// have less of it.
    virtual bool IsBetterThan(const BaseGameModel& other) const = 0;

    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_playerData", PlayerData);
        fields.Field("_isFirstLoading", IsFirstLoading);
        fields.Field("_migrations", Migrations);
        fields.Field("ConsentManagementPlatformUserId", ConsentManagementPlatformUserId);
    }
};

} // namespace Brindle::GameData
