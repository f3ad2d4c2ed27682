#pragma once

// Amounts whose ground widens with their digits: `widgets/cost-button`, `widgets/amount`, `widgets/reward-row`.

#include "game/model/resources/Costs.h"
#include "game/ui/Forward.h"
#include "game/ui/bars/ProgressBar.h"

#include <optional>

namespace Lexmoor {

/// A button that shows the first resource of a cost, and pays the cost.
class CostWidget : public Component {
public:
    /// `onSuccess` runs before the resources are taken.
    void Init(const ResourcesCost& cost, Callback<> onSuccess, Callback<> onFail, std::string trackCategory,
              std::string trackSubcategory = {}, std::string trackItemReference = {});
    void OnButtonPressed();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _containerTransform;
    Ref<Text> _costLabel;
    Ref<Image> _icon;

    std::optional<Vector2> _initialContainerSize;
    ResourcePool _cost;
    Callback<> _onSuccess;
    Callback<> _onFail;
    std::string _category;
    std::string _subcategory;
    std::string _itemReference;
};

/// A fixed amount, or the player's. Its owner sets the fields before it starts.
class ResourceWidget : public Component {
public:
    /// When empty, the type says what is shown.
    std::string ResourceName;
    Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::GOLD;
    /// Follows the player's balance.
    bool Autoupdate = false;
    std::int64_t CurrentValue = 0;
    int MinimumCharactersForSeparation = 0;
    Callback<ResourceWidget&> OnResourceUpdated;

    Ref<SceneObject> ContainerTransform;
    Ref<Image> Icon;
    Ref<Text> ValueLabel;

    void UpdateResource();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::optional<Vector2> _initialContainerSize;
};

/// A centred row with a `ResourceWidget` for each entry of a reward.
class RewardsWidget : public Component {
public:
    /// `resolveGacha` rolls the gacha entries, in the caller's pool: only for one who then gives just that.
    void Init(ResourcePool& reward, int minimumCharactersForSeparation = 1, bool skipNoAds = false,
              bool resolveGacha = false);
    const std::vector<Ref<ResourceWidget>>& Widgets() const { return _widgets; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void Reset();
    void LayOutRow();

    std::shared_ptr<Template> _resourceWidgetTemplate;
    float _separationBetweenRewards = 10;

    std::vector<Ref<ResourceWidget>> _widgets;
    std::optional<Vector2> _initialContentSize;
};

/// Fades into its reward when it fills, and grants it. `widgets/reward-bar` is one.
class ProgressBarWithReward : public ProgressBar {
public:
    void Init(int currentValue, int maxValue, int baseValue = 0);
    void SetReward(const ResourcePool& reward, std::string trackingCategory, std::string trackingSubcategory,
                   const IBoardTrackingInfoHelper* baseBoard = nullptr);
    /// Without `isRewardAnimation` a full bar grants nothing.
    void SetValueAnimated(std::int64_t newValue, Callback<> onAnimationFinish, float animationDuration,
                          bool isRewardAnimation);

    void DisableProgressBar();
    /// Back from the reward to the bar.
    void ShowProgressBar(Callback<> onBarShown = {});
    void ShowFakeReward();

    void VisitFields(FieldVisitor& fields) override;

private:
    CanvasGroup& BarGroup() const;
    CanvasGroup& RewardGroup() const;
    void ShowRewards(Callback<> onFinished);

    Ref<RewardsWidget> _rewardsWidget;

    ResourcePool _reward;
    std::string _trackingCategory;
    std::string _trackingSubcategory;
    const IBoardTrackingInfoHelper* _baseBoard = nullptr;
};

} // namespace Lexmoor
