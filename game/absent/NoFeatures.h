/*
 * Neither preloads nor spawns a hint bubble: both tries return false and leave the board alone.
 */
#pragma once

#include "game/contracts/features/Features.h"

namespace Lexmoor {

class NoHintBubble : public Object, public IHintBubbleSpawnController {
public:
    bool TryPreload() override { return false; }
    bool TrySpawnBubble(BoardSceneController&) override { return false; }
};

} // namespace Lexmoor
