#pragma once

// The generators draw from a generator that they are given, so that a seed makes the same levels again.

#include "game/Forward.h"

#include "engine/base/Random.h"

#include <utility>
#include <vector>

namespace Lexmoor::LevelEditor {

template <class T>
std::vector<T> Shuffled(std::vector<T> list, Random& random) {
    const auto count = static_cast<int>(list.size());
    for (int i = 0; i + 1 < count; ++i)
        std::swap(list[i], list[random.Range(i, count)]);
    return list;
}

template <class T>
const T& DrawOne(const std::vector<T>& list, Random& random) {
    return list.at(random.Range(0, static_cast<int>(list.size())));
}

inline bool FlipCoin(Random& random) { return random.Range(0, 2) == 1; }

} // namespace Lexmoor::LevelEditor
