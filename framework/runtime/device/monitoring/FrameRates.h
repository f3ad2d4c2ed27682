#pragma once

#include "framework/Forward.h"

#include <cstddef>
#include <vector>

namespace Brindle::Monitoring {

/// How often each frame rate occurred, from 0 to the highest rate that was aimed at. Without frames every figure is 0.
class FrameRates {
public:
    /// Makes room for a higher target; never shrinks.
    void SetTarget(int rate);
    /// A frame at this rate, which must not be above the target.
    void Add(int rate) { ++_frames[static_cast<size_t>(rate)]; }

    /// Frames per second over the time that the counted frames took.
    int Average() const;
    int Median() const;
    /// Percentage of frames within a fifth of the median.
    float Stability() const;
    /// Percentage of frames at the target.
    float TargetStability() const;

private:
    int Total() const;
    float Percentage(int frames) const;

    std::vector<int> _frames;
};

} // namespace Brindle::Monitoring
