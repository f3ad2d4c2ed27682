/*
 * Computes averages, medians and stability from a table that counts frames by their rate. The rate
 * is the index, so SetTarget has to make room before a rate is added. The figures are worked out
 * anew on each call.
 */
#include "framework/runtime/device/monitoring/FrameRates.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace Brindle::Monitoring {
namespace {

/// To the nearest integer, halves to the even one.
int Round(double value) { return static_cast<int>(std::nearbyint(value)); }

} // namespace

void FrameRates::SetTarget(int rate) {
    // A target of 60 needs 61 counters, for 0 to 60. Counts so far are kept.
    if (_frames.size() <= static_cast<size_t>(rate))
        _frames.resize(static_cast<size_t>(rate) + 1);
}

int FrameRates::Total() const { return std::accumulate(_frames.begin(), _frames.end(), 0); }

float FrameRates::Percentage(int frames) const {
    const int total = Total();
    return total > 0 ? static_cast<float>(frames) * 100 / static_cast<float>(total) : 0;
}

int FrameRates::Average() const {
    double seconds = 0;
    // A frame at rate r lasts 1/r seconds, so rate 0 is left out. 30 frames at 30 and 60 at 60
    // take 2 seconds, which gives 45.
    for (size_t rate = 1; rate < _frames.size(); ++rate)
        seconds += static_cast<double>(_frames[rate]) / static_cast<double>(rate);
    return seconds > 0 ? Round(Total() / seconds) : 0;
}

int FrameRates::Median() const {
    const int half = Round(Total() * 0.5);
    int sum = 0;
    // Walks up until more than half of the frames are covered: with 1 frame at 30 and 3 at 60, the
    // sum passes 2 at 60.
    for (size_t rate = 0; rate < _frames.size(); ++rate)
        if ((sum += _frames[rate]) > half)
            return static_cast<int>(rate);
    return 0;
}

float FrameRates::Stability() const {
    if (_frames.empty())
        return 0;
    const int median = Median();
    const int band = Round(median * 0.2);
    // The limits keep the band inside the table: a median of 60 gives 48 to 72, cut to 60 when
    // that is the highest rate.
    const int first = std::max(median - band, 0);
    const int last = std::min(median + band, static_cast<int>(_frames.size()) - 1);
    return Percentage(std::accumulate(_frames.begin() + first, _frames.begin() + last + 1, 0));
}

// The last counter belongs to the highest target set so far.
float FrameRates::TargetStability() const { return _frames.empty() ? 0 : Percentage(_frames.back()); }

} // namespace Brindle::Monitoring
