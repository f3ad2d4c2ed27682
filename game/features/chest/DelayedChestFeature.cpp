/*
 * Runs the life of one chest at a time, from the words that bring it to its claim or loss. Two
 * timestamps hold the state: an appearance without a claim means that a chest exists, and
 * GetChestState compares its age with the configured times. OnWordFound spawns a chest, GiveReward
 * ends it, and both are reported through Track. The chosen reward and the timestamps are saved, so
 * a waiting chest survives a restart.
 */
#include "game/features/chest/DelayedChestFeature.h"

#include "game/board/level/BaseBoardController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/features/chest/DelayedChestButtonController.h"
#include "game/model/dates/SavedTimestamp.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/wheel/SpinningWheelModel.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"

namespace Lexmoor {
namespace {

// Chest times are compared in server time, the kind of timestamp CustomParseData restores too.
std::int64_t Now() { return DateUtils::NowServerTimestamp(); }

} // namespace

void DelayedChestFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_rewardLists);
    injector.Required(_player);
    Feature::InjectMembers(injector);
}

void DelayedChestFeature::SetConfig(const AttrDic&, const AttrDic& globals) {
    const auto number = [&globals](const char* key) { return globals.GetValue(key).ToInt(); };
    const auto text = [&globals](const char* key) { return globals.GetValue(key).ToString(); };
    _minimumLevelAd = number("minimum_level_ad");
    _wordsToAppear = number("words_to_appear");
    _waitingTime = number("waiting_time");
    _claimTime = number("claim_time");
    _cooldownAfterClaimTime = number("cooldown_after_claim_time");
    _cooldownAfterAppearTime = number("cooldown_after_appear_time");
    _firstReward = ResourcePoolParser::TryParse(globals["first_reward"]);
    _firstRewardVisualId = text("first_reward_visual_id");
    _spinningWheelReward = text("spinning_wheel_reward");
    _normalRewardVisualId = text("normal_reward_visual_id");
    _specialRewardVisualId = text("special_reward_visual_id");
    _wordsFound = 0;
}

// Not a plain getter: it drops a chest whose claim time is over and reports the unlock. For a
// chest that appeared at 1000 with 600 to wait and 300 to claim, it is locked up to 1599, open
// from 1600 to 1899 and lost from 1900.
DelayedChestFeature::ChestState DelayedChestFeature::GetChestState() {
    if (_lastClaimTs || !_lastAppearTs)
        return ChestState::NoChest;
    const std::int64_t unlocks = _lastAppearTs + _waitingTime;
    const bool isOver = Now() >= unlocks + _claimTime;
    // A video that is under way pays for this chest, however long it takes.
    const bool isWatching = Videos().RewardedAdsState() != IRewardedAdsManager::RewardState::IDLE;
    if (Now() < unlocks || (isOver && isWatching))
        return ChestState::ChestLocked;
    if (isOver) {
        Track("delayed_chest.lost");
        // Makes the loss final, so it is reported once. Both timestamps are now 0, so neither
        // cooldown delays the next chest.
        _lastAppearTs = 0;
        return ChestState::NoChest;
    }
    // The flag lets the unlock be reported once per chest, however often the state is asked for.
    // It is saved, so a restart doesn't repeat the event.
    if (!std::exchange(_trackedUnlock, true)) {
        AttrDic fields;
        fields.SetValue("unlock_type", "wait");
        Track("delayed_chest.unlocked", fields);
    }
    return ChestState::ChestUnlocked;
}

std::int64_t DelayedChestFeature::RemainingWaitSeconds() {
    if (GetChestState() != ChestState::ChestLocked)
        return 0;
    // A chest held by a running video may be past its wait, which would give a negative number. At
    // 1540 the chest from above has 1000 + 600 - 1540 = 60 seconds left; at 1950, during a video,
    // it gets 1.
    return std::max<std::int64_t>(_lastAppearTs + _waitingTime - Now(), 1);
}

bool DelayedChestFeature::IsAdClaimUnlocked() const { return _player->Level() >= _minimumLevelAd; }

bool DelayedChestFeature::OnWordFound() {
    // The order matters: a word is counted only if the feature is unlocked and no chest is there,
    // but it does count during a cooldown. With 3 words needed, the third is the first to reach
    // the cooldown checks. A timestamp of 0 skips its check.
    if (!IsUnlocked() || GetChestState() != ChestState::NoChest || ++_wordsFound < _wordsToAppear ||
        (_lastClaimTs && Now() < _lastClaimTs + _cooldownAfterClaimTime) ||
        (_lastAppearTs && Now() < _lastAppearTs + _cooldownAfterAppearTime))
        return false;
    SpawnChest();
    return true;
}

