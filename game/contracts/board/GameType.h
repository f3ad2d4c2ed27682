#pragma once

#include "engine/base/Enum.h"

namespace Lexmoor {

/// What is played on a board.
enum class GameType {
    NONE,
    SAGA_MAP,
    SAGA_MAP_INFINITE,
    MULTIPLAYER,
    DAILY_PUZZLE,
    TRIVIA,
    BONUS_GAME_CHOICE,
    WORDROW,
    RIDOZUD
};
ENUM_NAMES(GameType, NONE, SAGA_MAP, SAGA_MAP_INFINITE, MULTIPLAYER, DAILY_PUZZLE, TRIVIA, BONUS_GAME_CHOICE, WORDROW,
           RIDOZUD)

} // namespace Lexmoor
