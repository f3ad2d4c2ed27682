/*
 * Passes a won level to the mode's save handler and then to the optional store of unwon boards.
 * Storing and finding a board must use the same key, the provider's series with the level number.
 */
#include "game/modes/EventModeHandlers.h"

#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

std::string LevelProvider::Series() const { return Service<PlayerModel>().CampaignLanguage(); }

void EventModeHandlers::OnLevelCompleted(const LevelModel& level) const {
    EndLevelSaveHandler->OnLevelCompleted(level);
    if (_unwonBoards)
        _unwonBoards->OnWon(LevelProvider->Series(), level.Level);
}

UnwonBoard* EventModeHandlers::FindUnwonBoard(const LevelModel& level) const {
    return _unwonBoards ? &_unwonBoards->Of(LevelProvider->Series(), level.Level) : nullptr;
}

} // namespace Lexmoor
