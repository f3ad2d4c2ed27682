/*
 * Names the fixed rewards by type and declares how they are looked up, credited and shown.
 * IEconomyManager is the interface; EconomyManager implements it, gets its config and player by
 * injection and its board through SetBoardTracker, and passes the board along when a reward is
 * applied.
 */
#pragma once

// The fixed rewards of the economy globals.

#include "game/model/ModelTracking.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/dependency/IInjectable.h"

#include <map>

namespace Lexmoor {

namespace LXEconomy {

// The order matters: GetConfigKeyForReward uses the value as an array index, so a type put in the
// middle shifts the keys after it.
enum class RewardType {
    LinkConnectReward,
    InviteFriendReward,
    VideoAdReward,
    SurveyNoAdsMinReward,
    SurveyGoldReward,
    DefaultCompensationReward,
};

// Empty where there is none.
std::string GetConfigKeyForReward(RewardType reward);
std::string GetTrackCategoryForReward(RewardType reward);

} // namespace LXEconomy

class IEconomyManager {
public:
    virtual ~IEconomyManager() = default;

    /// None for a type that has no global.
    virtual const ResourcePool* TryGetReward(LXEconomy::RewardType rewardType) = 0;
    /// Without a category, under the type's own.
    virtual bool ApplyReward(LXEconomy::RewardType rewardType, const std::string& category = {}) = 0;
    /// "+50"
    virtual std::string GetGoldRewardAmount(LXEconomy::RewardType rewardType) = 0;
};

class EconomyManager : public Object, public IEconomyManager, public IBoardDataTracker, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    const ResourcePool* TryGetReward(LXEconomy::RewardType rewardType) override;
    bool ApplyReward(LXEconomy::RewardType rewardType, const std::string& category = {}) override;
    std::string GetGoldRewardAmount(LXEconomy::RewardType rewardType) override;
    void SetBoardTracker(const IBoardTrackingInfoHelper* board) override { _board = board; }

private:
    ConfigModel* _config = nullptr;
    PlayerModel* _player = nullptr;
    const IBoardTrackingInfoHelper* _board = nullptr;
    // A map, because TryGetReward hands out pointers into it and adding an entry doesn't move the
    // others.
    std::map<LXEconomy::RewardType, ResourcePool> _rewards;
};

} // namespace Lexmoor
