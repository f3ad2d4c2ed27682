#pragma once

// The word search: the player strokes over words in a field of letters. They vanish, and what lies above them falls.

#include "game/minigames/quiz/BonusGameChoiceBoardController.h"

#include "engine/animation/Tween.h"

#include <map>

namespace Lexmoor {

class RidoZudBoardController : public BonusGameChoiceBoardController {
public:
    RidoZudBoardController(HintManager& hintManager, BoardSceneController& boardSceneController);

    /// Words found.
    int Score() const { return _score; }
    using Tiles = std::vector<Ref<Tile>>;
    /// A run of letters that makes a word, if there is one.
    Tiles FindBoardWord() const;
    /// Lays the field out anew, with one of the level's words in a line. False when none can be made any more.
    bool Shuffle();

    void OnLevelLoaded() override {}
    /// A word that is stroked when the time ends still counts.
    void ShowReplayTimePopup(Callback<> noPressed, Callback<> yesPressed) override;
    void OnTileSelected(Tile&) override {}
    void StopMoves() {
        for (auto& [tile, move] : std::exchange(_moves, {}))
            move.Kill();
    }
    bool CanShowHintArrow() const override { return false; }

protected:
    const char* PanelTemplate() const override { return "BonusGameChoice/WordSearchPanel"; }
    void SetUpLevel() override { CommonInit(); }
    std::unique_ptr<BoardGenerator> InitBoardGenerator() override;
    void InitLettersInput() override {}
    void OnEnterLevel() override {}
    void StartGameCustom() override;
    int LastQuestion() const override { return 0; } // one grid is a run

private:
    GridPosition CellOf(const Tile& tile) const;
    bool IsWord(const Tiles& tiles) const;

    void OnTileDragStart(Tile& tile);
    void OnTileDragHover(Tile& tile);
    void OnTileDragEnd(Tile&);
    void SwitchSelected(Tiles newSelected);

    void TakeWord();
    void LetFall(int column, int fromRow);
    void SendPoint(const Tile& tile);
    Routine CheckShuffle();
    /// Of a word that can still be laid out; none when there is none.
    Tiles TilesForNextWord() const;
    Tiles TilesFor(const std::string& word) const;
    void MoveTo(const Ref<Tile>& tile, GridPosition cell, float seconds);

    std::map<Tile*, Tween> _moves;
    Ref<Tile> _dragStart;
    Tiles _selected;
    int _score = 0;
    RoutineHandle _wordCheck;
};

/// The field takes the middle of the screen: there is no wheel.
class RidoZudGameModeView : public GameModeView {
public:
    explicit RidoZudGameModeView(BaseBoardController& board);

    bool ResetTileScale() const override { return true; }
};

class RidoZudGameModeManager : public BonusGameChoiceModeManager {
public:
    using BonusGameChoiceModeManager::BonusGameChoiceModeManager;

    GameModeView& View() override { return _view; }
    int RowsToDisplayCount() const override;
    int ColumnsToDisplayCount() const override;
    bool AllowsCollectibles() const override { return false; }

private:
    RidoZudGameModeView _view{_board};
};

} // namespace Lexmoor
