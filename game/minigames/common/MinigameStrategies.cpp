/*
 * Supplies the default handlers for games outside the saga and sends their tracking events. The
 * constructor fills the strategy slots that such games share, and a derived mode adds or replaces
 * its own. QuestionTrackingHandler builds the data of each event anew from the board through
 * LevelData, then adds what belongs to that event and passes it to the TrackingManager.
 */
#include "game/minigames/common/MinigameStrategies.h"

#include "game/board/level/BaseBoardController.h"
#include "game/map/campaign/StandardLevelMapModifier.h"
#include "game/map/campaign/StandardMusicHandler.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/model/map/MapModel.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

// Runs before a derived constructor's body, which can therefore replace any of these.
// LevelProvider and LevelTrackingHandler are not set here, so a mode that reads them has to set
// them itself.
MinigameModeHandlers::MinigameModeHandlers() {
    EndLevelSaveHandler = std::make_shared<DoNothingEndLevelSaveHandler>();
    StartLevelPopupHandler = std::make_shared<EmptyStartLevelPopupHandler>();
    LevelRewardProvider = std::make_shared<DefaultLevelRewardProvider>();
    SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(false);
    MapModifier = std::make_shared<StandardLevelMapModifier>();
    MusicHandler = std::make_shared<StandardMusicHandler>();
    MapModelProvider = std::make_shared<StandardMapConfigProvider>(&Service<MapModel>());
    GameModeFactory = std::make_shared<StandardGameModeFactory>();
    ContentHandler = std::make_shared<EmptyContentHandler>();
}

void MinigameModeManager::ForceEndLevelTrack(BaseBoardController& board) {
    board.TrackLevelEnd(BoardResult::Quit, Lexmoor::QuitReason::PLAYER_QUIT);
}

AttrDic QuestionTrackingHandler::LevelData(const BaseBoardController& board) const {
    AttrDic data = Service<TrackingManager>().LevelCommonData(
        {.LevelType = LevelType, .FirstTime = true, .Level = board.Level().Level});
    // Comes after the common data, so a subclass finds those fields already in place when it adds
    // its own.
    DescribeQuestion(board, data);
    return data;
}

// The caller's tracking data and started flag are ignored; the event rests on the board alone.
void QuestionTrackingHandler::LevelStart(BaseBoardController& board, LevelTrackingData, bool) {
    AttrDic data = LevelData(board);
    data.SetValue("level_start", false);
    Service<TrackingManager>().LevelStart(data);
}

void QuestionTrackingHandler::LevelEnd(BaseBoardController& board, LevelTrackingData, std::int64_t, std::int64_t,
                                       BoardResult result, QuitReason quitReason, int) {
    AttrDic data = LevelData(board);
    data.SetValue("time_played", board.TimePlayed);
    // The points passed in are ignored, since a question earns none in the saga.
    data.SetValue("level_points", 0);
    data.SetValue("level_result", TrackingManager::GetLevelResult(result, quitReason));
    // Adds its fields to the same dictionary, so it has to run before the event is sent.
    board.ValidatorTracker().AddTrackingGameData(data);
    Service<TrackingManager>().LevelEnd(data);
}

void QuestionTrackingHandler::WordFound(BaseBoardController& board, LevelTrackingData, const std::string& word) {
    AttrDic data = LevelData(board);
    data.SetValue("word", word);
    Service<TrackingManager>().WordFound(data);
}

} // namespace Lexmoor
