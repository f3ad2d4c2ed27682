/*
 * Adds a parabola for each hop to the plain offset: zero at both ends, `_height` in the middle,
 * where 4 * 0.5 * 0.5 is 1.
 */
#include "engine/animation/JumpMotion.h"

#include <cmath>

namespace Engine {

Numbers JumpMotion::Offset(double progress) const {
    const double hops = progress * _hops;
    const double hop = hops - std::floor(hops);
    Numbers offset = ValueMotion::Offset(progress);
    offset[1] += 4 * _height * hop * (1 - hop);
    return offset;
}

} // namespace Engine
