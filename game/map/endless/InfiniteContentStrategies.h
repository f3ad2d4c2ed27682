/*
 * Supplies the strategies that a level mode needs to run on endless levels. The end popup and the
 * board's looks build on the campaign's classes and change a few answers, while saving, levels,
 * rewards and tracking derive from more general bases. None of these classes declares a field of
 * its own; they work out their answers when asked.
 */
#pragma once

// Where the endless replay decides otherwise than the campaign. It counts its own levels; the campaign's stand still.

#include "game/map/campaign/StandardStrategies.h"

namespace Lexmoor {

class InfiniteContentModelCollection;

class InfiniteContentEndLevelSaveHandler : public IEndLevelSaveHandler {
public:
    void OnLevelCompleted(const LevelModel& levelModel) override;
    bool CountsWithNextSave() const override { return false; }
};

class InfiniteContentEndLevelPopupHandler : public StandardEndLevelPopupHandler {
public:
    // The order of levels wraps round, so there is a next one after any level.
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return true; }
    void SetEndLevelTitle(Locale::LocalizedTextBase& label, const LevelModel& levelModel) override;
};

class InfiniteContentLevelProvider : public DefaultLevelProvider {
public:
    // The number by which the level is loaded, not the endless count that
    // `GetFirstAndLastLevelInChapter` works with.
    int NextLevel() const override;
    std::shared_ptr<LevelModel> GetLevel(int currentLevel, int currentLevelModelIndex) override;
    void GetFirstAndLastLevelInChapter(int& currentLevel, int& firstLevel, int& lastLevel) override;
    std::string Series() const override;
};

class InfiniteContentLevelRewardProvider : public LevelRewardProvider {
public:
    std::vector<int> GetLevelsWithRewardsPending(int fromLevelId, int toLevelId) override;
    bool LevelHasRewardPending(int level) override;
    std::shared_ptr<const LevelRewardModel> GetRewardModel(int level) override;
    // Nothing to note down: `LevelHasRewardPending` goes by the completed levels, so a reward
    // stops pending once its level is among them.
    void OnRewarded(int) override {}
    bool ShowRewardsInMap() override { return false; }

private:
    /// -1 when none comes within a thousand levels.
    int GetNextLevelWithRewardPending(int currentLevel);
};

class InfiniteContentLevelTrackingHandler : public LevelTrackingHandler {
public:
    InfiniteContentLevelTrackingHandler() : LevelTrackingHandler("infinite_content") {}
};

class InfiniteContentBoardModifier : public StandardBoardModifier {
public:
    void LoadBackground(BoardSceneController& boardScene, bool isNewLevel, EventModeHandlers& handlers) override;
    void UpdateLevelNumber(TopBarView& topBar, int newLevel) override;
};

} // namespace Lexmoor
