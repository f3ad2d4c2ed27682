/*
 * Declares a configuration, a player model and a migration for the pipeline to fill and run. Row
 * types name their key and columns in VisitFields, and SampleConfig ties each table to a section
 * of a document. The gift is the exception: it is a plain field and arrives as a record of its
 * own. CoinMigration changes the model's coins, which lets tests count how often and when
 * migrations ran.
 */
#pragma once

// A small game whose configuration comes through the pipeline: some of Lexmoor's own tables, and the levels.

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/objects/Tabular.h"
#include "framework/core/json/setup/JsonInstaller.h"

namespace Tests {

using namespace Brindle;
using GameData::PlainObject;
using TabularData::Tabular;

struct MapWorld {
    std::string Name;
    std::string Path;
    std::vector<std::string> LevelImages;
    int ReleaseDate = 0;

    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "mapName", Name);
        Tabular::Column(fields, "levelImagePaths", LevelImages);
        // This field and the next are not marked as columns. The table that holds these rows is
        // declared Greedy in SampleConfig.
        fields.Field("path", Path);
        fields.Field("releaseDate", ReleaseDate);
    }
};

struct LevelReward {
    int Level = 0;
    // Kept as JSON text, so a reward such as {"gold": 1} needs no type of its own.
    Json::JsonText Reward;
    std::string Visuals;

    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "level", Level);
        Tabular::Column(fields, "reward", Reward);
        Tabular::Column(fields, "rewardVisualsId", Visuals);
    }
};

struct LevelData {
    std::vector<std::string> Letters;
    std::vector<std::vector<std::string>> Board;

    void VisitFields(FieldVisitor& fields) {
        fields.Field("letters", Letters);
        fields.Field("board", Board);
    }
};

struct Level {
    int Id = 0;
    LevelData Data;

    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "levelId", Id);
        // The whole LevelData, letters and board, sits in one cell of the row.
        Tabular::Column(fields, "data", Data);
    }
};

// Has no Tabular::Id, because it is read as a single object from a globals section and not as one
// of many rows.
struct GoalSettings {
    bool Enabled = false;
    void VisitFields(FieldVisitor& fields) { Tabular::Column(fields, "enabled", Enabled); }
};

class AchievementConfig : public GameData::BaseConfig {
public:
    // The key of the table's row, a separate field from the Identifier inherited from BaseConfig.
    std::string Id;
    std::vector<int> Goals;

    void VisitFields(FieldVisitor& fields) override {
        Tabular::Id(fields, "id", Id);
        Tabular::Column(fields, "goals", Goals);
        BaseConfig::VisitFields(fields);
    }
};

class GiftConfig : public GameData::BaseConfig {
public:
    int Coins = 0;
    void VisitFields(FieldVisitor& fields) override {
        // A plain field and no column, since the gift comes as a record and not as a table's row.
        fields.Field("coins", Coins);
        BaseConfig::VisitFields(fields);
    }
};

class SampleConfig : public GameData::BaseGameConfig {
public:
    std::vector<MapWorld> Worlds;
    std::vector<LevelReward> Rewards;
    std::vector<Level> Levels;
    GoalSettings Goals;
    GameData::ListBaseConfig<AchievementConfig> Achievements;
    std::shared_ptr<GiftConfig> Gift;

    // Hands out a copy made at the time of the call. A component fetched earlier does not follow
    // later changes to Goals.
    std::vector<PlainObject> Components() const override { return {std::make_shared<GoalSettings>(Goals)}; }

    // Section and Document must match the server's names: map_v3 feeds two tables here, from its
    // sections map and level_rewards. The base class adds its own fields last, and without that
    // call they would not be visited.
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Table(fields, "_worlds", Worlds, {.Section = "map", .Document = "map_v3", .Greedy = true});
        Tabular::Table(fields, "_rewards", Rewards, {.Section = "level_rewards", .Document = "map_v3"});
        Tabular::Table(fields, "_levels", Levels, {.Section = "levels", .Document = "levels"});
        Tabular::Table(fields, "_goals", Goals, {.Section = "globals", .Document = "daily_goals"});
        Tabular::Table(fields, "_achievements", Achievements, {.Section = "achievements", .Document = "achievements"});
        fields.Field("_gift", Gift);
        BaseGameConfig::VisitFields(fields);
    }
};

class SampleModel : public GameData::BaseGameModel {
public:
    // The player's progress as a number, unlike the list of the same name in SampleConfig.
    int Levels = 0;
    int Coins = 0;

    bool IsBetterThan(const BaseGameModel& other) const override {
        // Strictly greater, so of two models with 5 levels neither is better. The cast is
        // unchecked: other must be a SampleModel.
        return Levels > static_cast<const SampleModel&>(other).Levels;
    }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("levels", Levels);
        fields.Field("coins", Coins);
        BaseGameModel::VisitFields(fields);
    }
};

/// Pays a coin at each of its three moments.
class CoinMigration : public GameDataUserMigration::TypedMigrationConfig<SampleConfig, SampleModel> {
    // Private here, but reached through the virtual methods of the base. A full run adds 3 coins,
    // and a model seen between the first two moments has 1.
    void MigrateBeforeManagers(SampleModel& model, SampleConfig&) override { ++model.Coins; }
    void MigrateAfterManagers(SampleModel& model, SampleConfig&) override { ++model.Coins; }
    void MigrateAfterGameLoaded(SampleModel& model, SampleConfig&) override { ++model.Coins; }
};

} // namespace Tests
