#pragma once

// The components of a cell that draw a part of it from its data alone.

#include "game/model/resources/ResourcePool.h"
#include "game/rewards/screen/AchievementsListCellData.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class ProgressBar;
class SimpleResourceWidgetContainer;

class IAchievementsCellPart {
public:
    virtual ~IAchievementsCellPart() = default;
    virtual void Show(const AchievementsListCellData& data) = 0;
};

/// The present goal's reward, and its claim.
class AchievementsListCellRewardController : public Component, public IAchievementsCellPart {
public:
    void Show(const AchievementsListCellData& data) override;
    /// Does nothing unless there is something to pay.
    void Claim();

    void VisitFields(FieldVisitor& fields) override;

private:
    ResourcePool Reward() const;

    Ref<SimpleResourceWidgetContainer> _rewards;

    AchievementsListCellData _data;
};

/// The bar, and the ring around the icon that shows how many goals are claimed.
class AchievementsListCellProgressController : public Component, public IAchievementsCellPart {
public:
    void Show(const AchievementsListCellData& data) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<ProgressBar> _progressBar;
    Ref<Image> _iconDecorator;
    std::shared_ptr<Sprite> _initial;
    /// The last one serves for all further goals.
    std::vector<std::shared_ptr<Sprite>> _intermediate;
    std::shared_ptr<Sprite> _completed;
    // A daily goal has no ranks.
    std::shared_ptr<Sprite> _dailyOpen;
    std::shared_ptr<Sprite> _dailyCompleted;
};

/// Shows its object when all three lists hold the cell's values. An empty list holds all.
class AchievementsListCellVisualStateActive : public Component, public IAchievementsCellPart {
public:
    void Show(const AchievementsListCellData& data) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<AchievementsVisualState> _states;
    std::vector<AchievementsResetType> _resetTypes;
    std::vector<AchievementsProgressVisualType> _progressLooks;
};

/// Gives the image or text on its object a colour for each state.
class AchievementsListCellVisualStateColor : public Component, public IAchievementsCellPart {
public:
    void Show(const AchievementsListCellData& data) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::array<Color, 3> _colors;
};

/// Gives the image on its object a picture for each state; without one it doesn't show.
class AchievementsListCellVisualStateImage : public Component, public IAchievementsCellPart {
public:
    void Show(const AchievementsListCellData& data) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::array<std::shared_ptr<Sprite>, 3> _sprites;
};

} // namespace Lexmoor
