#pragma once

// Whether a level is won: when all its rules say so. Once it is, it stays so until the next level is set up.

#include "game/board/level/BoardHooks.h"

#include <memory>

namespace Lexmoor {

class WordBoard;

/// `STEP_COMPLETE`: a step of the level is done, the level is not.
enum class LevelCompleteStatus { COMPLETE, NOT_COMPLETE, STEP_COMPLETE };

class ILevelCompleteValidator {
public:
    virtual ~ILevelCompleteValidator() = default;
    virtual LevelCompleteStatus CheckLevelCompleted() const = 0;
};

/// Every word is found.
class StandardLevelCompleteValidator : public ILevelCompleteValidator {
public:
    explicit StandardLevelCompleteValidator(const WordBoard& board) : _board(board) {}
    LevelCompleteStatus CheckLevelCompleted() const override;

private:
    const WordBoard& _board;
};

class ITriviaQuestions {
public:
    virtual ~ITriviaQuestions() = default;

    /// The quiz is a row of questions.
    virtual bool IsFillTheGaps() const = 0;
    virtual bool IsLastGaps() const = 0;
};

class TriviaLevelCompleteValidator : public ILevelCompleteValidator {
public:
    TriviaLevelCompleteValidator(const WordBoard& board, const ITriviaQuestions& questions)
        : _board(board), _questions(questions) {}
    LevelCompleteStatus CheckLevelCompleted() const override;

private:
    const WordBoard& _board;
    const ITriviaQuestions& _questions;
};

class LevelCompleteValidator : public OnBaseBoardStartInitManager {
public:
    using Rule = std::shared_ptr<ILevelCompleteValidator>;

    /// With the standard rule.
    LevelCompleteValidator(const WordBoard& board, BaseBoardInitializationManager& hooks);

    bool IsLevelCompleted = false;

    bool CheckLevelCompleted();
    /// What the first rule says.
    LevelCompleteStatus GetLevelCompleteStatus() const { return _validators.at(0)->CheckLevelCompleted(); }

    void RegisterValidator(Rule rule);
    void UnregisterValidator(const Rule& rule) { std::erase(_validators, rule); }
    void ClearValidators() { _validators.clear(); }
    Rule GetValidatorByIndex(size_t index) const { return index < _validators.size() ? _validators[index] : nullptr; }

    void OnStartInit() override { IsLevelCompleted = false; }

private:
    std::vector<Rule> _validators;
};

} // namespace Lexmoor
