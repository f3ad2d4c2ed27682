#pragma once

#include "game/Forward.h"

#include "engine/base/Random.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

namespace Lexmoor {

/// Values that are drawn as if each stood in a list as often as it weighs.
/// Unlike a `WeightedList` it takes its numbers from the caller: both sides of a duel draw the same from one seed.
template <class T>
class Lots {
public:
    /// A weight of zero or less adds nothing.
    void Add(T value, int weight) {
        const int total = Total();
        weight = std::clamp(weight, 0, std::numeric_limits<int>::max() - total);
        _lots.push_back({std::move(value), total + weight});
    }

    int Total() const { return _lots.empty() ? 0 : _lots.back().End; }

    /// Takes one number. Where nothing weighs anything it takes none, and gives the type's default.
    T Draw(Random& random) const {
        if (Total() == 0)
            return T();
        return std::ranges::upper_bound(_lots, random.Range(0, Total()), {}, &Lot::End)->Value;
    }

private:
    struct Lot {
        T Value;
        /// All weights up to this one, added up.
        int End;
    };

    std::vector<Lot> _lots;
};

} // namespace Lexmoor
