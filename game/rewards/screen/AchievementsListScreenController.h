#pragma once

// The screen of daily goals and achievements. AchievementsEntries.h opens it.

#include "game/rewards/screen/AchievementsListCellData.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class DailyGoalsProgressModel;

/// What renews each day first, then the rest, each under its heading.
class AchievementsListController : public RecyclingList {
public:
    /// Shows its top. There may be no daily goals.
    void Init(const std::vector<AchievementPtr>& achievements, const DailyGoalsProgressModel* dailyGoals);
    const std::vector<AchievementsListCellData>& Items() const { return _items; }

    void VisitFields(FieldVisitor& fields) override;

private:
    SceneObject& OriginalOf(int index) override;
    void Fill(SceneObject& row, int index) override;

    Ref<SceneObject> _separatorCellTemplate;
    Ref<SceneObject> _dailyGoalCellTemplate;

    std::vector<AchievementsListCellData> _items;
};

class AchievementsListScreenController : public Component {
public:
    static constexpr const char* kTemplate = "AchievementsScreen";

    /// Fills the list, and again whenever something in it is over or renewed.
    void Init();

    void SmoothScrollToReadyToClaim();
    void SmoothScrollToAchievementCell(Callback<> onComplete);
    void SmoothScrollToCompleteDailyGoalCell(Callback<> onComplete);

    // The buttons.
    void ShowTutorialPopup();
    void Back();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Rebuild();
    void OnShow();
    Routine ScrollWhenNoTutorialRuns();
    void ScrollTo(int index, float seconds, Callback<> onComplete = {});

    Ref<AchievementsListController> _list;
};

/// Explains achievements.
class AchievementsPopupTutorialController : public Component {
public:
    static constexpr const char* kTemplate = "Tutorials/PopupTutorialAchievementsVariant";
    static constexpr char kHistoryId[] = "id_achievements_tutorial_popup";

    void Close();

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
