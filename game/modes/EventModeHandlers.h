#pragma once

// A level mode: one small strategy for each decision in which the campaign, the endless replay and the other modes
// differ. Map, board and popups ask the bundle that they were given. What a mode decides elsewhere:
//
//   which words count, what is allowed on the board, how a level ends   `GameModeManager`
//   another input, goal or opponent; its own saved level                a controller derived from `BaseBoardController`
//   whether a feature, a button or an advert belongs on a board         the feature, by the board's `CurrentGameType`
//   the few things that the board screen has for one mode alone         `BoardSceneController`, by the same
//
// The strategies are in LevelStrategies.h. Those whose usual behaviour drives the board lie beside it, in
// board/level/BoardStrategies.h.

#include "game/model/levels/UnwonBoards.h"
#include "game/modes/LevelStrategies.h"
#include "game/rewards/granting/LevelRewardProvider.h"

#include <memory>

namespace Lexmoor {

class BoardModifier;
class EndLevelPopupHandler;
class LevelTrackingHandler;

class EventModeHandlers {
public:
    virtual ~EventModeHandlers() = default;

    std::shared_ptr<IEndLevelSaveHandler> EndLevelSaveHandler;
    std::shared_ptr<IStartLevelPopupHandler> StartLevelPopupHandler;
    std::shared_ptr<Lexmoor::EndLevelPopupHandler> EndLevelPopupHandler;
    std::shared_ptr<Lexmoor::LevelProvider> LevelProvider;
    std::shared_ptr<Lexmoor::LevelRewardProvider> LevelRewardProvider;
    std::shared_ptr<ISaveLevelHander> SaveLevelHander;
    std::shared_ptr<Lexmoor::LevelTrackingHandler> LevelTrackingHandler;
    /// May be none.
    std::shared_ptr<IMapModifier> MapModifier;
    /// May be none.
    std::shared_ptr<IMusicHandler> MusicHandler;
    std::shared_ptr<Lexmoor::BoardModifier> BoardModifier;
    std::shared_ptr<IMapConfigProvider> MapModelProvider;
    std::shared_ptr<IGameModeFactory> GameModeFactory;
    std::shared_ptr<IContentHandler> ContentHandler;

    /// Counts its win, and forgets its board.
    void OnLevelCompleted(const LevelModel& level) const;
    /// What the level's board has given already. None in a mode that doesn't remember it.
    UnwonBoard* FindUnwonBoard(const LevelModel& level) const;

protected:
    explicit EventModeHandlers(UnwonBoards* unwonBoards = nullptr) : _unwonBoards(unwonBoards) {}

private:
    UnwonBoards* _unwonBoards;
};

} // namespace Lexmoor
