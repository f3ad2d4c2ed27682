#pragma once

// One daily puzzle as a level mode. The calendar makes these for the puzzle that it opens.

#include "game/board/level/BoardStrategies.h"
#include "game/events/daily/DailyPuzzles.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/granting/RewardStacks.h"

namespace Lexmoor {

class DailyEventModeHandlers : public EventModeHandlers {
public:
    explicit DailyEventModeHandlers(const std::shared_ptr<DailyPuzzleModel>& puzzle);
};

/// Has this one level, which is the next one until it is won: what lies on its tiles is to be had once.
class DailyLevelProvider : public DefaultLevelProvider {
public:
    explicit DailyLevelProvider(std::shared_ptr<DailyPuzzleModel> puzzle) : _puzzle(std::move(puzzle)) {}

    int NextLevel() const override;
    std::shared_ptr<LevelModel> GetLevel(int, int) override { return _puzzle->LevelModel(); }
    std::string Series() const override { return _puzzle->DateId; }

private:
    const std::shared_ptr<DailyPuzzleModel> _puzzle;
};

/// The first win of a day brings a box. It is drawn once, and stays the same until it is given.
class DailyLevelRewardProvider : public DefaultLevelRewardProvider {
public:
    explicit DailyLevelRewardProvider(std::shared_ptr<DailyPuzzleModel> puzzle) : _puzzle(std::move(puzzle)) {}

    bool LevelHasRewardPending(int level) override;
    std::optional<ResourcePool> GetReward(int level) override;
    std::shared_ptr<const LevelRewardModel> GetRewardModel(int level) override;
    void OnRewarded(int level) override;

private:
    const std::shared_ptr<DailyPuzzleModel> _puzzle;
    std::optional<IdentifiedReward> _drawn;
};

class DailyBoardModifier : public StaticBoardModifier {
public:
    void UpdateLevelNumber(TopBarView& topBar, int newLevel) override;
};

class DailyEndLevelPopupHandler : public EndLevelPopupHandler {
public:
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return false; }
    void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) override;
};

} // namespace Lexmoor
