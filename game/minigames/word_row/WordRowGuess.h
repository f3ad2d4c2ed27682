#pragma once

// What a guess tells of the hidden word.

#include "game/minigames/word_row/WordRowProgress.h"

#include "engine/base/Enum.h"

namespace Lexmoor {

enum class WordRowLetterState { NotUsed, DoesntExist, IncorrectPosition, CorrectPosition };
ENUM_NAMES(WordRowLetterState, NotUsed, DoesntExist, IncorrectPosition, CorrectPosition)

using WordRowStates = std::vector<WordRowLetterState>;

/// One for each letter. Letters in their places count first; of the others, from the left, only as many copies are
/// `IncorrectPosition` as the answer has left.
WordRowStates JudgeGuess(const std::string& answer, const std::string& guess);

/// The best that is known of a letter. A letter of the answer never reads as missing, whatever its surplus copies do.
WordRowLetterState JudgeLetter(const std::string& answer, const std::string& letter,
                               const WordRowCurrentLevelProgress& known);

} // namespace Lexmoor
