/*
 * Wins a saved level whose words are all found, without opening a board. It picks the campaign or
 * the endless run, loads the level that comes next there and checks the save against it. The
 * reward box is chosen first, then the level is completed, and then words, points, stars and the
 * box are given. That order matters, because completing the level and adding stars change what the
 * box is chosen from.
 */
#include "game/map/campaign/SolvedLevel.h"

#include "game/contracts/features/Features.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/Categories.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

/// Also when its last letters were still on their way.
bool IsSolved(const SavedLevelModel& saved, const LevelModel& level) {
    // The save must belong to this level before its tiles are compared. A missing tile counts like
    // a hidden one, and a single such letter leaves the level unsolved.
    return PlayerModel::IsSavedData(&saved, level) && std::ranges::all_of(level.Words(), [&](const WordData& word) {
               for (int letter = 0; letter < word.Length(); ++letter)
                   if (const SavedTileInfo* tile = saved.TileAt(word.PositionOf(letter)); !tile || tile->Hidden)
                       return false;
               return true;
           });
}

/// The box that the level opens.
std::shared_ptr<const LevelRewardModel> BoxOf(LevelRewardProvider& rewards, const PlayerModel& player, int level,
                                              int stars) {
    if (!Service<GameModel>().UseStarProgression())
        return rewards.LevelHasRewardPending(level) ? rewards.GetRewardModel(level) : nullptr;
    // Stars not yet added are counted in. With 18 stars and 5 from this level, a box at 20 is
    // reached since 20 <= 23, while one at 25 gives null.
    const int before = static_cast<int>(LXResourcesUtils::GetResource(player, ResourceType::STAR_POINTS));
    const auto next = NextStarReward(rewards, before);
    return next && next->Stars <= before + stars ? next->Model : nullptr;
}

} // namespace

void CompleteSolvedLevel(PlayerModel& player) {
    const auto saved = player.SavedLevel; // completing the level drops it
    if (!saved)
        return;
    // With 200 released levels, a player whose next level is 201 is in the endless run; at 200 it
    // is still the campaign.
    const NoEventModeHandlers mode(player, ReleasedLevelCount() < player.HighestLevelNotCompleted());
    const auto level = mode.LevelProvider->GetLevel(mode.LevelProvider->NextLevel(), 0);
    if (!level || !IsSolved(*saved, *level))
        return;
    int number = level->Level, first = 0, last = 0;
    mode.LevelProvider->GetFirstAndLastLevelInChapter(number, first, last); // the endless run counts its own
    // Must stay ahead of the completion, after which the level may no longer count as pending, and
    // ahead of the stars below, which would otherwise be counted twice.
    const auto box = BoxOf(*mode.LevelRewardProvider, player, number, saved->Stars);
    mode.OnLevelCompleted(*level);
    if (auto* bank = FindService<IPiggyBank>())
        bank->FillBankWithWords(saved->ValidationAmountByType[WordValidationResult::InBoard] +
                                saved->ValidationAmountByType[WordValidationResult::InBonus]);
    LXResourcesUtils::ModifyResourceTracked(player, ResourceType::TRAVEL_POINTS, saved->TravelPoints, nullptr,
                                            Tracking::CategoryMap);
    if (Service<GameModel>().UseStarProgression())
        LXResourcesUtils::ModifyResourceTracked(player, ResourceType::STAR_POINTS, saved->Stars, nullptr,
                                                Tracking::CategoryMap);
    if (box)
        LXResourcesUtils::GiveReward(player, box->Reward(), Tracking::CategoryMap,
                                     Tracking::SubcategoryLevelCompleteReward);
}

} // namespace Lexmoor
