/*
 * Decides what a typed word is worth by handing it along checkers sorted by their order, until one
 * answers with something other than NO_RESULT. The constructor picks the checkers from the rules,
 * and each keeps references to the board or to the language's sets, which therefore have to
 * outlive the chain. Judging isn't a mere question: the checkers for level words and bonus words
 * change the board before they return. A checker's place thus decides both the verdict and whether
 * those changes happen at all.
 */
#include "game/board/words/WordCheckers.h"

#include "game/board/words/WordBoard.h"
#include "game/model/levels/LevelModel.h"
#include "game/words/AlphabetConstraints.h"
#include "game/words/WordValueSet.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Unicode.h"

namespace Lexmoor {
namespace {

using enum WordValidationResult;

// Both members are references, so a set that is loaded or dropped after the chain was built is
// seen at the next word. While there is no set, Contains is false for any word.
struct WordSet {
    const std::optional<WordValueSet>& Codes;
    const AlphabetConstraints& Alphabet;

    bool Contains(const std::string& word) const {
        return Codes && Codes->Contains(WordFreqExtensions::ComputeLongValue(word, Alphabet));
    }
};

class TooShortWordChecker : public IWordChecker {
public:
    explicit TooShortWordChecker(int minLength) : IWordChecker(WordCheckerOrder::TOO_SHORT), _minLength(minLength) {}

    // Counts characters and not bytes, so letters that take several bytes count once. With a
    // minimum of 3, two characters give TooShort and three pass on.
    WordValidationResult ValidateWord(const std::string& word, bool) override {
        return static_cast<int>(CountCharacters(word)) < _minLength ? TooShort : NO_RESULT;
    }

private:
    int _minLength;
};

class NotInDictionaryWordChecker : public IWordChecker {
public:
    NotInDictionaryWordChecker(WordSet dictionary, std::vector<std::string> forceAcceptWords)
        : IWordChecker(WordCheckerOrder::TOO_SHORT), _dictionary(dictionary),
          _forceAcceptWords(std::move(forceAcceptWords)) {}

    // The forced words are the level's own, copied when the chain is built, so a level word
    // missing from the dictionary still passes. Without a loaded dictionary nothing is refused
    // here, as otherwise each word would fail until it arrives.
    WordValidationResult ValidateWord(const std::string& word, bool) override {
        const bool isAccepted =
            !_dictionary.Codes || std::ranges::count(_forceAcceptWords, word) > 0 || _dictionary.Contains(word);
        return isAccepted ? NO_RESULT : NotInDictionary;
    }

private:
    WordSet _dictionary;
    std::vector<std::string> _forceAcceptWords;
};

class BoardOverrideChecker : public IWordChecker {
public:
    explicit BoardOverrideChecker(const WordBoard& board)
        : IWordChecker(WordCheckerOrder::BOARD_OVERRIDE), _board(board) {}

    // A word equal to the override is passed on, not accepted: the later checkers still have to
    // find it on the board.
    WordValidationResult ValidateWord(const std::string& word, bool) override {
        return _board.BoardWordOverride.empty() || word == _board.BoardWordOverride ? NO_RESULT : Invalid;
    }

private:
    const WordBoard& _board;
};

class InBoardWordChecker : public IWordChecker {
public:
    explicit InBoardWordChecker(WordBoard& board) : IWordChecker(WordCheckerOrder::IN_BOARD), _board(board) {}

    WordValidationResult ValidateWord(const std::string& word, bool userWritten) override {
        // With an answer word the level's word list isn't consulted. Any other word goes on and
        // may still count as a bonus word.
        if (const auto answer = _board.AnswerWord())
            return word == *answer ? Accept(nullptr, word, userWritten) : NO_RESULT;

        const auto& replacements = _board.ReplacementsWordsFound;
        const auto replacement = replacements.find(word);
        const bool standsIn = replacement != replacements.end();
        // A level word whose place was taken is no longer on the board. If "tone" took the place
        // of "note", typing "note" goes on to the later checkers, while typing "tone" is looked up
        // as "note". The typed side is tested first, so a word that is on both sides counts as the
        // one standing in.
        if (!standsIn && std::ranges::any_of(replacements, [&](const auto& pair) { return pair.second == word; }))
            return NO_RESULT;
        const WordData* wordData = _board.LevelInPlay().FindWord(standsIn ? replacement->second : word);
        return wordData ? Accept(wordData, wordData->Word, userWritten) : NO_RESULT;
    }

private:
    WordValidationResult Accept(const WordData* wordData, const std::string& levelWord, bool userWritten) {
        // Asked before StartWordFound, which has to be told the state from before this word.
        const bool isAlreadyFound = _board.IsLevelWordAlreadyFoundOrReplaced(levelWord);
        _board.StartWordFound(wordData, isAlreadyFound, userWritten);
        return isAlreadyFound ? InBoardAlready : InBoard;
    }

    WordBoard& _board;
};

class BonusWordChecker : public IWordChecker {
public:
    BonusWordChecker(WordBoard& board, const WordRules& rules)
        : IWordChecker(WordCheckerOrder::BONUS_WORD), _board(board), _dictionary{*rules.Dictionary, *rules.Alphabet},
          _collects(rules.CollectBonusWords), _allowBonusWordsInBoard(rules.AllowBonusWordsInBoard) {}

