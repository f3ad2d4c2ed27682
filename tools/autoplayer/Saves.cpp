#include "tools/autoplayer/Saves.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/AdsSource.h"
#include "game/minigames/quiz/BonusGameChoiceBoardController.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerParser.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/Documents.h"
#include "game/modes/EventModeHandlers.h"
#include "game/tracking/TrackingManager.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Service.h"

namespace Lexmoor::Autoplay {
namespace {

constexpr int kFramesBetween = 5;

std::string NotesOf(PlayerModel& player) {
    AttrDic document = Service<PlayerParser>().Serialize(player);
    for (const char* key : {"resources", "player_statistics", "last_save_ts"})
        document.Remove(key);
    return Documents::ToJson(document);
}

/// A level that isn't saved begins anew each time, and notes only its win.
bool IsOnUnsavedLevel() {
    const BoardSceneController* scene = Sight::Board();
    return scene && (scene->Board().IsRepeatingLevel || !scene->Board().Handlers().SaveLevelHander->CanSaveLoadLevel());
}

bool NeedsNoReason(std::string_view name, std::int64_t change) {
    using enum ResourceType;
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    // A board that closes gives the points back to the one below, whose saved level keeps them.
    if (type == TIMED_NO_ADS || type == CURRENT_LEVEL_TRAVEL_POINTS)
        return true;
    // A win counts while its last hinted letters still fly, and their points follow.
    return (change < 0 || type == BONUS_WORD || type == TRAVEL_POINTS) && IsOnUnsavedLevel();
}

/// A bonus game comes with the win of its level, and no second time.
bool IsGameAfterLevel() {
    const BoardSceneController* scene = Sight::Board();
    const auto* game = scene ? As<BonusGameChoiceBoardController>(&scene->Board()) : nullptr;
    return game && game->Run().FlowData.Type == BonusGameFeaturePlacementType::END_LEVEL;
}

} // namespace

void Saves::ListenToGame() {
    // The month's boxes may be doubled without a limit, so nothing counts their videos.
    _payments = Service<TrackingManager>().ResourceTracked.Subscribe(
        [this](const std::string& name, std::int64_t amount, const std::string&, const std::string& subcategory) {
            if (subcategory == EnumUtils::GetDescription(AdsSource::DoubleRewardDailyPuzzleMilestone))
                _owned.Add(name, amount);
        });
}

void Saves::WatchFrame(PlayerModel& player, Random& chance) {
    if (chance.Range(0, kFramesBetween) != 0)
        return;
    IGameSaver& saver = Service<IGameSaver>();
    saver.WillSave()();
    const ResourcePool before = std::exchange(_owned, player.Resources());
    const std::string notes = NotesOf(player);
    if (std::exchange(_notes, notes) != notes)
        saver.SaveLocalGame();
    else if (!IsGameAfterLevel())
        for (const auto& [name, change] : _owned - before)
            if (!NeedsNoReason(name, change))
                throw Failure("the player's " + name + " changed by " + std::to_string(change) +
                              ", and their document doesn't say what for.");
}

} // namespace Lexmoor::Autoplay
