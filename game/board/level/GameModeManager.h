#pragma once

// The rules in which the boards of the modes differ. The answers here are the usual ones.

#include "game/board/Forward.h"
#include "game/contracts/board/BoardResult.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <vector>

namespace Lexmoor {

class OnBaseBoardInitializedManager;
class OnBaseBoardStartInitManager;

/// How a mode's board is shown. Times are seconds.
class GameModeView {
public:
    explicit GameModeView(BaseBoardController& board) : _board(board) {}
    virtual ~GameModeView() = default;

    virtual float VictorySequenceDelay() const { return 0; }
    virtual float FailureSequenceDelay() const { return 0; }
    virtual float VerticalTileSeparation() const;
    virtual bool ResetTileScale() const { return false; }
    virtual SceneObject& TilesBackLayer() const;
    virtual SceneObject& TilesFrontLayer() const;
    /// Where a found word's letter sets out for its tile, in the world: its place among the word's letters in the
    /// preview. `placeInWord` counts them from the word's middle.
    virtual Vector3 LetterOrigin(const Tile& tile, float placeInWord) const;
    /// Gives the pause before a found word's letters fly.
    virtual float InitiatePauseBeforeTileTravelAnimation(const WordData*) { return 0; }
    virtual void DisplayEnterLevelTileAnimation(Callback<> /*onFinished*/, Callback<> defaultAction) {
        defaultAction();
    }
    /// Calls back with the delay of the hint.
    virtual void InitiatePauseHintTilePowerUp(Callback<float> endPause) { endPause(0); }

protected:
    BaseBoardController& _board;
};

class GameModeManager {
public:
    explicit GameModeManager(BaseBoardController& board) : _board(board) {}
    virtual ~GameModeManager() = default;

    Lexmoor::QuitReason QuitReason = Lexmoor::QuitReason::NONE;
    /// Tiles shown after a failed word.
    int HintsOnFail = 0;

    virtual GameModeView& View() = 0;

    // Words.
    virtual bool AcceptBonusWords() const = 0;
    virtual bool CollectBonusWords() const = 0;
    virtual bool HandleOffensiveWords() const { return false; }
    virtual bool ForbidNotInDictionaryWrittenWords() const { return false; }
    virtual int WordMinimumLenght() const { return 3; }
    virtual bool AllowsDictionary() const { return true; }

    // Tiles.
    virtual int RowsToDisplayCount() const;
    virtual int ColumnsToDisplayCount() const;
    virtual bool AllowsCollectibles() const { return true; }
    virtual bool IsTilesModificationAllowed() const { return true; }
    virtual bool IsHighlightLastWordAllowed() const { return true; }

    // What else goes on around the board.
    virtual bool IsTimedHintAllowed() const { return true; }
    virtual bool IsVideoAdsPowerUpAllowed() const { return true; }
    virtual bool IsPiggyContributionAllowed() const { return true; }
    virtual bool IsTravelScoreAllowed() const { return true; }
    virtual bool AutoPlayInterstitialVideoAllowed() const { return true; }
    virtual bool IsBoardTutorialAllowed() const { return true; }

    // The countdown.
    virtual bool DisableTimeMode() const { return false; }
    virtual int TimeLeftRedSeconds() const { return 10; }
    virtual int TimeLeftWarningSfxSeconds() const { return 5; }
    virtual int GetExtraTimeAfterReplaying() const;

    // A mode may do something of its own first.
    virtual void QuitLevel(bool /*playerDriven*/, Callback<> onQuitLevel) { onQuitLevel(); }
    virtual void LaunchEndLevelSuccess(Callback<> action) { action(); }

    /// The mode is replaced, or the board closes, however the player leaves it.
    void Stop();
    void AddOnStopAction(Callback<> action) { _stopActions.push_back(std::move(action)); }
    // Hooks registered here are removed when the mode ends.
    void RegisterOnStartInitManager(OnBaseBoardStartInitManager& hook);
    void RegisterOnInitializedManager(OnBaseBoardInitializedManager& hook);

protected:
    BaseBoardController& _board;

private:
    std::vector<Callback<>> _stopActions;
};

class ClassicGameModeManager : public GameModeManager {
public:
    explicit ClassicGameModeManager(BaseBoardController& board) : GameModeManager(board), _view(board) {}

    GameModeView& View() override { return _view; }
    bool AcceptBonusWords() const override { return true; }
    bool CollectBonusWords() const override;
    bool HandleOffensiveWords() const override { return true; }

private:
    GameModeView _view;
};

class DailyPuzzleGameModeManager : public ClassicGameModeManager {
public:
    using ClassicGameModeManager::ClassicGameModeManager;

    bool CollectBonusWords() const override { return false; }
};

} // namespace Lexmoor
