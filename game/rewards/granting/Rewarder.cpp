/*
 * Grants resources to the player and opens the popups that show them. A config prepares its pool
 * while it is built, so the grant and the popup read the same contents. The manager grants first
 * through the Rewarder functions, which log and give nothing when the player or the resources are
 * missing, and then passes the popup its own copy of the config. The popup therefore only
 * displays, except that its close callback lets the caller go on.
 */
#include "game/rewards/granting/Rewarder.h"

#include "game/contracts/Session.h"
#include "game/contracts/features/Features.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/box/DoubleRewardsButtonController.h"
#include "game/rewards/box/RewardsAnimationViewController.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/tracking/Categories.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreen.h"

namespace Lexmoor {
namespace {

void LogNoGrant(const std::string& category, const std::string& subcategory, const char* reason) {
    Log::e("Error giving reward " + category + "::" + subcategory + ". " + reason);
}

} // namespace

RewardsAnimationConfigSimple::RewardsAnimationConfigSimple(std::optional<ResourcePool> resourcesToGive,
                                                           std::string trackCategory, std::string trackSubcategory,
                                                           Callback<> onClose)
    : ResourcesToGive(std::move(resourcesToGive)), TrackCategory(std::move(trackCategory)),
      TrackSubcategory(std::move(trackSubcategory)), OnClose(std::move(onClose)) {
    // The pool is changed in place, and only here. One assigned to ResourcesToGive after
    // construction has not been through this step.
    if (ResourcesToGive)
        Service<IGachaFeature>().PrepareResourcePool(*ResourcesToGive);
}

RewardsAnimationConfig::RewardsAnimationConfig(std::optional<ResourcePool> resourcesToGive,
                                               std::string rewardsVisualsId, std::string trackCategory,
                                               std::string trackSubcategory, Callback<> onClose)
    : RewardsAnimationConfigSimple(std::move(resourcesToGive), std::move(trackCategory), std::move(trackSubcategory),
                                   std::move(onClose)),
      RewardsVisualsId(std::move(rewardsVisualsId)) {
    // Reads the member, since the base constructor has already taken the parameter's contents. An
    // absent pool is accepted without a log, and an empty one still leaves a usable config.
    if (ResourcesToGive && ResourcesToGive->IsEmpty())
        Log::e("RewardsAnimationConfig resources to give parameter is wrong, expected at least 1 but found 0"
               ". Feature TrackCategory: " +
               TrackCategory);
}

// Fake rewards count towards what the box shows, but none is handed to a grant.
void RewardsAnimationConfig::AddFakeReward(std::string image, std::string tid, bool isImageFromResources) {
    FakeRewards.push_back({std::move(image), std::move(tid), isImageFromResources});
}

// An absent pool counts as 0, so a pool with a Count() of 2 and one fake reward give 3, and fake
// rewards alone are enough for a box.
int RewardsAnimationConfig::RewardCount() const {
    return (ResourcesToGive ? ResourcesToGive->Count() : 0) + static_cast<int>(FakeRewards.size());
}

// The two optionals are tested before they are read, so keep the order. Fake rewards alone can't
// be doubled, as there would be nothing to grant again.
bool RewardsAnimationConfig::CanDouble() const {
    return DoubleRewardConfig && DoubleRewardsButtonController::IsActive(DoubleRewardConfig->AdsSource) &&
           Service<RewardsVisualsModel>().DoubleRewardsActive() && !IsSessionOffline() && ResourcesToGive &&
           !ResourcesToGive->IsEmpty();
}

// Logs one reason at most: with neither player nor resources, the log names the player.
void Rewarder::GiveReward(IPlayerResources* player, const std::optional<ResourcePool>& resources,
                          const std::string& trackingCategory, const std::string& trackingSubcategory) {
    if (!player)
        LogNoGrant(trackingCategory, trackingSubcategory, "Player Model was null");
    else if (!resources || resources->IsEmpty())
        LogNoGrant(trackingCategory, trackingSubcategory, "Resources were empty");
    else
        LXResourcesUtils::GiveReward(*player, *resources, trackingCategory, trackingSubcategory);
}

// A config of fake rewards alone passes silently. An empty pool takes the first branch and is
// logged there, even when there are fake rewards beside it.
void Rewarder::GiveReward(IPlayerResources* player, const RewardsAnimationConfig& config) {
    if (config.ResourcesToGive)
        GiveReward(player, config.ResourcesToGive, config.TrackCategory, config.TrackSubcategory);
    else if (config.FakeRewards.empty())
        LogNoGrant(config.TrackCategory, config.TrackSubcategory, "Resources were null and empty fake rewards");
}

// Gives the same pool again as it was prepared for the first grant, but tracks it by the source of
// the advert in place of the config's own categories.
void Rewarder::GiveReward(IPlayerResources* player, const RewardsAnimationConfig& config,
                          const DoubleRewardConfig& doubleConfig) {
    GiveReward(player, config.ResourcesToGive, Tracking::CategoryDoubleReward,
               EnumUtils::GetDescription(doubleConfig.AdsSource));
}

void RewardsAnimationManager::GiveReward(const RewardsAnimationConfig& config) {
    Rewarder::GiveReward(_player, config);
    ShowReward(config);
}

void RewardsAnimationManager::GiveRewardSimple(const RewardsAnimationConfigSimple& config) {
    Rewarder::GiveReward(_player, config.ResourcesToGive, config.TrackCategory, config.TrackSubcategory);
    // The lambda holds a copy, so the popup doesn't depend on how long the caller's config lives.
    // An absent pool is shown as an empty one.
    RewardInstantPopupController::SpawnPopup([config](RewardInstantPopupController& popup) {
        popup.Init(config.ResourcesToGive.value_or(ResourcePool()), config.OnClose);
    });
}

void RewardsAnimationManager::ShowReward(const RewardsAnimationConfig& config) {
    // OnClose still runs, so a caller that waits for the popup goes on. It runs before ShowReward
    // returns, not later as with a popup.
    if (config.RewardCount() == 0) // a slip in a table, which the log tells
        return config.OnClose();
    RewardsAnimationViewController::SpawnPopup([config](RewardsAnimationViewController& popup) {
        popup.Init(config);
        // Comes after Init, so that the callback finds a popup that already has its config.
        config.OnCreate(*popup.Get<UIScreen>());
    });
}

// Until this has run _player is null, and a pool given to the manager is logged instead of
// granted.
void RewardsAnimationManager::InjectMembers(Dependency::Injector& injector) { injector.Required(_player); }

} // namespace Lexmoor
