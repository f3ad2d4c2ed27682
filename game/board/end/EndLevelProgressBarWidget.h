#pragma once

#include "game/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace Lexmoor {

class LevelRewardModel;
class ProgressBarWithSeparators;
struct RewardsAnimationConfig;

/// The way through a chapter in levels, or to the next reward in stars. A box that the finished level reaches opens.
class EndLevelProgressBarWidget : public Component {
public:
    static constexpr float AnimationDuration = 0.25f;

    struct Progress {
        std::int64_t Base = 0;
        /// Before the finished level.
        std::int64_t Current = 0;
        std::int64_t Target = 0;
        int Increase = 1;
        bool UseStars = false;
        std::vector<std::shared_ptr<const LevelRewardModel>> Rewards = {};
    };

    void Init(Progress progress);
    int MaxScoreToDisplay() const { return static_cast<int>(_progress.Target - _progress.Base); }
    int CurrentScoreToDisplay() const { return static_cast<int>(_progress.Current - _progress.Base); }
    /// Calls back when the bar stands, or when the popup of the box that it reached has closed.
    void StartProgressBarAnimation(Callback<> onProgressBarFinish);
    /// Without waiting for the bar. Their boxes still open, and grant nothing more.
    void GrantReachedRewards();

    void VisitFields(FieldVisitor& fields) override;

private:
    void CreateProgressBar();
    int PlaceOf(const LevelRewardModel& reward) const;
    const RewardsAnimationConfig& Grant(size_t index);
    void Claim(int index);

    Ref<ProgressBarWithSeparators> _progressBarWithSeparators;

    Progress _progress;
    /// By the index of the reward; none until it is granted.
    std::vector<std::shared_ptr<RewardsAnimationConfig>> _granted;
    Callback<> _onProgressBarFinish;
};

} // namespace Lexmoor
