/*
 * Gives the usual answers of a game mode that need the board: how its tiles are laid out and
 * shown, and how long a replay adds. The manager also keeps a list of stop actions. Registering an
 * initialization hook adds the action that removes it, and Stop() runs the list when the mode
 * ends.
 */
#include "game/board/level/GameModeManager.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/preview/WordPreview.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelModel.h"

namespace Lexmoor {
namespace {

/// Between two letters that leave the preview.
constexpr float kLetterSpacing = 62;

} // namespace

float GameModeView::VerticalTileSeparation() const { return static_cast<float>(_board.Config.TileSeparation); }

SceneObject& GameModeView::TilesBackLayer() const { return *_board.Config.TilesBackLayer; }

SceneObject& GameModeView::TilesFrontLayer() const { return *_board.Config.TilesFrontLayer; }

// For a place of -1 the offset in the preview is -62, and for 1 it is 62. The transform then turns
// this into a world position, so the letter follows the preview wherever it stands.
Vector3 GameModeView::LetterOrigin(const Tile&, float placeInWord) const {
    return _board.Config.LetterSelector->Preview().GetTransform().ToWorld({placeInWord * kLetterSpacing, 0});
}

int GameModeManager::RowsToDisplayCount() const { return _board.LevelInPlay().Rows; }

int GameModeManager::ColumnsToDisplayCount() const { return _board.LevelInPlay().Columns; }

int GameModeManager::GetExtraTimeAfterReplaying() const {
    return _board.Globals().GetGlobal<int>("replay_time_level_extra_time");
}

void GameModeManager::Stop() {
    // The list is emptied before the first action runs. A second Stop() therefore repeats nothing,
    // and an action added by a running one goes to the new list without disturbing this loop.
    for (const Callback<>& action : std::exchange(_stopActions, {}))
        action();
}

// The stop action keeps a reference to the hook, not a copy, so the hook must live until Stop()
// has run.
void GameModeManager::RegisterOnStartInitManager(OnBaseBoardStartInitManager& hook) {
    _board.InitializationManager().RegisterOnStartInitManager(hook);
    AddOnStopAction([this, &hook] { _board.InitializationManager().RemoveOnStartInitManager(hook); });
}

void GameModeManager::RegisterOnInitializedManager(OnBaseBoardInitializedManager& hook) {
    _board.InitializationManager().RegisterOnInitializedManager(hook);
    AddOnStopAction([this, &hook] { _board.InitializationManager().RemoveOnInitializedManager(hook); });
}

// In a repeated level bonus words are still accepted, as AcceptBonusWords() stays true, but they
// are not collected.
bool ClassicGameModeManager::CollectBonusWords() const { return !_board.IsRepeatingLevel; }

} // namespace Lexmoor
