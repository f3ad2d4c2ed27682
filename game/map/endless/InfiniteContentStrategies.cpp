/*
 * Answers the board's questions for endless play from the player's own progress and from
 * `InfiniteContentModelCollection`. The level that is loaded comes from the common level
 * collection by way of `NextLevel`, while chapters and rewards go by how many endless levels were
 * completed. Progress is reported in `OnLevelCompleted`, and the background's count moves on in
 * `LoadBackground`; the other methods just read.
 */
#include "game/map/endless/InfiniteContentStrategies.h"

#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/hud/TopBarView.h"
#include "game/map/endless/InfiniteContent.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

namespace Lexmoor {
namespace {

PlayerModel& Player() { return Service<PlayerModel>(); }

} // namespace

void InfiniteContentEndLevelSaveHandler::OnLevelCompleted(const LevelModel& levelModel) {
    Player().RandomLevelCompleted(static_cast<int>(levelModel.Words().size()));
}

void InfiniteContentEndLevelPopupHandler::SetEndLevelTitle(Locale::LocalizedTextBase& label, const LevelModel&) {
    label.SetLocalizedTextKey(
        Locale::LocalizeTextKey("level_complete_subtitle").AddParamText(Player().CurrentLevelLabel()));
}

int InfiniteContentLevelProvider::NextLevel() const { return Player().NextRandomLevel(); }

// Both arguments are ignored; the player's next level decides.
std::shared_ptr<LevelModel> InfiniteContentLevelProvider::GetLevel(int, int) {
    return Service<LevelManager>().Levels.GetLevel(NextLevel());
}

std::string InfiniteContentLevelProvider::Series() const { return LevelProvider::Series() + " endless"; }

void InfiniteContentLevelProvider::GetFirstAndLastLevelInChapter(int& currentLevel, int& firstLevel, int& lastLevel) {
    const int completed = Player().CompletedRandomLevels();
    const int length = Service<InfiniteContentModelCollection>().ChapterLevels;
    currentLevel = completed + 1;
    // With 23 completed and chapters of 10, the current level is 24, in a chapter from 21 to 30. A
    // length of 0 must not reach the modulo.
    firstLevel = currentLevel - (length == 0 ? completed : completed % length);
    lastLevel = firstLevel + length - 1;
}

std::vector<int> InfiniteContentLevelRewardProvider::GetLevelsWithRewardsPending(int fromLevelId, int toLevelId) {
    std::vector<int> levels;
    // Both ends are included. The search resumes one past each find, or it would return the same
    // level again.
    for (int level = GetNextLevelWithRewardPending(fromLevelId); level != -1 && level <= toLevelId;
         level = GetNextLevelWithRewardPending(level + 1))
        levels.push_back(level);
    return levels;
}

int InfiniteContentLevelRewardProvider::GetNextLevelWithRewardPending(int currentLevel) {
    constexpr int kReach = 1000;
    // A limit is needed, as a table without rewards would keep the search going. The last level
    // looked at is `currentLevel` + 1000.
    for (int level = currentLevel; level <= currentLevel + kReach; ++level)
        if (LevelHasRewardPending(level))
            return level;
    return -1;
}

// With 12 as the highest completed count, level 12 is no longer pending, but 13 may be.
bool InfiniteContentLevelRewardProvider::LevelHasRewardPending(int level) {
    return Service<InfiniteContentModelCollection>().LevelHasReward(level) &&
           level > Player().LanguagesProgressionData.MaxCompletedRandomLevels();
}

std::shared_ptr<const LevelRewardModel> InfiniteContentLevelRewardProvider::GetRewardModel(int level) {
    return Service<InfiniteContentModelCollection>().GetLevelRewardModel(level);
}

void InfiniteContentBoardModifier::LoadBackground(BoardSceneController& boardScene, bool isNewLevel,
                                                  EventModeHandlers&) {
    // Asked just once, since each call for a new level counts towards the change of picture.
    const auto next = Service<InfiniteContentManager>().GetNextBackground(isNewLevel);
    boardScene.BackgroundLoader().LoadRandomLevelBackground(next.Background, next.Particles);
    LevelBackground = next.Background;
}

void InfiniteContentBoardModifier::UpdateLevelNumber(TopBarView& topBar, int) { topBar.UpdateLevelRandom(); }

} // namespace Lexmoor
