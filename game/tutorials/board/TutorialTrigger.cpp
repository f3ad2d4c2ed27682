/*
 * Decides whether a tutorial of the board may start, and records in the player's data which ones
 * are done. A trigger first rules out a recorded tutorial and then puts the occasion to its
 * conditions. Some conditions are plain functions, others are built with a parameter that they
 * capture. The occasion's word divides them: those for a level's beginning want none, those for a
 * word's result need one. Apart from the triggers, a level can be asked by number whether it
 * brings a new lesson, from configuration and level data alone.
 */
#include "game/tutorials/board/TutorialTrigger.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/Session.h"
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/dependency/Service.h"

#include <map>

namespace Lexmoor {

bool HasCompletedTutorial(const PlayerModel& player, TriggeredTutorialType type) {
    // Compared by name, so the enumerators may be reordered, but renaming one makes the players
    // who finished it see it again.
    return std::ranges::count(player.TriggeredTutorialsCompleted, EnumName(type)) > 0;
}

void RecordTutorial(PlayerModel& player, TriggeredTutorialType type) {
    if (!HasCompletedTutorial(player, type))
        player.TriggeredTutorialsCompleted.push_back(EnumName(type));
}

namespace {

using enum TriggeredTutorialType;

/// With the globals that name their levels.
const std::map<TriggeredTutorialType, std::string> kLevelLessons = {
    {FIRST_HAND_TUTORIAL, "first_hand_tutorial_level"},
    {HINT_BOOSTER, "min_level_for_hint"},
    {SELECT_HINT_BOOSTER, "min_level_for_select_hint"},
    {LIGHTNING_BOOSTER, "min_level_for_lighting"},
    {SOCIAL_HELP, "min_level_for_help"},
    {DEFINITION_BOOSTER, "min_level_for_definition"},
};
// These depend on what lies on the board instead of on a configured level number.
const std::map<TriggeredTutorialType, CollectibleType> kTileLessons = {
    {BOMB, CollectibleType::BOMB},
    {SQUIRREL, CollectibleType::SQUIRREL},
    {COINS_WORD, CollectibleType::RESOURCE},
};

bool IsLevelOf(TriggeredTutorialType tutorial, int level) {
    const auto lesson = kLevelLessons.find(tutorial);
    // A tutorial without an entry is a programming error. It shows only when the level is asked:
    // AtLevelOf(SHUFFLE) can be built, but throws at the beginning of a saga level.
    if (lesson == kLevelLessons.end())
        throw InvalidOperationException("kLevelLessons lacks the level of " + EnumName(tutorial) + ".");
    return Service<ConfigModel>().GetTutorialGlobal<int>(lesson->second) == level;
}

} // namespace

// Lessons already completed don't count, so the answer for the same level can change from true to
// false as the player goes on.
bool HasOwnLesson(int level) {
    const auto isNew = [](TriggeredTutorialType type) { return !HasCompletedTutorial(Service<PlayerModel>(), type); };
    for (const auto& [tutorial, global] : kLevelLessons)
        if (isNew(tutorial) && IsLevelOf(tutorial, level))
            return true;
    const auto model = Service<LevelManager>().Levels.GetLevel(level);
    // Without a model for the level, only the lessons above can count.
    for (const auto& [tutorial, collectible] : kTileLessons)
        if (model && isNew(tutorial) &&
            std::ranges::count(model->Collectibles(), collectible, &BaseCollectibleModel::Type) > 0)
            return true;
    return false;
}

bool TutorialTrigger::CanLaunch(const TutorialOccasion& occasion) const {
    // Stops at the first condition that fails, so the order matters for one that also records
    // something. A trigger without conditions starts at the first occasion offered, until it is
    // recorded.
    return !HasCompletedTutorial(occasion.Board.Player(), TutorialType) &&
           std::ranges::all_of(Conditions, [&](const auto& holds) { return holds(occasion); });
}

namespace TutorialConditions {

using LXResourcesUtils::GetResource;
using enum WordValidationResult;

// An occasion without a word compares unequal, so this is false at a level's beginning.
bool BonusWordCompleted(const TutorialOccasion& occasion) { return occasion.Word == InBonus; }

bool NothingElseTaught(const TutorialOccasion&) { return !Service<TutorialLimiterManager>().HasTaught(); }

TutorialTriggerCondition AllBonusWordCompleted(bool areAll) {
    return [=](const TutorialOccasion& occasion) {
        PlayerModel& player = occasion.Board.Player();
        // With 10 words needed, exactly 10 satisfy areAll = true; 9 or 11 satisfy areAll = false.
        return occasion.Word &&
               areAll == (GetResource(player, ResourceType::BONUS_WORD) == player.BonusWordsAmountToChange());
    };
}

TutorialTriggerCondition CollectibleFailedToCollect(CollectibleType collectible, TriggeredTutorialType tutorial) {
    return [=](const TutorialOccasion& occasion) {
        const Tile* tile = occasion.Word ? TileBoardHelper::FirstWithCollectible(occasion.Board, collectible) : nullptr;
        // Writes to the player's data although it is a condition. CanLaunch has looked at the
        // record before, so this takes effect from the next occasion on.
        if (tile && tile->MarkedForReveal)
            RecordTutorial(occasion.Board.Player(), tutorial);
        // A bonus word isn't a failure, even though it leaves the tile hidden.
        return tile && tile->IsHidden() && occasion.Word != InBoard && occasion.Word != InBonus;
    };
}

bool DailyPuzzleLaunched(const TutorialOccasion& occasion) {
    return !occasion.Word && occasion.Board.CurrentGameType == GameType::DAILY_PUZZLE;
}

bool FirefliesWait(const TutorialOccasion& occasion) {
    const auto& fireflies = Service<IFireflyManager>();
    return !occasion.Word && fireflies.ShowTutorial() && fireflies.CanUseFireflies(&occasion.Board);
}

TutorialTriggerCondition FindCollectible(CollectibleType collectible) {
    return [=](const TutorialOccasion& occasion) {
        return !occasion.Word && TileBoardHelper::FirstWithCollectible(occasion.Board, collectible);
    };
}

TutorialTriggerCondition AtLevelOf(TriggeredTutorialType tutorial) {
    return [=](const TutorialOccasion& occasion) {
        const BaseBoardController& board = occasion.Board;
        // The mode comes first, as a level of another mode might carry the same number.
        return !occasion.Word && board.CurrentGameType == GameType::SAGA_MAP &&
               IsLevelOf(tutorial, board.Level().Level);
    };
}

TutorialTriggerCondition DefinitionsAvailable(Ref<SceneObject> button) {
    return [=](const TutorialOccasion& occasion) {
        // The button is looked at when the condition is asked, not when it is built, so it may
        // appear or vanish in between.
        return !occasion.Word && button && button->IsActiveInHierarchy() &&
               Service<GameModel>().IsDictionaryAvailable() && CanUseServer();
    };
}

} // namespace TutorialConditions

} // namespace Lexmoor
