/*
 * Asks a list of rules whether the level is won and remembers a yes, so the rules aren't asked
 * again until OnStartInit resets it. The standard rule wants every level word found or replaced;
 * the trivia rule can also report a finished step.
 */
#include "game/board/words/LevelCompleteValidator.h"

#include "game/board/words/WordBoard.h"
#include "game/model/levels/LevelModel.h"

namespace Lexmoor {
namespace {

using enum LevelCompleteStatus;

bool AreAllFound(const WordBoard& board, const LevelModel& level) {
    return std::ranges::all_of(
        level.Words(), [&](const WordData& word) { return board.IsLevelWordAlreadyFoundOrReplaced(word.Word); });
}

} // namespace

LevelCompleteStatus StandardLevelCompleteValidator::CheckLevelCompleted() const {
    return AreAllFound(_board, _board.Level()) ? COMPLETE : NOT_COMPLETE;
}

LevelCompleteStatus TriviaLevelCompleteValidator::CheckLevelCompleted() const {
    const bool hasSteps = _questions.IsFillTheGaps();
    // With steps only the words in play count, not those of the whole level.
    if (!AreAllFound(_board, hasSteps ? _board.LevelInPlay() : _board.Level()))
        return NOT_COMPLETE;
    return hasSteps && !_questions.IsLastGaps() ? STEP_COMPLETE : COMPLETE;
}

LevelCompleteValidator::LevelCompleteValidator(const WordBoard& board, BaseBoardInitializationManager& hooks)
    : OnBaseBoardStartInitManager(OnBaseBoardStartInitManagerOrder::LEVEL_COMPLETE_VALIDATOR) {
    hooks.RegisterOnStartInitManager(*this);
    RegisterValidator(std::make_shared<StandardLevelCompleteValidator>(board));
}

bool LevelCompleteValidator::CheckLevelCompleted() {
    if (!IsLevelCompleted)
        IsLevelCompleted =
            std::ranges::all_of(_validators, [](const Rule& rule) { return rule->CheckLevelCompleted() == COMPLETE; });
    return IsLevelCompleted;
}

void LevelCompleteValidator::RegisterValidator(Rule rule) {
    // Compares pointers: two rules of one type may both be registered.
    if (std::ranges::count(_validators, rule) == 0)
        _validators.push_back(std::move(rule));
}

} // namespace Lexmoor
