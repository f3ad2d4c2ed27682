#pragma once

// A chest that found words bring to the board. It opens after a while, or at once for a video, and leaves when nobody
// takes what is in it. The table "feature_delayed_chest".

#include "game/board/screen/BoardNeighbours.h"
#include "game/features/core/Feature.h"
#include "game/model/resources/ResourcePool.h"

namespace Lexmoor {

class SpinningWheelModel;

class DelayedChestFeature : public Feature, public FeatureStorageManager, public IBoardWidgetSource {
public:
    enum class ChestState { NoChest, ChestLocked, ChestUnlocked };

    /// Notices, too, that a chest has been unlocked or lost.
    ChestState GetChestState();
    /// True when a chest has just appeared.
    bool OnWordFound();
    /// `ads`: for a video, before its time. False when there is nothing in it that a popup could show.
    bool GiveReward(ScreenCallback onCreate, bool ads);

    // 0 unless a chest is locked.
    std::int64_t RemainingWaitSeconds();
    bool IsAdClaimUnlocked() const;
    /// Waiting gives nothing.
    bool OnlyAds() const { return _claimTime == 0; }
    /// No chest was ever opened for a video.
    bool ShowAdsPopup() const { return _adsWatched == 0; }
    /// The first chest is there, and the player hasn't read what it is.
    bool IsUnexplained = false;
    const std::string& RewardVisualId() const { return _nextRewardVisualId; }

    BoardPlace Place() const override { return BoardPlace::CHEST; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;

    std::string ConfigTableName() const override { return "feature_delayed_chest"; }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;

    std::string StorageKey() const override { return "delayed_chest"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    void SpawnChest();
    void Track(const std::string& event, AttrDic fields = {}) const;

    const SpinningWheelModel* _rewardLists = nullptr;
    const IPlayerData* _player = nullptr;

    int _minimumLevelAd = 0;
    int _wordsToAppear = 0;
    // In seconds.
    int _waitingTime = 0;
    int _claimTime = 0;
    int _cooldownAfterClaimTime = 0;
    int _cooldownAfterAppearTime = 0;
    ResourcePool _firstReward;
    std::string _firstRewardVisualId;
    /// The reward list of a wheel.
    std::string _spinningWheelReward;
    std::string _normalRewardVisualId;
    std::string _specialRewardVisualId;

    /// In this session.
    int _wordsFound = 0;

    // On the server's clock; 0 is never.
    std::int64_t _lastAppearTs = 0;
    std::int64_t _lastClaimTs = 0;
    ResourcePool _nextReward;
    std::string _nextRewardVisualId;
    int _chestsSpawned = 0;
    int _chestsClaimed = 0;
    int _adsWatched = 0;
    bool _trackedUnlock = false;
};

} // namespace Lexmoor
