#pragma once

// Feed the cat: fish lie on the tiles, the cat eats them and grows. The table "rediz_feature".

#include "game/collections/CollectionTiles.h"
#include "game/collections/feed_the_cat/RedizEvent.h"
#include "game/collections/feed_the_cat/RedizMilestones.h"
#include "game/contracts/events/CollectionEvents.h"
#include "game/features/core/EventFeature.h"

namespace Lexmoor {

/// What the event's screen shows.
enum class RedizFeatureVisualState {
    READY_TO_COLLECT,
    NOTHING_TO_COLLECT,
    ALL_MILESTONES_ACHIEVED_PLAY_AGAIN,
    ALL_MILESTONES_ACHIEVED,
    PREVIEW,
    /// The event is over, and a milestone still waits.
    READY_TO_COLLECT_INACTIVE,
};
ENUM_NAMES(RedizFeatureVisualState, READY_TO_COLLECT, NOTHING_TO_COLLECT, ALL_MILESTONES_ACHIEVED_PLAY_AGAIN,
           ALL_MILESTONES_ACHIEVED, PREVIEW, READY_TO_COLLECT_INACTIVE)

/// The cat as the player has dressed it, else as the event has it.
struct RedizLook {
    std::array<SkeletalAssetData, 3> Animations;
    std::vector<std::string> CardCats;
    std::vector<std::string> ProgressDecorations;
};

class RedizFeature : public EventFeature,
                     public CollectionTilesModifier,
                     public IRedizMilestonePointRewarder,
                     public IRedizLook {
public:
    RedizFeature();

    RedizMilestoneManager Milestones;
    const RedizEvent& Run() const { return _event; }
    /// The milestones give tiles: until the first repetition, and only to whoever didn't have them all before.
    bool CollectionModeIsActive() const { return _isCollection; }
    RedizLook Look() const;
    RedizFeatureVisualState VisualState() const;

    static constexpr const char* kEndLevelIconTemplate = "RedizFeatureEndLevelIcon";
    bool ShowsEndLevelIcon() const;

    std::string ConfigTableName() const override { return "rediz_feature"; }
    bool IsRewardToCollect() const override;
    void OnPressCard() override;
    bool IsFastPlayEvent() const override { return true; }

    void RewardPoint() override { Milestones.RewardPoint(); }
    std::string CurrencyIcon128() const override { return _event.CurrencyIcon128; }
    std::string RedizSkinId() const override { return _event.AnimationsAssets[0].Json; }
    bool WearsCostume() const override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    void SetRun(const AttrDic& row) override;
    std::vector<std::string> RunPictures() const override { return _event.DownloadableTextures(); }
    std::vector<SkeletalAssetData> RunFigures() const override;
    void OpenMainPopupImpl(bool isFirst) override;
    bool OpensWithPrize() const override { return IsRewardToCollect(); }
    void SpawnTutorial(ScreenCallback onCreated) const override;
    FeatureCardState ActiveState() const override;
    void FillCard(EventCard& card) const override;

    std::string StorageKey() const override { return "feed_rediz"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

    bool NeedsItems() const override { return Milestones.NeedsMorePointsToClaimMilestones(); }
    float BoardShare() const override { return _foodBoardPercentage; }
    int BoardMinAmount() const override { return _foodBoardMinAmount; }
    std::shared_ptr<BaseCollectibleModel> CreateCollectibleModel(GridPosition position) const override;

private:
    void SelectMilestones();
    std::vector<RedizMilestone> MilestonesOf(const std::vector<std::string>& ids) const;
    void OnMilestoneClaimed(const RedizMilestone& milestone);
    void Track(const std::string& event, AttrDic fields) const;

    std::vector<RedizMilestone> _allMilestones;
    float _foodBoardPercentage = 0;
    int _foodBoardMinAmount = 0;
    RedizEvent _event;
    bool _isCollection = false;
    /// Whether the last run began with a tile to win. None before its first milestones were chosen.
    std::optional<bool> _hadTilesToWin;
};

} // namespace Lexmoor
