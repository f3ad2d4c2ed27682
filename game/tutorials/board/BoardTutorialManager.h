#pragma once

// Teaches the board: each tutorial once in a player's life, and one at a time. It also keeps the buttons away that the
// player has not earned yet.
//
// A new tutorial needs a type (TutorialTrigger.h), a step in `tutorials/board_tutorials.template`, a row in
// `AllTriggers` and, if it belongs to a level or a tile, one in `kLevelLessons` or `kTileLessons`
// (TutorialTrigger.cpp).

#include "game/board/screen/BoardNeighbours.h"
#include "game/tutorials/board/TutorialTrigger.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class SelectLetterTutorialStep;
class SimpleArrowButtonClickTutorialStep;
class SpecialTileTutorial;

class BoardTutorialManager : public Component, public IBoardTutorialManager, public IBoardTutorialDispatcher {
public:
    void Init(BaseBoardController& board, BoardSceneController& scene) override;
    void OnLevelLoaded() override;
    void OnLevelIntroCompleted(const LevelModel& level) override;
    bool IsTutorialRunning() const override { return _currentStep; }
    void DisconnectListener(IBoardTutorialListener& listener) override { std::erase(_listeners, &listener); }

    /// In the wheel or beside it, as the configuration says.
    SceneObject& ShuffleButton() const { return _shuffleOnWheel ? *_wheelShuffleButton : *_shuffleButton; }

    void VisitFields(FieldVisitor& fields) override;
    void OnDestroy() override;

private:
    using ArrowStep = SimpleArrowButtonClickTutorialStep;

    std::vector<TutorialTrigger> AllTriggers() const;
    void RegisterTriggers();
    void UpdateButtons() const;
    bool IsAllowed() const;
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word);
    Routine OfferOnce(std::function<bool()> isOnTop);
    void Offer(const TutorialOccasion& occasion);
    void OnTutorialLaunch(const TutorialTrigger& trigger);
    void OnTutorialCompleted(TriggeredTutorialType type);
    void GiveUp();
    void OnTutorialEnded();
    void TellListeners(const std::function<void(IBoardTutorialListener&)>& tell) const;

    Ref<TutorialStep> _bonusWordStep, _dailyPuzzleStep, _coinsStep, _bombFailedStep, _firstLevelStep, _fireflyStep;
    Ref<SpecialTileTutorial> _specialTileStep;
    Ref<SelectLetterTutorialStep> _selectLetterStep;
    Ref<ArrowStep> _helpStep, _hintStep, _lightningStep, _definitionStep;
    Ref<Locale::LocalizedTextBase> _definitionMessage;
    Ref<PowerUpButtonController> _hintButton, _selectButton, _lightningButton, _definitionButton;
    Ref<SceneObject> _helpButton, _shuffleButton, _wheelShuffleButton;

    Ref<BaseBoardController> _board;
    bool _shuffleOnWheel = false;
    std::vector<TutorialTrigger> _pending;
    Ref<TutorialStep> _currentStep;
    std::vector<IBoardTutorialListener*> _listeners;
};

} // namespace Lexmoor
