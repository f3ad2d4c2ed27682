#pragma once

#include "game/minigames/bonus_games/RidoZudGrid.h"
#include "game/model/levels/LevelModel.h"

namespace Lexmoor {

/// A word search: a row of the tab "ridozud".
///
///     {"level_id": 1, "rows": 7, "columns": 7, "seed": 12, "words": ["BOAT", "BELL", "BUYER", "CLEAR"]}
class RidoZudLevelModel : public LevelModel {
public:
    explicit RidoZudLevelModel(const AttrDic& row);

    int Seed;
    std::vector<std::string> BaseWords;

    /// Once.
    void GenerateBoard(const AlphabetConstraints& alphabet);
    /// No word is asked for: any that the player finds counts.
    std::vector<std::string> GetWordsList() const override { return {}; }
};

} // namespace Lexmoor
