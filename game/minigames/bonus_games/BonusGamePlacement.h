#pragma once

#include "game/model/levels/LevelKinds.h"
#include "game/model/resources/ResourcePool.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

enum class BonusGameFeaturePlacementType { ADMIN_PANEL, GDPR, START_LEVEL, END_LEVEL, DAILY };
ENUM_NAMES(BonusGameFeaturePlacementType, ADMIN_PANEL, GDPR, START_LEVEL, END_LEVEL, DAILY)

/// A bonus game and what it pays. The table "feature_bonus_game" lists them.
struct BonusGameFeaturePlacement {
    /// `BONUS_GAME_CHOICE` or `RIDOZUD`.
    Lexmoor::LevelType LevelType = Lexmoor::LevelType::BONUS_GAME_CHOICE;
    std::vector<int> QuestionIds = {};
    /// Seconds for all of it.
    std::int64_t Time = 0;
    ResourcePool BaseReward = {};
    /// For each right answer, or each word.
    ResourcePool BonusReward = {};
    std::string RewardVisualsId = {};
    /// Of the saga; for a daily game, the day of the year.
    int Level = 1;
};

/// One launch of a bonus game.
struct BonusGameFlowData {
    BonusGameFeaturePlacementType Type = BonusGameFeaturePlacementType::DAILY;
    BonusGameFeaturePlacement Placement;
};

/// What the boards of the bonus games ask of the feature.
class IBonusGameFeature {
public:
    virtual ~IBonusGameFeature() = default;

    // Seconds before the end from which the countdown is red, and sounds.
    virtual int TimeLeftRedSeconds() const = 0;
    virtual int TimeLeftWarningSfxSeconds() const = 0;
    /// None for an unknown id.
    virtual std::shared_ptr<LevelModel> FindWordSearch(int id) = 0;
    /// Of a day's quiz only the first run is.
    virtual bool IsPaid(const BonusGameFlowData& flow) const = 0;
    /// A run has ended. Whether it is paid.
    virtual bool TakeReward(const BonusGameFlowData& flow) = 0;
    /// Called when the player has the game's reward, or its board has gone.
    virtual void OnPlacementCompleted(const BonusGameFlowData& flow) = 0;
    virtual void OnPlacementCompletedToLastQuestion(const BonusGameFlowData& flow) = 0;
};

} // namespace Lexmoor
