#pragma once

// A row that shows an achievement or a daily goal: the template "AchievementCell".

#include "game/rewards/achievements/AchievementGuides.h"
#include "game/rewards/screen/AchievementsListCellData.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class CounterComponent;
class GameNotificationSpawner;

/// The time that is left. A tap on an achievement's explains it.
class AchievementsListCellTimerController : public Component {
public:
    /// Hides when there is nothing to count down to.
    void Init(const AchievementsListCellData& data);
    void OnTimerClick();

    void VisitFields(FieldVisitor& fields) override;

private:
    std::optional<std::int64_t> EndTimestamp() const;

    Ref<CounterComponent> _counter;

    AchievementsListCellData _data;
    Subscription _ended;
};

class AchievementGuideButtonController : public Component {
public:
    /// Hides for what has no guide.
    void Init(const AchievementsListCellData& data);
    void OnClick();

    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ApplyState(AchievementGuide::State state, const std::string& notificationKey);
    void ShowCooldown();

    Ref<Button> _button;
    Ref<LocalizedTextBase> _label;
    Ref<Image> _icon;
    Ref<SceneObject> _loadingView;
    Ref<SceneObject> _disabledView;
    Ref<GameNotificationSpawner> _notificationSpawner;

    AchievementsListCellData _data;
    AchievementGuide::State _state = AchievementGuide::State::INACTIVE;
    float _sinceUpdate = 0;
    Subscription _stateChanged;
};

/// Shows texts, icon and time itself. The rest is done by the parts on its object and below (CellParts.h).
class AchievementsListCellController : public Component {
public:
    /// The cell follows claims and completions by itself from then on.
    void UpdateData(AchievementsListCellData data);

    void VisitFields(FieldVisitor& fields) override;

private:
    void FollowData();
    void Refresh();
    void ShowAchievementTexts();
    void ShowDailyGoalTexts();
    void SetTitle(const LocalizeTextKey& title);
    void ShowIcon(const std::string& picture);

    Ref<Image> _defaultIcon;
    Ref<Image> _icon;
    Ref<AchievementGuideButtonController> _guideButton;
    Ref<LocalizedTextBase> _description;
    Ref<Text> _goalCount;
    Ref<LocalizedTextBase> _title;
    Ref<AchievementsListCellTimerController> _timer;

    AchievementsListCellData _data;
    std::vector<Subscription> _subscriptions;
};

} // namespace Lexmoor
