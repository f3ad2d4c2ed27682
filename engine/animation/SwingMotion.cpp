/*
 * Builds the outermost points of a fading swing once, with rest at both ends, then eases between
 * neighbours.
 */
#include "engine/animation/SwingMotion.h"

#include <algorithm>

namespace Engine {

SwingMotion::SwingMotion(Ticks duration, ValueAccess access, int vibrato,
                         const std::function<Numbers(int index)>& swing)
    : ValueMotion(duration, std::move(access), {}) {
    // A vibrato of 10 over 0.5 seconds gives 4 swings, with strengths 1, 0.75, 0.5 and 0.25. At
    // least one swing remains for short durations.
    const int count = std::max(1, static_cast<int>(vibrato * ToSeconds(duration)) - 1);
    _extremes.push_back({});
    for (int i = 0; i < count; ++i) {
        Numbers extreme = swing(i);
        for (double& number : extreme)
            number *= 1 - static_cast<double>(i) / count;
        _extremes.push_back(extreme);
    }
    _extremes.push_back({});
}

Numbers SwingMotion::Offset(double progress) const {
    const double place = std::clamp(progress, 0.0, 1.0) * static_cast<double>(_extremes.size() - 1);
    // At progress 1 this stays one before the last entry, so from + 1 exists.
    const size_t from = std::min(static_cast<size_t>(place), _extremes.size() - 2);
    const float way = EaseAt(Ease::InOutSine, static_cast<float>(place - static_cast<double>(from)));
    Numbers offset;
    for (size_t i = 0; i < offset.size(); ++i)
        offset[i] = _extremes[from][i] + (_extremes[from + 1][i] - _extremes[from][i]) * way;
    return offset;
}

} // namespace Engine
