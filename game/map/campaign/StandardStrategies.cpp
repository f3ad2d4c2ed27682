/*
 * Holds the campaign's rules for playing levels one after another: which level is next, where
 * released content ends, what happens at a level's start and end, which rewards are open and how
 * the board looks. The strategies keep little themselves and read the player, map and
 * configuration through services at each call, so their answers change once a level is completed.
 * The released level count links several parts: it decides when play returns to the map and when
 * the next level is shown by a label instead of a number.
 */
#include "game/map/campaign/StandardStrategies.h"

#include "game/board/end/EndLevelStarPopupController.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/store/Offers.h"
#include "game/map/endless/InfiniteContent.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/config/LevelsCustomizationConfig.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/map/MapConfig.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

int CampaignLevelCount() { return Service<LevelManager>().Levels.GetNumOfLevels(); }

int ReleasedLevelCount() {
    const int count = CampaignLevelCount();
    // The first cell still waiting for release marks the end. If it starts at level 401, then 400
    // levels are released; with no such cell the whole campaign is.
    const MapCells waiting = ContentReleaseManager::GetAllMapContent(count, Service<MapModel>(),
                                                                     ContentReleaseManager::TypeContent::NOT_RELEASED);
    return waiting.empty() ? count : waiting.front()->StartingLevel() - 1;
}

std::string NextCampaignLevelText() {
    const PlayerModel& player = Service<PlayerModel>();
    const int next = player.HighestLevelNotCompleted();
    // Past the released levels a campaign number would name a level that cannot be played yet, so
    // the player's own label is used.
    return next > ReleasedLevelCount() ? player.CurrentLevelLabel() : std::to_string(next);
}

// --- A level's start and end -----------------------------------------------------------------------------------------

void StandardStartLevelPopupHandler::OnLevelStart(BoardSceneController& boardSceneController) {
    // The offers are asked when the board runs this callback, not before.
    boardSceneController.TryAddExternalPopup(
        [](ScreenCallback onCreated) { return Service<IOfferPopupSpotManager>().OnStartLevel(std::move(onCreated)); });
}

void StandardEndLevelSaveHandler::OnLevelCompleted(const LevelModel& levelModel) {
    PlayerModel& player = Service<PlayerModel>();
    // Read before the completion, which changes it. A win that leaves the total over all languages
    // as it was is not tracked again.
    const int before = player.GetTotalCompletedLevelsAllLanguages();
    player.LevelCompleted(levelModel.Level, static_cast<int>(levelModel.Words().size()));
    if (const int after = player.GetTotalCompletedLevelsAllLanguages(); after > before)
        Service<TrackingManager>().TrackTotalLevelsCompleted(after);
}

bool StandardEndLevelPopupHandler::CanPlayNextLevel(BaseBoardController& board, const LevelModel& levelModel,
                                                    bool firstTimeCompleted) {
    const bool endsHere = levelModel.SharedData->BackToMapOnFinish || levelModel.Level == ReleasedLevelCount();
    // Finishing level 20 for the first time goes to the map if level 21 opens a world and the
    // setting is on. A repeated win plays straight on, and a level that ends here anyway does not
    // count as opening one.
    const bool opensWorld = !endsHere && firstTimeCompleted &&
                            Service<ConfigModel>().GetGlobal<bool>("go_to_map_on_new_chapter") &&
                            Service<MapModel>().IsFirstLevelOfWorld(levelModel.Level + 1);
    if (!endsHere && !opensWorld)
        return true;
    // The flag tells the map view whether a new world is the reason. Returning false keeps the
    // board from going on to the next level.
    board.BoardScene().SetUpMapView(opensWorld);
    return false;
}

void StandardEndLevelPopupHandler::ShowPopup(BaseBoardController& board, const BoardConfigData& config,
                                             BoardResult result) {
    // Stars are shown for a win alone; other results get the standard popup even with star
    // progression.
    if (result != BoardResult::Success || !Service<GameModel>().UseStarProgression())
        return ShowPopupStandard(board, config, result);
    EndLevelStarPopupController::Show(board);
}

void StandardLevelTrackingHandler::LevelStart(BaseBoardController& board, LevelTrackingData level, bool hasStarted) {
    // The shared tracking runs first, and the campaign adds its funnel event to it. LevelEnd does
    // the same.
    LevelTrackingHandler::LevelStart(board, level, hasStarted);
    Service<TrackingManager>().TrackFunnelLevelEvent(level.Level, FunnelLevelEvent::START_LEVEL);
}

void StandardLevelTrackingHandler::LevelEnd(BaseBoardController& board, LevelTrackingData level,
                                            std::int64_t levelPoints, std::int64_t totalPoints, BoardResult result,
                                            QuitReason quitReason, int replacementWordsFound) {
    LevelTrackingHandler::LevelEnd(board, level, levelPoints, totalPoints, result, quitReason, replacementWordsFound);
    Service<TrackingManager>().TrackFunnelLevelEvent(level.Level, FunnelLevelEvent::END_LEVEL);
}

// --- Levels ----------------------------------------------------------------------------------------------------------

