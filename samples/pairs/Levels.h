/*
 * Reads the table of levels from the config and finds the row for a level. PairsConfig binds the
 * table, OnGameDataLoaded copies its rows, and Get serves them until the cleanup. Asking before
 * the loading or after the cleanup throws.
 */
#pragma once

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/objects/Tabular.h"
#include "framework/startup/managers/IGameManager.h"

#include "engine/base/Exception.h"

namespace Pairs {

using namespace Brindle;
using TabularData::Tabular;

/// A row of the table of levels.
struct LevelConfig {
    int Level = 0;
    int Pairs = 0;
    int Prize = 0;

    void VisitFields(Engine::FieldVisitor& fields) {
        Tabular::Id(fields, "level", Level);
        Tabular::Column(fields, "pairs", Pairs);
        Tabular::Column(fields, "prize", Prize);
    }
};

/// What the designers decide: first as it was packed (GameData/GameDataLoader.asset), then as the server has it.
class PairsConfig : public GameData::BaseGameConfig {
public:
    std::vector<LevelConfig> Levels;

    std::vector<GameData::PlainObject> Components() const override { return {}; }
    void VisitFields(Engine::FieldVisitor& fields) override {
        Tabular::Table(fields, "_levels", Levels, {.Section = "levels", .Document = "pairs"});
        BaseGameConfig::VisitFields(fields);
    }
};

class Levels : public Engine::Object, public GameManagers::IGameManager {
public:
    /// After the last one they begin anew.
    const LevelConfig& Get(int level) const {
        if (_levels.empty())
            throw Engine::InvalidOperationException("The table of levels is empty.");
        // Levels count from 1, and a smaller number must not be passed. With five rows, level 5
        // takes index 4 and level 6 index 0. The row's position decides, not its Level field.
        return _levels[static_cast<size_t>(level - 1) % _levels.size()];
    }

    Engine::Task<> OnGameDataLoaded(GameData::BaseGameConfig& config, GameData::BaseGameModel&) override {
        // A copy, so the rows do not depend on how long the config lives. References from Get end
        // with the next loading or cleanup.
        _levels = Engine::As<PairsConfig>(&config)->Levels;
        return {};
    }
    Engine::Task<> OnAllManagersLoaded() override { return {}; }
    void OnGameDataCleanup() override { _levels.clear(); }

private:
    std::vector<LevelConfig> _levels;
};

} // namespace Pairs
