#pragma once

// One level of WordRow: the hidden word is typed into row after row. Each guess is kept at once, so a level that was
// left is built up again from them.

#include "game/board/level/NormalBoardController.h"
#include "game/minigames/word_row/WordRowGuess.h"

namespace Lexmoor {

class TextKeyboardKeyButton;
class WordRowFeature;
class WordRowLevelModel;
class WordRowWordPreview;

class WordRowBoardController : public NormalBoardController {
public:
    WordRowBoardController(HintManager& hintManager, BoardSceneController& boardSceneController);

    const Lexmoor::WordRowLevelModel& WordRowLevelModel() const;
    WordRowCurrentLevelProgress& CurrentLevelProgress() const;
    /// Made with the first level.
    WordRowWordPreview& WordRowPreview() const;
    /// What the guesses have told, row by row. It outlives the level.
    const std::vector<WordRowStates>& WordRowMatrix() const { return _matrix; }
    bool HasTriesLeft() const;

    void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
              std::shared_ptr<EventModeHandlers> handlers) override;
    void LevelWin() override;
    void FailLevel() override;
    std::shared_ptr<SavedLevelModel> SavedLevelData() const override;
    std::optional<std::string> AnswerWord() const override;

    // Here power-ups tell of letters on the keyboard.
    bool HintPowerUp(SceneObject& origin) override { return RevealRandomUnusedKeys(1, origin); }
    bool SuperHintPowerUp(SceneObject& origin) override;
    bool SupportsPowerUp(ResourceType type) const override;
    bool CanShowHintArrow() const override { return !UnusedKeys().empty(); }
    void OnTileSelected(Tile&) override {}

    void FillGameTrackingInformation(AttrDic& gameData) const override;
    AdsSource GetAdsSource() const override { return AdsSource::PushLevelEndWordRow; }

protected:
    std::unique_ptr<BoardGenerator> InitBoardGenerator() override;
    void InitLettersInput() override;
    void OnEnterLevel() override { BonusWordsList.clear(); }
    void StartGameCustom() override;
    void TryStartCompleteLevel() override;
    Routine OnWordFound(const WordData*, bool, bool) override { co_return; } // it is shown as any guess is
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word) override;
    void TryLoadInterstitialVideo() override;

private:
    void MakePreview(SceneObject& layer);
    void ShowTopBarButtons();
    void SelectNextRow();
    void UpdateData();
    void UpdateKeys();
    void UpdateKey(const std::string& letter, TextKeyboardKeyButton& key) const;
    Routine PlayRevealCurrentWord();

    std::vector<std::string> UnusedKeys() const;
    bool RevealRandomUnusedKeys(int amount, SceneObject& origin);
    void PlayHintAnim(const std::string& letter, SceneObject& origin);

    WordRowFeature& _feature;
    int _eventId = 0;
    Ref<WordRowWordPreview> _preview;
    std::vector<WordRowStates> _matrix;
};

} // namespace Lexmoor
