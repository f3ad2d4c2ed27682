/*
 * Puts together the strategies with which the shared board plays one daily puzzle, and defines
 * those that differ from the standard ones. The level and reward providers hold the same puzzle
 * and find its record by DateId. A reward is drawn when first asked for and kept until OnRewarded
 * claims it, so the one shown beforehand is the one given. A win opens the daily popup, which the
 * board controller configures; other results get the standard one.
 */
#include "game/events/daily/DailyEventModeHandlers.h"

#include "game/events/daily/DailyPuzzleBoardController.h"
#include "game/events/daily/DailyPuzzleEndLevelPopupController.h"
#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/hud/TopBarView.h"
#include "game/map/campaign/StandardMusicHandler.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/Categories.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

constexpr const char* kRewardStack = "daily_puzzle";

} // namespace

DailyEventModeHandlers::DailyEventModeHandlers(const std::shared_ptr<DailyPuzzleModel>& puzzle)
    : EventModeHandlers(&Service<PlayerModel>().UnwonBoards) {
    StartLevelPopupHandler = std::make_shared<StandardStartLevelPopupHandler>();
    EndLevelPopupHandler = std::make_shared<DailyEndLevelPopupHandler>();
    LevelProvider = std::make_shared<DailyLevelProvider>(puzzle);
    LevelRewardProvider = std::make_shared<DailyLevelRewardProvider>(puzzle);
    SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(true);
    // The type needs its namespace here because the member of the same name hides it.
    LevelTrackingHandler = std::make_shared<Lexmoor::LevelTrackingHandler>(Tracking::CategoryDailyPuzzle);
    MusicHandler = std::make_shared<StandardMusicHandler>();
    BoardModifier = std::make_shared<DailyBoardModifier>();
    MapModelProvider = std::make_shared<StandardMapConfigProvider>(&Service<MapModel>());
    GameModeFactory = std::make_shared<StandardGameModeFactory>();
    ContentHandler = std::make_shared<EmptyContentHandler>();
}

int DailyLevelProvider::NextLevel() const {
    const auto* record = Service<PlayerDailyPuzzleModel>().GetFinishedDailyPuzzleModel(_puzzle->DateId);
    // Goes by Played, not Finished. A puzzle with no record yet is still the next level.
    return record && record->Played ? LevelModel::kInvalidLevelNumber : LevelModel::kDailyPuzzleLevelNumber;
}

bool DailyLevelRewardProvider::LevelHasRewardPending(int level) {
    // The first-time check stands in front so that a repeated puzzle doesn't draw a reward from
    // the stack just by being asked.
    return Service<PlayerDailyPuzzleModel>().IsFirstTime(_puzzle->DateId) && GetReward(level);
}

std::optional<ResourcePool> DailyLevelRewardProvider::GetReward(int) {
    // If the stack gives nothing, _drawn stays empty and the next call asks again.
    if (!_drawn)
        _drawn = RewardStackHelper::GetNextReward(kRewardStack, Service<PlayerModel>(), Service<GameModel>());
    return _drawn ? std::optional(_drawn->Reward) : std::nullopt;
}

// Without a reward the model carries an empty pool, so callers get an object in either case.
std::shared_ptr<const LevelRewardModel> DailyLevelRewardProvider::GetRewardModel(int level) {
    const auto reward = GetReward(level);
    return std::make_shared<LevelRewardModel>(
        level, reward.value_or(ResourcePool()),
        Service<ConfigModel>().GetGlobal<std::string>("daily_puzzle_reward_visual_id"));
}

void DailyLevelRewardProvider::OnRewarded(int) {
    // The claim needs the drawn reward, so it comes before the reset. If nothing was drawn,
    // nothing is claimed; after the reset, the next GetReward draws anew.
    if (_drawn)
        RewardStackHelper::OnRewardClaimed(kRewardStack, *_drawn, Service<PlayerModel>());
    _drawn.reset();
}

// The level number is ignored, since every daily puzzle is played under the same one; a title is
// shown in its place.
void DailyBoardModifier::UpdateLevelNumber(TopBarView& topBar, int) { topBar.ShowLevelName("daily_puzzle_title"); }

void DailyEndLevelPopupHandler::ShowPopup(BaseBoardController& board, const BoardConfigData& config,
                                          BoardResult result) {
    if (result != BoardResult::Success)
        return ShowPopupStandard(board, config, result);
    // The cast relies on the board having been made by CalendarController::OpenBoard, which pairs
    // these handlers with a DailyPuzzleBoardController.
    PushPopup<DailyPuzzleEndLevelPopupController>(
        DailyPuzzleEndLevelPopupController::kTemplate,
        Bind<&DailyPuzzleBoardController::ConfigureEndLevelPopup>(As<DailyPuzzleBoardController>(&board)));
}

} // namespace Lexmoor
