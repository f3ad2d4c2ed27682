#pragma once

// What to show and grant:
//
//     RewardsAnimationConfig config(reward, visualsId, Tracking::CategoryMap, Tracking::SubcategoryChest);
//     config.OnClose = Bind<&EndPopup::GoOn>(this);
//     _rewards->GiveReward(config);                    // an IRewardsAnimationManager

#include "game/contracts/Forward.h"
#include "game/contracts/adverts/AdsSource.h"
#include "game/contracts/events/Rankings.h"
#include "game/model/resources/FakeReward.h"
#include "game/model/resources/ResourcePool.h"

#include <optional>
#include <vector>

namespace Lexmoor {

/// Offers the reward a second time for a video.
struct DoubleRewardConfig {
    Lexmoor::AdsSource AdsSource;
};

struct RewardsAnimationConfigSimple {
    /// Gacha pools in the reward are rolled here.
    RewardsAnimationConfigSimple(std::optional<ResourcePool> resourcesToGive, std::string trackCategory,
                                 std::string trackSubcategory = {}, Callback<> onClose = {});

    std::optional<ResourcePool> ResourcesToGive;
    std::string TrackCategory;
    std::string TrackSubcategory;
    Callback<> OnClose;
};

struct RewardsAnimationConfig : RewardsAnimationConfigSimple {
    /// Without a pool it is a box of fake rewards; an empty pool is a mistake, and logged.
    RewardsAnimationConfig(std::optional<ResourcePool> resourcesToGive, std::string rewardsVisualsId,
                           std::string trackCategory, std::string trackSubcategory = {}, Callback<> onClose = {});

    void AddFakeReward(std::string image, std::string tid, bool isImageFromResources);
    int RewardCount() const;
    bool CanDouble() const;

    std::string RewardsVisualsId;
    std::string TidTitle = "reward_popup_default_title";
    std::string TidDescription = "reward_popup_default_description";
    bool OpenBoxAutomatically = false;
    bool ApplyOffset = true;
    std::vector<FakeReward> FakeRewards;
    std::optional<Lexmoor::DoubleRewardConfig> DoubleRewardConfig;
    /// Runs when the popup is made.
    ScreenCallback OnCreate;

    // After a bonus game: which answers were right, and what each right one adds.
    std::optional<std::vector<bool>> BonusGameAnswers;
    std::int64_t BonusReward = 0;
    /// After a tournament.
    std::optional<EventsRankingCellData> TournamentRankingData;
};

} // namespace Lexmoor
