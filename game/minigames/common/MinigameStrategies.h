#pragma once

// What the games beside the saga share: they play a board, but nothing of theirs counts there.

#include "game/board/level/BoardStrategies.h"
#include "game/board/level/GameModeManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/LevelStrategies.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Object.h"

namespace Lexmoor {

/// Only the level's own words, and none of what else goes on around a board.
class MinigameModeManager : public GameModeManager {
public:
    using GameModeManager::GameModeManager;

    GameModeView& View() override { return _view; }
    bool AcceptBonusWords() const override { return false; }
    bool CollectBonusWords() const override { return false; }
    bool HandleOffensiveWords() const override { return true; }
    bool AllowsDictionary() const override { return false; }
    bool IsTilesModificationAllowed() const override { return false; }
    bool IsHighlightLastWordAllowed() const override { return false; }
    bool IsTimedHintAllowed() const override { return false; }
    bool IsVideoAdsPowerUpAllowed() const override { return false; }
    bool IsPiggyContributionAllowed() const override { return false; }
    bool IsTravelScoreAllowed() const override { return false; }
    bool AutoPlayInterstitialVideoAllowed() const override { return false; }
    bool IsBoardTutorialAllowed() const override { return false; }
    int GetExtraTimeAfterReplaying() const override { return 0; }

    /// The player leaves the level.
    void ForceEndLevelTrack();

private:
    GameModeView _view{_board};
};

/// Makes the rules for one type of level. Bound as an `IGameModeFactory`, the standard factory finds it.
template <LevelType kType, class Rules>
class GameModeFactoryFor : public Object, public IGameModeFactory {
public:
    std::shared_ptr<GameModeManager> CreateGameModeManager(const LevelModel& levelModel,
                                                           BaseBoardController& board) override {
        return levelModel.SharedData->Type == kType ? std::make_shared<Rules>(board) : nullptr;
    }
};

/// Tells analytics which question was played.
class QuestionTrackingHandler : public LevelTrackingHandler {
public:
    using LevelTrackingHandler::LevelTrackingHandler;

    void LevelStart(BaseBoardController& board, LevelTrackingData level, bool hasStarted) override;
    void LevelEnd(BaseBoardController& board, LevelTrackingData level, std::int64_t levelPoints,
                  std::int64_t totalPoints, BoardResult result, QuitReason quitReason,
                  int replacementWordsFound) override;
    void WordFound(BaseBoardController& board, LevelTrackingData level, const std::string& word) override;

    virtual void DescribeQuestion(const BaseBoardController& board, AttrDic& gameData) const = 0;

private:
    AttrDic LevelData(const BaseBoardController& board) const;
};

} // namespace Lexmoor
