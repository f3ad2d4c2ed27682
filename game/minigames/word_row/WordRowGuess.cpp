/*
 * Compares guesses with the hidden word, counting positions in the pieces that SplitCharacters
 * returns. JudgeGuess judges one whole row, while JudgeLetter sums up the tries and hints for a
 * single letter. Neither keeps any state.
 */
#include "game/minigames/word_row/WordRowGuess.h"

#include "framework/core/utils/Unicode.h"

#include <algorithm>

namespace Lexmoor {

using enum WordRowLetterState;

WordRowStates JudgeGuess(const std::string& answer, const std::string& guess) {
    const auto wanted = SplitCharacters(answer), letters = SplitCharacters(guess);
    WordRowStates states(letters.size(), DoesntExist);
    std::vector<std::string> left;
    for (size_t i = 0; i < wanted.size(); ++i) {
        if (i < letters.size() && letters[i] == wanted[i])
            states[i] = CorrectPosition;
        else
            left.push_back(wanted[i]);
    }
    // Each match uses up one copy in `left`, so repeats aren't counted twice. For HOUSE, the guess
    // SHEEP gets IncorrectPosition for S, H and the first E, but DoesntExist for the second E and
    // P.
    for (size_t i = 0; i < letters.size(); ++i) {
        const auto copy = std::ranges::find(left, letters[i]);
        if (states[i] == CorrectPosition || copy == left.end())
            continue;
        states[i] = IncorrectPosition;
        left.erase(copy);
    }
    return states;
}

WordRowLetterState JudgeLetter(const std::string& answer, const std::string& letter,
                               const WordRowCurrentLevelProgress& known) {
    const auto wanted = SplitCharacters(answer);
    bool isKnown = std::ranges::count(known.HintedLetters, letter) > 0;
    for (const std::string& guess : known.Tries) {
        const auto letters = SplitCharacters(guess);
        for (size_t i = 0; i < std::min(letters.size(), wanted.size()); ++i) {
            if (letters[i] != letter)
                continue;
            if (wanted[i] == letter)
                return CorrectPosition;
            isKnown = true;
        }
    }
    // Only a guess can prove a place, so a letter known from hints alone gets no further than
    // IncorrectPosition.
    if (!isKnown)
        return NotUsed;
    return std::ranges::count(wanted, letter) > 0 ? IncorrectPosition : DoesntExist;
}

} // namespace Lexmoor
