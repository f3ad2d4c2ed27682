/*
 * Puts together the set of strategies that a level outside events is played with. The constructor
 * picks six of them by whether the level belongs to the endless run and shares the other seven
 * between both cases. The factory is the way in: it lets a bound tournament source build the
 * handlers instead, and falls back to this set when there is none.
 */
#include "game/map/campaign/NoEventModeHandlers.h"

#include "game/map/campaign/StandardLevelMapModifier.h"
#include "game/map/campaign/StandardMusicHandler.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/map/endless/InfiniteContentStrategies.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

// The base gets the address of the player's own UnwonBoards, not a copy.
NoEventModeHandlers::NoEventModeHandlers(PlayerModel& playerModel, bool isInfiniteContent)
    : EventModeHandlers(&playerModel.UnwonBoards) {
    // These six belong together: saving, end popup, levels, rewards, tracking and board look must
    // agree on which run is played.
    if (isInfiniteContent) {
        EndLevelSaveHandler = std::make_shared<InfiniteContentEndLevelSaveHandler>();
        EndLevelPopupHandler = std::make_shared<InfiniteContentEndLevelPopupHandler>();
        LevelProvider = std::make_shared<InfiniteContentLevelProvider>();
        LevelRewardProvider = std::make_shared<InfiniteContentLevelRewardProvider>();
        LevelTrackingHandler = std::make_shared<InfiniteContentLevelTrackingHandler>();
        BoardModifier = std::make_shared<InfiniteContentBoardModifier>();
    } else {
        EndLevelSaveHandler = std::make_shared<StandardEndLevelSaveHandler>();
        EndLevelPopupHandler = std::make_shared<StandardEndLevelPopupHandler>();
        LevelProvider = std::make_shared<StandardLevelProvider>();
        LevelRewardProvider = std::make_shared<StandardLevelRewardProvider>();
        LevelTrackingHandler = std::make_shared<StandardLevelTrackingHandler>();
        BoardModifier = std::make_shared<StandardBoardModifier>();
    }
    // The endless run keeps the campaign's map, music and start popup, so these are set whichever
    // branch was taken.
    StartLevelPopupHandler = std::make_shared<StandardStartLevelPopupHandler>();
    SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(true);
    MapModifier = std::make_shared<StandardLevelMapModifier>();
    MusicHandler = std::make_shared<StandardMusicHandler>();
    MapModelProvider = std::make_shared<StandardMapConfigProvider>(FindService<MapModel>());
    GameModeFactory = std::make_shared<StandardGameModeFactory>();
    ContentHandler = std::make_shared<StandardContentHandler>();
}

std::shared_ptr<EventModeHandlers> StandardMapViewEventHandleFactory::CreateEventHandler(bool isInfiniteContent) {
    // The source gets the same endless flag, and its result is returned as it is, without a
    // fallback for null.
    if (auto* tournaments = FindService<ITournamentModeSource>())
        return tournaments->CreateTournamentEventHandler(isInfiniteContent);
    return std::make_shared<NoEventModeHandlers>(Service<PlayerModel>(), isInfiniteContent);
}

} // namespace Lexmoor
