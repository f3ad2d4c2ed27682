#pragma once

// How the campaign decides what a level mode must decide. Other modes use some of these, too.

#include "game/board/level/BoardStrategies.h"
#include "game/modes/LevelStrategies.h"
#include "game/rewards/granting/LevelRewardProvider.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

class LevelsCustomizationConfig;
class MapConfig;

class StandardEndLevelSaveHandler : public IEndLevelSaveHandler {
public:
    void OnLevelCompleted(const LevelModel& levelModel) override;
    bool CountsWithNextSave() const override { return false; }
};

class StandardStartLevelPopupHandler : public IStartLevelPopupHandler {
public:
    void OnLevelStart(BoardSceneController& boardSceneController) override;
};

class StandardEndLevelPopupHandler : public EndLevelPopupHandler {
public:
    bool CanPlayNextLevel(BaseBoardController& board, const LevelModel& levelModel, bool firstTimeCompleted) override;
    void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) override;
};

class StandardLevelProvider : public LevelProvider {
public:
    int NextLevel() const override;
    std::shared_ptr<LevelModel> GetLevel(int currentLevel, int currentLevelModelIndex) override;
    int GetNextModelIndexToPlay(int, int) override { return 0; }
    /// A level outside the map is a chapter of its own.
    void GetFirstAndLastLevelInChapter(int& currentLevel, int& firstLevel, int& lastLevel) override;
};

/// A reward that was reached in one language is not offered again in another.
class StandardLevelRewardProvider : public LevelRewardProvider {
public:
    std::vector<int> GetLevelsWithRewardsPending(int fromLevelId, int toLevelId) override;
    bool LevelHasRewardPending(int level) override;
    std::shared_ptr<const LevelRewardModel> GetRewardModel(int level) override;
    void OnRewarded(int) override {}
    bool ShowRewardsInMap() override;
};

class StandardLevelTrackingHandler : public LevelTrackingHandler {
public:
    StandardLevelTrackingHandler() : LevelTrackingHandler("map") {}

    void LevelStart(BaseBoardController& board, LevelTrackingData level, bool hasStarted) override;
    void LevelEnd(BaseBoardController& board, LevelTrackingData level, std::int64_t levelPoints,
                  std::int64_t totalPoints, BoardResult result, QuitReason quitReason,
                  int replacementWordsFound) override;
};

/// Takes the colours and the sound of the level's background.
class StandardBoardModifier : public BoardModifier {
public:
    Color BaseColor() const override;
    Color TextColor() const override;
    Color WheelLetterColor() const override;
    std::string AmbianceMusic() const override;

private:
    StaticBoardModifier _usual;
};

/// The rules of other level types come from the services that are bound as `IGameModeFactory`.
class StandardGameModeFactory : public IGameModeFactory {
public:
    std::shared_ptr<GameModeManager> CreateGameModeManager(const LevelModel& levelModel,
                                                           BaseBoardController& baseBoardController) override;
};

/// Closes the map with the coming-soon cell.
class StandardContentHandler : public IContentHandler {
public:
    void SetContentNode(std::vector<std::shared_ptr<MapCellData>>& mapCellList) override;
};

/// Of the puzzle language that is loaded.
int CampaignLevelCount();
/// Without those of worlds that are still to come: until then the endless run goes on.
int ReleasedLevelCount();
/// The number that the player sees. Endless levels don't count once an update has brought more of the campaign.
std::string NextCampaignLevelText();

} // namespace Lexmoor