void DelayedChestFeature::SpawnChest() {
    // Must come before the count goes up in the next line, as only the first chest gets explained.
    IsUnexplained = _chestsSpawned == 0;
    if (_chestsSpawned++ == 0) {
        _nextReward = _firstReward;
        _nextRewardVisualId = _firstRewardVisualId;
    } else if (const auto entry =
                   _rewardLists->GetWheelData(_spinningWheelReward, SpinningWheelModel::TOTAL_REWARDS).Get()) {
        _nextReward = entry->Reward();
        _nextRewardVisualId = entry->Special() ? _specialRewardVisualId : _normalRewardVisualId;
    } else {
        Log::e("A wheel's list '" + _spinningWheelReward + "' has nothing for the chest, which gives its last reward.");
    }
    // Clearing the claim is what makes GetChestState see the new chest. The event follows last,
    // because Track reads the new reward's visual id.
    _lastAppearTs = Now();
    _lastClaimTs = 0;
    _trackedUnlock = false;
    Track("delayed_chest.spawn");
}

// Takes for granted that the chest may be claimed, and leaves that check to the caller. The reward
// is handed over before the claim time is set.
bool DelayedChestFeature::GiveReward(ScreenCallback onCreate, bool ads) {
    RewardsAnimationConfig box(_nextReward, _nextRewardVisualId, Tracking::CategoryMapDelayedChest,
                               ads ? "ad_claim" : "wait_claim");
    box.OpenBoxAutomatically = true;
    box.OnCreate = std::move(onCreate);
    box.DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardDelayedChest};
    Service<IRewardsAnimationManager>().GiveReward(box);

    AttrDic fields;
    fields.SetValue("claim_type", ads ? "ad" : "wait");
    // Counts from the unlock, or from the appearance if a video cut the wait short. For a chest of
    // 1000 with 600 to wait, a claim at 1650 gives 50, and a video claim at 1200 gives 200.
    fields.SetValue("unlock_to_claim_time", Now() - _lastAppearTs - (ads ? 0 : _waitingTime));
    Track("delayed_chest.opened", fields);
    _lastClaimTs = Now();
    ++_chestsClaimed;
    _adsWatched += ads;
    // An empty reward has no screen to show, which the caller passes on to the board.
    return box.RewardCount() > 0;
}

void DelayedChestFeature::Track(const std::string& event, AttrDic fields) const {
    const char* way = !IsAdClaimUnlocked() ? "wait" : OnlyAds() ? "ad" : "wait_or_ad";
    fields.SetValue("category", _nextRewardVisualId);
    fields.SetValue("subcategory", "delayed_chest");
    fields.SetValue("current_level", _player->Level());
    fields.SetValue("unlock_time", _waitingTime);
    fields.SetValue("claim_time", _claimTime);
    // Fills in only what the event hasn't set. The unlock event keeps its "wait" as unlock_type,
    // while its claim_type becomes the way open to the player, such as "wait_or_ad".
    for (const char* type : {"unlock_type", "claim_type"})
        if (!fields.ContainsKey(type))
            fields.SetValue(type, way);
    TrackEvent(event, "delayed_chest", fields);
}

std::shared_ptr<Template> DelayedChestFeature::BoardWidget(const BaseBoardController& board) const {
    const GameType type = board.CurrentGameType;
    const bool hasChests =
        type == GameType::SAGA_MAP || type == GameType::SAGA_MAP_INFINITE || type == GameType::DAILY_PUZZLE;
    // Null means that this board gets no chest button, which holds for game types other than these
    // three.
    return hasChests && IsActive() ? Resources::Require<Template>(DelayedChestButtonController::kTemplate) : nullptr;
}

void DelayedChestFeature::CustomParseData(const AttrDic& data) {
    const auto number = [&data](const char* key) { return data.GetValue(key).ToInt(); };
    _lastAppearTs = SavedServerTimestamp(data, "last_appear_ts");
    _lastClaimTs = SavedServerTimestamp(data, "last_claim_ts");
    // The reward is restored rather than drawn again, so a chest keeps what it was spawned with
    // even if the config has changed.
    _nextReward = ResourcePoolParser::Parse(data["next_reward"]);
    _nextRewardVisualId = data.GetValue("next_reward_visual_id").ToString();
    _chestsSpawned = number("chests_spawned");
    _chestsClaimed = number("chests_claimed");
    _adsWatched = number("ads_watched");
    _trackedUnlock = data.GetValue("tracked_unlock").ToBool();
    IsUnexplained = data.GetValue("unexplained").ToBool();
}

void DelayedChestFeature::CustomSerializeData(AttrDic& data) const {
    data.SetValue("last_appear_ts", _lastAppearTs);
    data.SetValue("last_claim_ts", _lastClaimTs);
    // An empty reward is left out of the saved data.
    if (!_nextReward.IsEmpty())
        data.Set("next_reward", ResourcePoolParser::Serialize(_nextReward));
    data.SetValue("next_reward_visual_id", _nextRewardVisualId);
    data.SetValue("chests_spawned", _chestsSpawned);
    data.SetValue("chests_claimed", _chestsClaimed);
    data.SetValue("ads_watched", _adsWatched);
    data.SetValue("tracked_unlock", _trackedUnlock);
    data.SetValue("unexplained", IsUnexplained);
}

} // namespace Lexmoor
