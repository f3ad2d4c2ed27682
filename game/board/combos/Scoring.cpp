/*
 * Works out the extra points of a streak and the star thresholds of a level.
 */
#include "game/board/combos/Scoring.h"

#include <algorithm>

namespace Lexmoor {

int ComboStreak::Add(int wordsCount, int maxComboScore) {
    int points = 0;
    // With a streak of 2, two more words give 2 + 3 = 5 points, cut to maxComboScore.
    for (int word = 0; word < wordsCount; ++word)
        points += _count++;
    return std::min(points, maxComboScore);
}

std::vector<int> StarPoints(int wordCount, int maxComboScore, float twoStarPercentage) {
    int most = 0;
    // Five words with a limit of 3 give 1 + 2 + 3 + 4 + 4 = 14.
    for (int word = 0; word < wordCount; ++word)
        most += std::min(word, maxComboScore) + 1;
    // Two words can reach 1 + 2 = 3, and the formula below would then return 2, 3, 3, with no step
    // between two stars and three.
    if (most == 3)
        return {1, 2, 3};
    const int two = static_cast<int>(twoStarPercentage * static_cast<float>(most) * 0.01f);
    return {wordCount, std::clamp(two, std::min(wordCount + 1, most), most), most};
}

} // namespace Lexmoor
