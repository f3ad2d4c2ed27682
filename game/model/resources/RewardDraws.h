#pragma once

#include "game/model/resources/ResourcePool.h"

namespace Lexmoor {

/// Makes the draws that lie in a reward. `LXResourcesUtils` asks it before it pays; whoever shows the reward first asks
/// earlier. May be unbound.
class IRewardDraws {
public:
    virtual ~IRewardDraws() = default;

    /// Replaces the gacha pools in a reward by what is rolled from them.
    virtual void PrepareResourcePool(ResourcePool& pool) = 0;
    /// Replaces pieces that no look lacks by what the gacha pools give in their place.
    virtual void ReplaceSparePieces(ResourcePool& pool) = 0;
};

} // namespace Lexmoor
