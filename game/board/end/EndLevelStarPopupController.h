#pragma once

#include "game/board/end/EndLevelPopupBase.h"

namespace Lexmoor {

class EndLevelStarWidgetController;

/// Ends a won level while stars are on: its points become up to three stars, which lead to the next reward.
class EndLevelStarPopupController : public EndLevelPopupBase {
public:
    static constexpr const char* kTemplate = "EndLevelStarPopup";
    static constexpr const char* StarAnimTemplate = "Bingo/TravelingBall";

    /// Also records the level as completed.
    static void Show(BaseBoardController& board);

    int ScoreToStars(std::int64_t score) const;
    /// Lights the remaining stars at once, too.
    void SkipCurrentAnimation() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetUpBars() override;
    Routine PlayBars() override;
    void SettleRewards() override;
    void OnScoreCounted(std::int64_t total) override;
    void OnScoreShown() override;
    void OnScorePaid() override;

    bool HasChapters() const;
    void SetStarRewardMilestoneWidget();
    Routine StarRewardAnimation();
    void LaunchStar(int index, const Callback<>& onArrival);

    Ref<EndLevelProgressBarWidget> _starProgressBar;
    Ref<Image> _currentChapterThumbnail;
    Ref<Image> _nextChapterThumbnail;
    Ref<EndLevelStarWidgetController> _starWidget;
    /// In place of the stars, for a level that has no points to earn.
    Ref<SceneObject> _medal;

    int _stars = 0;
    bool _hasRewardAhead = false;
};

} // namespace Lexmoor
