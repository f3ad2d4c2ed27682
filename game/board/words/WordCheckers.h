#pragma once

// A word goes along a chain of checkers; the first that has something to say of it decides.

#include "game/model/levels/LevelKinds.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

class WordBoard;
class WordValueSet;
struct AlphabetConstraints;

enum class WordCheckerOrder {
    TOO_SHORT,
    PYRAMID,
    GROWING_LAYOUT,
    BOARD_OVERRIDE,
    BLOCKED_TILE,
    IN_BOARD,
    BONUS_WORD,
    OFFENSIVE_WORD
};

class IWordChecker {
public:
    explicit IWordChecker(WordCheckerOrder order) : Order(order) {}
    virtual ~IWordChecker() = default;

    /// `NO_RESULT` leaves the word to the next one.
    virtual WordValidationResult ValidateWord(const std::string& word, bool userWritten) = 0;

    const WordCheckerOrder Order;
};

/// What mode, language and configuration say. The language's sets outlive the chain; they come and go meanwhile.
struct WordRules {
    int MinimumLength = 3;
    bool AcceptBonusWords = false;
    bool CollectBonusWords = false;
    bool AllowBonusWordsInBoard = false;
    bool HandleOffensiveWords = false;
    bool ForbidNotInDictionary = false;
    const AlphabetConstraints* Alphabet = nullptr;
    const std::optional<WordValueSet>* Dictionary = nullptr;
    const std::optional<WordValueSet>* OffensiveWords = nullptr;
};

class WordCheckerChain {
public:
    WordCheckerChain() = default;
    WordCheckerChain(WordBoard& board, const WordRules& rules);

    /// The checker comes before those of the same order, except at the end of the chain.
    void Register(std::shared_ptr<IWordChecker> checker);
    /// What nobody claims is `Invalid`.
    WordValidationResult Judge(const std::string& word, bool userWritten) const;

private:
    std::vector<std::shared_ptr<IWordChecker>> _checkers;
};

} // namespace Lexmoor