int StandardLevelProvider::NextLevel() const { return Service<PlayerModel>().HighestLevelNotCompleted(); }

std::shared_ptr<LevelModel> StandardLevelProvider::GetLevel(int currentLevel, int) {
    return Service<LevelManager>().Levels.GetLevel(currentLevel);
}

void StandardLevelProvider::GetFirstAndLastLevelInChapter(int& currentLevel, int& firstLevel, int& lastLevel) {
    const MapModel& map = Service<MapModel>();
    // A level outside the map's cells forms a chapter of its own, with first and last both equal
    // to it.
    firstLevel = lastLevel = currentLevel;
    if (const int cell = map.GetCellDataIndexForLevel(currentLevel); cell >= 0) {
        // The call also fills in firstLevel, which the next line needs. A start of 21 with 15
        // levels gives 35 as the last.
        const int levels = map.TotalLevelsAndStartingLevelForLocation(cell, firstLevel);
        lastLevel = firstLevel + levels - 1;
    }
}

std::shared_ptr<GameModeManager> StandardGameModeFactory::CreateGameModeManager(const LevelModel& levelModel,
                                                                                BaseBoardController& board) {
    switch (levelModel.SharedData->Type) {
    case LevelType::DAILY_PUZZLE:
        return std::make_shared<DailyPuzzleGameModeManager>(board);
    case LevelType::BOMB:
    case LevelType::NORMAL:
    case LevelType::SQUIRREL:
        return std::make_shared<ClassicGameModeManager>(board);
    default:
        // Other types go to the bound factories, and the first one to return a manager wins. This
        // class must not be bound among them, or an unknown type could make it call itself without
        // end.
        for (IGameModeFactory* other : FindServices<IGameModeFactory>())
            if (auto manager = other->CreateGameModeManager(levelModel, board))
                return manager;
        return nullptr;
    }
}

void StandardContentHandler::SetContentNode(MapCells& mapCellList) {
    if (mapCellList.empty())
        return;
    MapCellData& last = *mapCellList.back();
    // The size is taken before the new cell is added, so after 12 cells it gets 12, its zero-based
    // index. The cell is both linked from the last one and put in the list.
    last.CellExternalData.NextCellData =
        MapCellData::CreateComingSoonCell(static_cast<int>(mapCellList.size()), last, Service<MapConfig>());
    mapCellList.push_back(last.CellExternalData.NextCellData);
}

// --- Rewards ---------------------------------------------------------------------------------------------------------

std::vector<int> StandardLevelRewardProvider::GetLevelsWithRewardsPending(int fromLevelId, int toLevelId) {
    std::vector<int> levels;
    // Levels beyond the campaign are cut off, and a start behind the end gives an empty list.
    for (int level = fromLevelId, last = std::min(toLevelId, CampaignLevelCount()); level <= last; ++level)
        if (LevelHasRewardPending(level))
            levels.push_back(level);
    return levels;
}

bool StandardLevelRewardProvider::LevelHasRewardPending(int level) {
    if (!Service<MapConfig>().LevelHasReward(level))
        return false;
    const int maxLevel = Service<PlayerModel>().LanguagesProgressionData.MaxLevel(),
              next = Service<PlayerModel>().HighestLevelNotCompleted();
    // If both are 30, level 30 is still to be won and its box is open. If the maximum is 50 and
    // the next level is 30, the boxes up to 50 count as taken and 51 is the first open one.
    return maxLevel == next ? level >= next : level > maxLevel;
}

std::shared_ptr<const LevelRewardModel> StandardLevelRewardProvider::GetRewardModel(int level) {
    const MapConfig& map = Service<MapConfig>();
    // The stars of all languages are one sum, which leads on to the boxes of the endless run.
    if (Service<GameModel>().UseStarProgression() && level > map.LastLevelWithReward())
        return Service<InfiniteContentModelCollection>().GetLevelRewardModel(level);
    return map.GetLevelRewardModel(level);
}

// With star progression a box hangs on a sum of stars, not on a level, so no node can stand for
// it.
bool StandardLevelRewardProvider::ShowRewardsInMap() { return !Service<GameModel>().UseStarProgression(); }

// --- The board's look ------------------------------------------------------------------------------------------------

Color StandardBoardModifier::BaseColor() const {
    // A colour configured for LevelBackground wins, and the usual modifier fills the gap. The two
    // colours below follow the same rule.
    return Service<LevelsCustomizationConfig>().GetBaseColor(LevelBackground).value_or(_usual.BaseColor());
}

Color StandardBoardModifier::TextColor() const {
    return Service<LevelsCustomizationConfig>().GetBoardLetterColor(LevelBackground).value_or(_usual.TextColor());
}

Color StandardBoardModifier::WheelLetterColor() const {
    return Service<LevelsCustomizationConfig>()
        .GetWheelLetterColor(LevelBackground)
        .value_or(_usual.WheelLetterColor());
}

std::string StandardBoardModifier::AmbianceMusic() const {
    // Unlike the colours, this has no fallback: the configured value is passed on as it is.
    return Service<LevelsCustomizationConfig>().GetAmbianceMusic(LevelBackground);
}

} // namespace Lexmoor
