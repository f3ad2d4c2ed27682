#pragma once

#include "game/minigames/common/MinigameStrategies.h"

namespace Lexmoor {

/// How WordRow decides what a level mode must decide.
class WordRowModeHandlers : public MinigameModeHandlers {
public:
    WordRowModeHandlers();
};

} // namespace Lexmoor