    // The order of the questions sets the verdict: a mode that doesn't collect says so even for a
    // word found earlier, and a repeated bonus word never gets to replace a board word. A word
    // that does replace one is InBoard and stays out of BonusWordsList.
    WordValidationResult ValidateWord(const std::string& word, bool) override {
        if (!_dictionary.Contains(word))
            return NO_RESULT;
        if (!_collects)
            return BonusCanNotBeCollected;
        if (_board.BonusWordAlreadyFound(word))
            return InBonusAlready;
        if (_allowBonusWordsInBoard && TryReplaceBoardWord(word))
            return InBoard;
        _board.BonusWordsList.push_back(word);
        _board.OnBonusWordFound(word);
        return InBonus;
    }

private:
    /// Only the first open word of its length is tried.
    bool TryReplaceBoardWord(const std::string& word) {
        const std::vector<std::string> letters = SplitCharacters(word);
        const int length = static_cast<int>(letters.size());
        const WordData* candidate = Collections::FirstOrDefault(
            _board.OpenWords(), [&](const WordData* open) { return open->Length() == length; });
        if (!candidate)
            return false;
        // All letters are checked before the first one is written, so a refusal leaves the board
        // untouched. Letters that are revealed or shared with a crossing word must agree. "tone"
        // can take the place of "note" if the first and third tiles are hidden and uncrossed,
        // since "o" and "e" match anyway.
        for (int i = 0; i < length; ++i) {
            const GridPosition at = candidate->PositionOf(i);
            if ((_board.IsLetterRevealedAt(at) || IsCrossing(at)) && _board.LetterAt(at) != letters[i])
                return false;
        }

        // The replacement and the letters are in place before StartWordFound runs. The candidate
        // came from OpenWords, hence false for already found.
        _board.ReplacementsWordsFound[word] = candidate->Word;
        for (int i = 0; i < length; ++i)
            _board.SetLetterAt(candidate->PositionOf(i), letters[i]);
        _board.StartWordFound(candidate, false, true);
        return true;
    }

    // Judged by the neighbouring tiles, not by the words: a tile counts as a crossing if it has a
    // neighbour above or below and also one to the left or right. With neighbours only left and
    // right it is a plain tile of one word. At the edge this asks about positions outside the
    // grid, such as row -1.
    bool IsCrossing(GridPosition at) const {
        const auto hasTile = [&](int down, int across) {
            return !_board.LevelInPlay().IsBoardTileEmpty(at.Row + down, at.Column + across);
        };
        return (hasTile(-1, 0) || hasTile(1, 0)) && (hasTile(0, -1) || hasTile(0, 1));
    }

    WordBoard& _board;
    WordSet _dictionary;
    bool _collects;
    bool _allowBonusWordsInBoard;
};

// Comes last in order, so an offensive word that the level or the bonus checker claims keeps that
// verdict. The others get Offensive in place of Invalid.
class OffensiveWordChecker : public IWordChecker {
public:
    explicit OffensiveWordChecker(WordSet words) : IWordChecker(WordCheckerOrder::OFFENSIVE_WORD), _words(words) {}

    WordValidationResult ValidateWord(const std::string& word, bool) override {
        return _words.Contains(word) ? Offensive : NO_RESULT;
    }

private:
    WordSet _words;
};

} // namespace

WordCheckerChain::WordCheckerChain(WordBoard& board, const WordRules& rules) {
    Register(std::make_shared<TooShortWordChecker>(rules.MinimumLength));
    Register(std::make_shared<BoardOverrideChecker>(board));
    Register(std::make_shared<InBoardWordChecker>(board));
    // Words are looked up in the sets by a code computed with the alphabet, so without one the
    // checkers that use a set are left out.
    if (!rules.Alphabet)
        return;
    if (rules.AcceptBonusWords && rules.Dictionary)
        Register(std::make_shared<BonusWordChecker>(board, rules));
    if (rules.HandleOffensiveWords && rules.OffensiveWords)
        Register(std::make_shared<OffensiveWordChecker>(WordSet{*rules.OffensiveWords, *rules.Alphabet}));
    if (rules.ForbidNotInDictionary && rules.Dictionary)
        Register(std::make_shared<NotInDictionaryWordChecker>(WordSet{*rules.Dictionary, *rules.Alphabet},
                                                              board.Level().GetWordsList()));
}

void WordCheckerChain::Register(std::shared_ptr<IWordChecker> checker) {
    // Compares pointers: the same object isn't added twice, but a second checker of the same type
    // is.
    if (std::ranges::count(_checkers, checker) == 0)
        Collections::AddSorted(_checkers, std::move(checker), &IWordChecker::Order);
}

WordValidationResult WordCheckerChain::Judge(const std::string& word, bool userWritten) const {
    for (const auto& checker : _checkers)
        if (const auto result = checker->ValidateWord(word, userWritten); result != NO_RESULT)
            return result;
    return Invalid;
}

} // namespace Lexmoor
