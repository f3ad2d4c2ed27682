#pragma once

// The latest samples of something, such as a finger's speed. A new one takes the place of the oldest.

#include "framework/Forward.h"

#include "engine/base/Exception.h"
#include "engine/base/Math.h"

#include <numeric>
#include <vector>

namespace Brindle::Collections {

template <class T>
class CircularBuffer {
public:
    explicit CircularBuffer(int size) {
        if (size <= 0)
            throw ArgumentOutOfRangeException("A buffer needs room for a sample.");
        _samples.resize(static_cast<size_t>(size));
    }

    void Add(const T& sample) { _samples[_added++ % _samples.size()] = sample; }
    void Reset() { _added = 0; }
    int Count() const { return static_cast<int>(std::min(_added, _samples.size())); }
    /// Zero without samples.
    T Mean() const {
        return std::accumulate(_samples.begin(), _samples.begin() + Count(), T{}) /
               static_cast<float>(std::max(Count(), 1));
    }

private:
    std::vector<T> _samples;
    size_t _added = 0;
};

using Vector2CircularBuffer = CircularBuffer<Vector2>;
using Vector3CircularBuffer = CircularBuffer<Vector3>;

} // namespace Brindle::Collections
