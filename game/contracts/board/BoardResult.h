/*
 * Gives a board's outcome and the reason for quitting as enums, whose name lists repeat every
 * value.
 */
#pragma once

#include "engine/base/Enum.h"

namespace Lexmoor {

enum class BoardResult { Success, Failure, Draw, None, Quit };
ENUM_NAMES(BoardResult, Success, Failure, Draw, None, Quit)

enum class QuitReason { NONE, PLAYER_QUIT, OPPONENT_QUIT, ERROR };
ENUM_NAMES(QuitReason, NONE, PLAYER_QUIT, OPPONENT_QUIT, ERROR)

} // namespace Lexmoor
