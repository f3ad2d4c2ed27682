/*
 * Keeps a running total, a count and the limits instead of the samples, so its size does not grow
 * with a session.
 */
#pragma once

#include "framework/Forward.h"

#include <algorithm>

namespace Brindle::Monitoring {

/// Average and limits of single figures.
class SampledData {
public:
    void AddSample(double sample) {
        // The first sample sets both limits; compared with the initial 0, a minimum of 300 would
        // be lost.
        _min = _numSamples > 0 ? std::min(_min, sample) : sample;
        _max = _numSamples > 0 ? std::max(_max, sample) : sample;
        ++_numSamples;
        _total += sample;
    }

    // Without samples the result is 0 instead of a division by zero.
    double Average() const { return _numSamples > 0 ? _total / _numSamples : 0; }
    double Minimum() const { return _total > 0 ? _min : 0; }
    double Maximum() const { return _total > 0 ? _max : 0; }

private:
    double _total = 0;
    double _min = 0;
    double _max = 0;
    int _numSamples = 0;
};

} // namespace Brindle::Monitoring
