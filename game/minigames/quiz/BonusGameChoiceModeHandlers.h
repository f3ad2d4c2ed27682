#pragma once

// A bonus game as a level mode. Its levels are the placement's questions, or its word search.

#include "game/map/campaign/StandardStrategies.h"
#include "game/minigames/bonus_games/BonusGamePlacement.h"
#include "game/minigames/common/MinigameStrategies.h"

namespace Lexmoor {

class BonusGameChoiceLevelProvider : public RunLevelProvider<LevelModel> {
public:
    /// What the language's content doesn't have is left out.
    explicit BonusGameChoiceLevelProvider(BonusGameFlowData flow);

    const BonusGameFlowData FlowData;
    const BonusGameFeaturePlacement& Placement() const { return FlowData.Placement; }
};

class BonusGameChoiceModeHandlers : public MinigameModeHandlers {
public:
    explicit BonusGameChoiceModeHandlers(BonusGameFlowData flow);
};

/// The base of the word search's rules, too.
class BonusGameChoiceModeManager : public MinigameModeManager {
public:
    using MinigameModeManager::MinigameModeManager;

    int RowsToDisplayCount() const override { return 0; }
    int ColumnsToDisplayCount() const override { return 0; }
    int TimeLeftRedSeconds() const override;
    int TimeLeftWarningSfxSeconds() const override;
    void QuitLevel(bool playerDriven, Callback<> onQuitLevel) override;
};

/// Takes the landscape of the placement's place on the map.
class BonusGameChoiceBoardModifier : public StandardBoardModifier {
public:
    void LoadBackground(BoardSceneController& boardScene, bool isNewLevel,
                        EventModeHandlers& eventModeHandlers) override;
};

/// Shows what the run has given.
class BonusGameChoiceEndLevelPopupHandler : public EndLevelPopupHandler {
public:
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return false; }
    void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) override;
};

class BonusGameChoiceLevelTrackingHandler : public QuestionTrackingHandler {
public:
    explicit BonusGameChoiceLevelTrackingHandler(bool daily);

    void DescribeQuestion(const BaseBoardController& board, AttrDic& gameData) const override;
};

} // namespace Lexmoor
