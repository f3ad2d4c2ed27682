#pragma once

// Trivia: a week with six runs of questions. Each finished run is a point on the way to the milestones, and some of
// those give a turn of a wheel. The table "feature_trivia".

#include "game/cosmetics/items/CustomItems.h"
#include "game/features/core/EventFeature.h"
#include "game/features/core/FeatureMilestones.h"
#include "game/map/page/MapNeighbours.h"
#include "game/minigames/trivia/TriviaBuckets.h"
#include "game/rewards/wheel/SpinningWheelTheme.h"

namespace Lexmoor {

class TriviaMainScreenController;

/// What the event's row in the schedule says.
struct TriviaEvent {
    TriviaEvent() = default;
    explicit TriviaEvent(const AttrDic& row);

    struct TriviaLevelsLanguageInfo {
        /// The tab with its buckets.
        std::string BucketConfigId;
        /// On a wheel.
        int MaxLetters = 0;
    };
    /// By the puzzles' language.
    std::map<std::string, TriviaLevelsLanguageInfo> LevelsInfo;
    /// One resource, for a second try. It costs twice as much each time.
    ResourcePool CostContinue;
    std::string CurrencyIcon;
    std::string EventBackground;
    std::shared_ptr<CustomBackground> PuzzleBackground;
    std::vector<int> Milestones;
};

class TriviaFeature : public EventFeature, public IMapWidgetSource {
public:
    TriviaFeature();

    // The settings.
    int TimeLeftRedSeconds = 10;
    int TimeLeftWarningSfxSeconds = 5;

    const TriviaEvent& Run() const { return _event; }

    /// None when all are done.
    const TriviaBucket* ActiveBucket() const;
    /// The questions of the next run; none when all are done.
    std::vector<TriviaLevelPtr> GenerateLevelsForActiveBucket();
    TriviaLevelPtr GenerateLevelWithDifficulty(TriviaKind kind);
    /// A further gap of a question; none for an unknown id.
    TriviaLevelPtr FindGap(int id) const { return _questions.GetTriviaLevelExtraModel(id); }
    /// The run with these questions was finished.
    void CompleteBucket(const std::vector<TriviaLevelPtr>& questions);

    const FeatureMilestonesManager& Milestones() const { return *_milestones; }
    /// Reached in the run that the points are of, and not claimed.
    const FeatureMilestoneData* PendingMilestone() const;
    /// Of the wheel, won in the run that is over. From the next one on it would be one of that one's first wheel.
    bool HasTurnLeft() const;
    /// Gives the reward of the milestone that waits for it; none when none does.
    std::optional<FeatureMilestoneData> ClaimMilestone();

    /// Of the milestone in progress.
    std::shared_ptr<const SpinningWheelTheme> Wheel() const;
    bool HasTicketsToSpin() const;
    void TrackSpin() const;
    void TrackTimeOut(const TriviaLevelModel& question, const std::string& playerAction) const;

    std::string ConfigTableName() const override { return "feature_trivia"; }
    bool IsRewardToCollect() const override;
    bool Completed() const override { return _milestones->IsCompleted(); }
    bool IsStillPlayed() const override;
    MapPlace Place() const override { return MapPlace::TRIVIA; }
    std::shared_ptr<Template> MapWidget() const override;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    void SetRun(const AttrDic& row) override;
    std::vector<std::string> RunPictures() const override;
    bool IsUnlockedCustom() const override;
    void OpenMainPopupImpl(bool isFirst) override;
    bool OpensWithPrize() const override;
    void FillCard(EventCard& card) const override;

    std::string StorageKey() const override { return "trivia"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    const TriviaEvent::TriviaLevelsLanguageInfo& ActiveLevelsLanguageInfo() const;
    const std::vector<TriviaBucket>& Buckets() const;
    int GoalBefore(const FeatureMilestoneData& milestone) const;
    void Listen();
    void Track(const std::string& event, AttrDic fields) const;

    PlayerModel* _player = nullptr;
    LevelManager* _levels = nullptr;

    std::map<std::string, std::vector<TriviaBucket>> _buckets;
    FeatureMilestoneDataCollection _allMilestones;
    std::set<std::string> _allowedLanguages;
    bool _showWidgetOnMap = false;

    TriviaLevelModelCollection _questions;
    TriviaEvent _event;
    Ref<TriviaMainScreenController> _screen;

    // Saved with the player.
    FeatureMilestoneStorageData _progress;
    TriviaQuestionDraws _draws{_questions};

    /// Of the run.
    std::unique_ptr<FeatureMilestonesManager> _milestones;
};

} // namespace Lexmoor
