#pragma once

// Every word passes through here, whoever formed it.

#include "game/board/Forward.h"
#include "game/board/level/BoardHooks.h"
#include "game/board/words/WordCheckers.h"

#include "engine/base/Event.h"

#include <map>

namespace Lexmoor {

class IWordValidator {
public:
    virtual ~IWordValidator() = default;

    /// The result, whether the player wrote the word, and the word.
    Event<WordValidationResult, bool, const std::string&> OnWordValidated;
};

class WordValidationManager : public OnBaseBoardInitializedManager, public IWordValidator {
public:
    explicit WordValidationManager(BaseBoardController& board);

    /// A failed word was rewarded with letters.
    Event<> OnFailureTileRewarded;

    void Validate(const std::string& word, bool userWritten);
    /// Until the next level is set up.
    void RegisterWordChecker(std::shared_ptr<IWordChecker> checker) { _checkers.Register(std::move(checker)); }

    void OnInitialized() override;

private:
    void GiveFailureHints(WordValidationResult result);

    BaseBoardController& _board;
    WordCheckerChain _checkers;
    int _hintsOnFail = 0;
};

class IWordValidationLevelData {
public:
    virtual ~IWordValidationLevelData() = default;
    virtual int GetValidatedWordsWithResult(WordValidationResult result) const = 0;
};

/// Counts the player's own words of a level, by their results.
class WordValidatorTracker : public IWordValidationLevelData {
public:
    explicit WordValidatorTracker(IWordValidator& validator);

    /// Counts on in the saved level; without one, from 0.
    void SetSavedLevelModel(std::shared_ptr<SavedLevelModel> savedLevel);
    int GetValidatedWordsWithResult(WordValidationResult result) const override;
    void AddTrackingGameData(AttrDic& gameData) const;

private:
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word);

    std::map<WordValidationResult, int> _validationAmountByType;
    std::shared_ptr<SavedLevelModel> _savedLevel;
    Subscription _validated;
};

} // namespace Lexmoor
