/*
 * Takes a formed word through the checker chain and then passes the verdict on to the board, the
 * top bar, the listeners and the saved level. The chain is built anew each time the board is
 * initialized, from the rules of the game mode and the language. The tracker at the end hears the
 * verdicts through OnWordValidated and counts the player's words, in the saved level if it has one
 * and otherwise in its own map.
 */
#include "game/board/words/WordValidationManager.h"

#include "game/board/level/GameModeManager.h"
#include "game/board/level/NormalBoardController.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/SavedLevelModel.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using enum WordValidationResult;

// Serves both as the filter for counting and as the list of what is reported, so a result added
// here is counted and reported at once. Results such as TooShort or NotInDictionary are left out
// of both.
constexpr WordValidationResult kCountedResults[] = {
    Invalid, InBoard, InBonus, BlockedWord, InBoardAlready, InBonusAlready, BonusCanNotBeCollected};

// The flags are read once and hold until the next initialization. The sets are passed as addresses
// of the LevelManager's members, so their later loading reaches the checkers.
WordRules RulesOf(BaseBoardController& board) {
    const GameModeManager& mode = board.GameMode();
    const LevelManager& language = Service<LevelManager>();
    return {
        .MinimumLength = mode.WordMinimumLenght(),
        .AcceptBonusWords = mode.AcceptBonusWords(),
        .CollectBonusWords = mode.CollectBonusWords(),
        .AllowBonusWordsInBoard = board.Globals().GetGlobal<bool>("allow_bonus_words_in_board"),
        .HandleOffensiveWords = As<NormalBoardController>(&board) && mode.HandleOffensiveWords(),
        .ForbidNotInDictionary = mode.ForbidNotInDictionaryWrittenWords(),
        .Alphabet = &language.AlphabetConstraints,
        .Dictionary = &language.BonusWordsValues,
        .OffensiveWords = &language.OffensiveWordsValues,
    };
}

} // namespace

WordValidationManager::WordValidationManager(BaseBoardController& board)
    : OnBaseBoardInitializedManager(OnBaseBoardInitializedManagerOrder::WORD_CHECKER), _board(board) {
    board.InitializationManager().RegisterOnInitializedManager(*this);
}

void WordValidationManager::OnInitialized() {
    // Replaces the whole chain, including checkers added through RegisterWordChecker, so those
    // have to be registered after this has run.
    _checkers = WordCheckerChain(_board, RulesOf(_board));
    _hintsOnFail = _board.GameMode().HintsOnFail;
}

// Judge has already changed the board when completion is checked. The event comes before the save,
// so that the count a tracker adds to the saved level is there when its data is updated.
void WordValidationManager::Validate(const std::string& word, bool userWritten) {
    const WordValidationResult result = _checkers.Judge(word, userWritten);
    if ((result == InBoard || result == InBonus) && _board.GameMode().AllowsDictionary())
        _board.TopBar().MakeDictionaryAppear();
    _board.Completion().CheckLevelCompleted();
    GiveFailureHints(result);
    OnWordValidated(result, userWritten, word);
    _board.UpdateSavedLevelData();
}

void WordValidationManager::GiveFailureHints(WordValidationResult result) {
    if (result != Invalid && result != BlockedWord && result != NotInDictionary && result != Repeated)
        return;
    int given = 0;
    // Stops early when no tile can be given. With two hints allowed and one tile left, one is
    // given and the event fires once, as it does for any number above zero.
    while (given < _hintsOnFail && _board.Reveals().GiveHintTile())
        ++given;
    if (given > 0)
        OnFailureTileRewarded();
}

WordValidatorTracker::WordValidatorTracker(IWordValidator& validator)
    : _validated(validator.OnWordValidated.Subscribe(Bind<&WordValidatorTracker::OnWordValidated>(this))) {}

void WordValidatorTracker::SetSavedLevelModel(std::shared_ptr<SavedLevelModel> savedLevel) {
    _savedLevel = std::move(savedLevel);
    // Clears just the tracker's own counts. Those in a saved level stay and are counted on.
    _validationAmountByType.clear();
}

void WordValidatorTracker::OnWordValidated(WordValidationResult result, bool userWritten, const std::string&) {
    if (userWritten && std::ranges::count(kCountedResults, result) > 0)
        ++(_savedLevel ? _savedLevel->ValidationAmountByType : _validationAmountByType)[result];
}

int WordValidatorTracker::GetValidatedWordsWithResult(WordValidationResult result) const {
    const auto& amounts = _savedLevel ? _savedLevel->ValidationAmountByType : _validationAmountByType;
    return amounts.contains(result) ? amounts.at(result) : 0;
}

void WordValidatorTracker::AddTrackingGameData(AttrDic& gameData) const {
    // The total covers the counted results alone: 4 InBoard and 2 Invalid words give 6, however
    // many were too short. Results that never occurred are written as 0.
    int total = 0;
    for (const WordValidationResult result : kCountedResults) {
        const int amount = GetValidatedWordsWithResult(result);
        gameData.SetValue("number_" + EnumName(result) + "_combinations", amount);
        total += amount;
    }
    gameData.SetValue("number_total_combinations", total);
}

} // namespace Lexmoor
