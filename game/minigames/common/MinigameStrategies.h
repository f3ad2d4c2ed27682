#pragma once

// What the games beside the saga share: they play a board, but none of it counts in the saga.

#include "game/board/level/BoardStrategies.h"
#include "game/board/level/GameModeManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/EventModeHandlers.h"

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

    /// The player quits the level on the board, which may be a later one than when the game asked.
    static void ForceEndLevelTrack(BaseBoardController& board);

private:
    GameModeView _view{_board};
};

/// A run of levels, counted from 0.
template <std::derived_from<LevelModel> Level>
class RunLevelProvider : public DefaultLevelProvider {
public:
    const std::vector<std::shared_ptr<Level>>& Levels() const { return _levels; }
    int LastLevel() const { return static_cast<int>(_levels.size()) - 1; }
    bool IsAtLastLevel() const { return _currentLevel == LastLevel(); }

    int NextLevel() const override { return _currentLevel; }
    std::shared_ptr<LevelModel> GetLevel(int currentLevel, int) override {
        if (currentLevel > LastLevel())
            return nullptr;
        _currentLevel = currentLevel;
        return _levels[currentLevel];
    }
    void GetFirstAndLastLevelInChapter(int&, int& firstLevel, int& lastLevel) override {
        firstLevel = 0;
        lastLevel = LastLevel();
    }

protected:
    std::vector<std::shared_ptr<Level>> _levels;
    int _currentLevel = 0;
};

/// Nothing is saved, and nothing opens at a level's start. The rest is each mode's own.
class MinigameModeHandlers : public EventModeHandlers {
protected:
    MinigameModeHandlers();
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
