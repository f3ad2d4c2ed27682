#pragma once

#include "game/model/levels/LevelKinds.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

/// A board as the rules of words know it: what was found, and what a verdict sets off. It needs no screen.
class WordBoard {
public:
    virtual ~WordBoard() = default;

    /// In the order in which they were found.
    std::vector<std::string> WordsFound;
    /// From a typed word to the level's word whose place it took.
    std::map<std::string, std::string> ReplacementsWordsFound;
    std::vector<std::string> BonusWordsList;
    /// While it isn't empty, no other word is accepted.
    std::string BoardWordOverride;

    bool IsWordAlreadyInBoard(const std::string& word) const;
    bool IsLevelWordAlreadyFoundOrReplaced(const std::string& word) const;
    bool BonusWordAlreadyFound(const std::string& word) const;
    /// The level's words that are neither found nor replaced, in its order.
    std::vector<const WordData*> OpenWords() const;
    int RemainingWords() const { return static_cast<int>(OpenWords().size()); }

    virtual const LevelModel& Level() const = 0;
    /// A quiz gives its present question.
    virtual const LevelModel& LevelInPlay() const { return Level(); }
    /// A guessing game gives the one word that counts.
    virtual std::optional<std::string> AnswerWord() const { return {}; }

    // For the checkers.
    virtual bool IsLetterRevealedAt(GridPosition position) const = 0;
    virtual std::string LetterAt(GridPosition position) const = 0;
    virtual void SetLetterAt(GridPosition position, const std::string& letter) = 0;
    /// `wasFound`: before. An answer word has no data.
    virtual void StartWordFound(const WordData* wordData, bool wasFound, bool userWritten) = 0;
    /// The word is in `BonusWordsList` by now.
    virtual void OnBonusWordFound(const std::string& word) = 0;
};

} // namespace Lexmoor
