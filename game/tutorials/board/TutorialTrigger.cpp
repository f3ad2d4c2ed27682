#include "game/tutorials/board/TutorialTrigger.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/dependency/Service.h"
#include "game/board/collectibles/ICollectible.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/board/level/NormalBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

namespace Lexmoor {

bool HasCompletedTutorial(const PlayerModel& player, TriggeredTutorialType type) {
    return std::ranges::count(player.TriggeredTutorialsCompleted, EnumName(type)) > 0;
}

void RecordTutorial(PlayerModel& player, TriggeredTutorialType type) {
    if (!HasCompletedTutorial(player, type))
        player.TriggeredTutorialsCompleted.push_back(EnumName(type));
}

bool TutorialTrigger::CanLaunch(const TutorialOccasion& occasion) const {
    return !HasCompletedTutorial(occasion.Board.Player(), TutorialType) &&
           std::ranges::all_of(Conditions, [&](const auto& holds) { return holds(occasion); });
}

namespace TutorialConditions {

using LXResourcesUtils::GetResource;
using enum WordValidationResult;

bool BonusWordCompleted(const TutorialOccasion& occasion) { return occasion.Word == InBonus; }

bool NothingElseTaught(const TutorialOccasion&) { return !Service<TutorialLimiterManager>().HasTaught(); }

TutorialTriggerCondition AllBonusWordCompleted(bool areAll) {
    return [=](const TutorialOccasion& occasion) {
        PlayerModel& player = occasion.Board.Player();
        return occasion.Word &&
               areAll == (GetResource(player, ResourceType::BONUS_WORD) == player.BonusWordsAmountToChange());
    };
}

TutorialTriggerCondition CollectibleFailedToCollect(CollectibleType collectible, TriggeredTutorialType tutorial) {
    return [=](const TutorialOccasion& occasion) {
        const Tile* tile = occasion.Word ? TileBoardHelper::FirstWithCollectible(occasion.Board, collectible) : nullptr;
        if (tile && tile->MarkedForReveal)
            RecordTutorial(occasion.Board.Player(), tutorial);
        return tile && tile->IsHidden() && occasion.Word != InBoard && occasion.Word != InBonus;
    };
}

bool DailyPuzzleLaunched(const TutorialOccasion& occasion) {
    return !occasion.Word && occasion.Board.CurrentGameType == GameType::DAILY_PUZZLE;
}

bool OwnsFireflies(const TutorialOccasion& occasion) {
    return !occasion.Word && Service<IFireflyManager>().ShowTutorial();
}

TutorialTriggerCondition FindCollectible(CollectibleType collectible) {
    return [=](const TutorialOccasion& occasion) {
        return !occasion.Word && TileBoardHelper::FirstWithCollectible(occasion.Board, collectible);
    };
}

TutorialTriggerCondition AtLevelOf(std::string global) {
    return [=](const TutorialOccasion& occasion) {
        BaseBoardController& board = occasion.Board;
        return !occasion.Word && As<NormalBoardController>(&board) &&
               board.Level().Level == board.Globals().GetTutorialGlobal<int>(global);
    };
}

TutorialTriggerCondition DefinitionsAvailable(Ref<SceneObject> button) {
    return [=](const TutorialOccasion& occasion) {
        using namespace Connectivity;
        return !occasion.Word && button && button->IsActiveInHierarchy() &&
               Service<GameModel>().IsDictionaryAvailable() &&
               Service<IConnectivityWatcher>().Connectivity() == ConnectivityStatus::Connected;
    };
}

} // namespace TutorialConditions

} // namespace Lexmoor
