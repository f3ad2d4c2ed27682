#include "game/board/level/GameModeManager.h"

#include "game/board/level/BaseBoardController.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelModel.h"

namespace Lexmoor {

float GameModeView::VerticalTileSeparation() const { return static_cast<float>(_board.Config.TileSeparation); }

SceneObject& GameModeView::TilesBackLayer() const { return *_board.Config.TilesBackLayer; }

SceneObject& GameModeView::TilesFrontLayer() const { return *_board.Config.TilesFrontLayer; }

int GameModeManager::RowsToDisplayCount() const { return _board.LevelInPlay().Rows; }

int GameModeManager::ColumnsToDisplayCount() const { return _board.LevelInPlay().Columns; }

int GameModeManager::GetExtraTimeAfterReplaying() const {
    return _board.Globals().GetGlobal<int>("replay_time_level_extra_time");
}

void GameModeManager::Stop() const {
    for (const Callback<>& action : _stopActions)
        action();
}

void GameModeManager::RegisterOnStartInitManager(OnBaseBoardStartInitManager& hook) {
    _board.InitializationManager().RegisterOnStartInitManager(hook);
    AddOnStopAction([this, &hook] { _board.InitializationManager().RemoveOnStartInitManager(hook); });
}

void GameModeManager::RegisterOnInitializedManager(OnBaseBoardInitializedManager& hook) {
    _board.InitializationManager().RegisterOnInitializedManager(hook);
    AddOnStopAction([this, &hook] { _board.InitializationManager().RemoveOnInitializedManager(hook); });
}

bool ClassicGameModeManager::CollectBonusWords() const { return !_board.IsRepeatingLevel; }

} // namespace Lexmoor
