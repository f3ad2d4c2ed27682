#pragma once

// What words are worth. Every word of the board earns a point; words in a row earn more.

#include "game/Forward.h"

#include <vector>

namespace Lexmoor {

class ComboStreak {
public:
    /// Gives the extra points: each word is worth the streak before it, but all together no more than `maxComboScore`.
    int Add(int wordsCount, int maxComboScore);
    void End() { _count = 0; }
    /// From 1 at the second word of a streak on; below that there is no combo.
    int ComboLevel() const { return _count - 1; }

private:
    int _count = 0;
};

/// The points for one, two and three stars: all words, a share of the most there can be, and the most.
std::vector<int> StarPoints(int wordCount, int maxComboScore, float twoStarPercentage);

} // namespace Lexmoor
