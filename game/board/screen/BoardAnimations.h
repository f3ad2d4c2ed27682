#pragma once

// How a board comes and goes.

#include "game/board/Forward.h"
#include "game/board/level/BoardHooks.h"
#include "game/contracts/board/BoardResult.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/RoutineGroup.h"

#include <string>

namespace Lexmoor {

class LetterSelectorAnimator;

/// The wheel, and what stands around it.
class BoardAnimator : public Component {
public:
    Event<> OnLevelIntroComplete;

    void PlayLevelAppearAnimation();
    void PlayLevelDisappearAnimation();
    // Dims the wheel and what stands around it, and back.
    void DisabledBoardAnimation() { Fade(0.5f, 0.3f); }
    void EnabledBoardAnimation() { Fade(1, 0.3f); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void Fade(float alpha, float seconds);

    std::vector<Ref<CanvasGroup>> _fadeElements;
    std::vector<Ref<ClipAnimation>> _introAnimatedElements;
    Ref<LetterSelectorAnimator> _letterSelectorAnimator;
};

/// Lets the tiles grow, row after row.
class EnterLevelTileAnimationManager : public EngineObject {
public:
    enum class AppearDirection { TopToBottom, BottomToTop };

    explicit EnterLevelTileAnimationManager(int rows) : _rows(rows) {}

    Event<> OnAnimationCompleted;

    /// Gives its seconds.
    float PlayTileAppearAnimation(float columnAnimationDelay, const std::vector<Ref<Tile>>& tiles,
                                  AppearDirection direction);
    bool IsAnimating() const { return _isAnimating; }

private:
    int _rows;
    bool _isAnimating = false;
};

/// The entry, and the sequences of a win and of a loss, which end with the popup. All stop when the board closes.
class BaseBoardAnimationManager : public EngineObject, public OnBaseBoardInitializedManager {
public:
    explicit BaseBoardAnimationManager(BaseBoardController& board);

    /// The tiles have left.
    Event<> OnMustReset;
    Event<> OnVictorySequenceEnded;

    /// How the present level's tiles enter; none before the first level.
    EnterLevelTileAnimationManager* TileEntry() const { return _tileEntry.get(); }

    void DoEndLevelSuccess();
    /// Once more for a loss that a mode had kept open, to offer another try.
    void DoEndLevelFailure();
    bool IsPlayingFinishLevel() const { return _isPlayingFinishLevel; }

    /// No letter or point is in flight, and no tile moves.
    bool AreBoardAnimationsFinished() const;
    Routine WaitForBoardAnimations();
    virtual Routine DisappearAnimationSequence(float extraDelay, float delayBeforeTilesAnim);
    void StopAllControlledRoutines();

    void OnInitialized() override { ShowBoard(false); }
    /// Begins the entry. Who overrides it ends it, too: with `EnterLevelTileAnimation`, or with `FinishEntry`.
    void OnStartGame() override;

protected:
    virtual Routine LevelCompleteSequence();
    virtual Routine LevelFailedSequence();
    virtual Routine LevelFailedAnimations();

    void EnterLevelTileAnimation();
    /// Play begins, and the next level may be asked for.
    void FinishEntry();
    virtual void PlayTileDisappearAnimation(const std::vector<Ref<Tile>>& tiles) const;
    Routine DisappearAnimationSequence();
    /// Gives a sequence up, with an error, when the configuration's time has passed.
    Routine DoOrTimeout(Routine sequence, std::string sequenceId);
    RoutineHandle StartControlledRoutine(Routine routine) { return _routines.Start(std::move(routine)); }
    /// After `ClosePopups`.
    void OnLevelFinishedAnimCompleted(BoardResult result);

    BaseBoardController& _board;

private:
    void ShowBoard(bool isShown) const;

    std::unique_ptr<EnterLevelTileAnimationManager> _tileEntry;
    bool _isPlayingFinishLevel = false;
    RoutineGroup _routines;
};

} // namespace Lexmoor
