#pragma once

// Trophies earn rewards at certain numbers.

#include "game/duels/model/MultiplayerModel.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

class ProgressBarWithReward;
class SimpleResourceWidget;

/// The way to the next milestone.
class MultiplayerMilestoneController : public Component {
public:
    /// Runs on from what was shown last, and claims each milestone on the way.
    void InitAndPlayAnim(Callback<> onAnimationFinish);
    /// Stands at once, and claims nothing.
    void Show();

    void VisitFields(FieldVisitor& fields) override;

private:
    /// The next milestone; none once all are claimed, and congratulations in its place.
    const MilestoneData* SetUp();
    void Play();
    void SetPlaying(bool isPlaying);
    void OnAnimationFinish();

    Ref<SceneObject> _congratsText;
    Ref<SceneObject> _nextMilestoneTitle;
    Ref<ProgressBarWithReward> _progressBarWithReward;

    Callback<> _onAnimationFinish;
    bool _isPlaying = false;
};

struct MilestoneCellData {
    enum class MilestoneState { COMPLETED, NEXT, TO_COMPLETE };

    Lexmoor::MilestoneData MilestoneData;
    MilestoneState State;
};

class MilestoneCellController : public Component {
public:
    void SetData(const MilestoneCellData& data);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _text;
    Ref<SceneObject> _completedContainer;
    Ref<SceneObject> _toCompleteContainer;
    Ref<SceneObject> _currentMilestoneBackground;
    Ref<SceneObject> _nextMilestoneBackground;
    std::vector<Ref<SimpleResourceWidget>> _resources;
};

/// All milestones, the highest first. It opens at the next one.
class MilestonesPopupController : public Component {
public:
    static constexpr const char* kTemplate = "duels/lobby/Milestones";

    void Close();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    Ref<RecyclingList> _milestoneListController;
    std::vector<MilestoneCellData> _rows;
};

} // namespace Lexmoor
