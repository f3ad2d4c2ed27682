#pragma once

#include "game/modes/EventModeHandlers.h"

namespace Lexmoor {

/// How WordRow decides what a level mode must decide.
class WordRowModeHandlers : public EventModeHandlers {
public:
    WordRowModeHandlers();
};

} // namespace Lexmoor
