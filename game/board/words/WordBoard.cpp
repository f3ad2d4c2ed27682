/*
 * Answers which words are found, and tells a word as written from the level word it stands for.
 */
#include "game/board/words/WordBoard.h"

#include "game/model/levels/LevelModel.h"

namespace Lexmoor {

bool WordBoard::IsWordAlreadyInBoard(const std::string& word) const {
    // The keys of the replacements are compared here, their values in
    // IsLevelWordAlreadyFoundOrReplaced.
    return ReplacementsWordsFound.contains(word) || std::ranges::count(WordsFound, word) > 0;
}

bool WordBoard::IsLevelWordAlreadyFoundOrReplaced(const std::string& word) const {
    return std::ranges::count(WordsFound, word) > 0 ||
           std::ranges::any_of(ReplacementsWordsFound, [&](const auto& pair) { return pair.second == word; });
}

bool WordBoard::BonusWordAlreadyFound(const std::string& word) const {
    return std::ranges::count(BonusWordsList, word) > 0;
}

std::vector<const WordData*> WordBoard::OpenWords() const {
    std::vector<const WordData*> open;
    // Only the part in play is searched, and replaced words no longer count as open.
    for (const WordData& word : LevelInPlay().Words())
        if (!IsLevelWordAlreadyFoundOrReplaced(word.Word))
            open.push_back(&word);
    return open;
}

} // namespace Lexmoor
