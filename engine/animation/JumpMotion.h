#pragma once

// Takes an object to another place in hops.

#include "engine/animation/ValueMotion.h"

namespace Engine {

class JumpMotion : public ValueMotion {
public:
    JumpMotion(Ticks duration, ValueAccess position, const Numbers& end, float height, int hops)
        : ValueMotion(duration, std::move(position), end), _height(height), _hops(hops) {}

protected:
    Numbers Offset(double progress) const override;

private:
    double _height;
    double _hops;
};

} // namespace Engine
