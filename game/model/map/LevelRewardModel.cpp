/*
 * Decides which of two rewards a level shows and collects the extra entries displayed beside it.
 * The choice is made anew on each call of `Reward` or `RewardImage`, so it can change as soon as
 * the player gets a cosmetic.
 */
#include "game/model/map/LevelRewardModel.h"

#include "framework/dependency/Service.h"

#include <algorithm>

namespace Lexmoor {

LevelRewardModel::LevelRewardModel(int level, ResourcePool reward, std::string visualsId, std::string rewardImage,
                                   ResourcePool altReward, std::string altRewardImage)
    : Level(level), VisualsId(std::move(visualsId)), _reward(reward), _altReward(altReward),
      _rewardImage(std::move(rewardImage)), _altRewardImage(std::move(altRewardImage)) {}

bool LevelRewardModel::UseAltReward() const {
    const auto* cosmetics = _altReward.IsEmpty() ? nullptr : FindService<IOwnedCosmetics>();
    // One owned vanity item is enough to swap the whole reward. Without the service the normal
    // reward stays.
    return cosmetics && std::ranges::any_of(_reward, [&](const ResourcePool::Entry& entry) {
               return LXResourcesUtils::ResourceNameToType(entry.Name) == ResourceType::VANITY_ITEM &&
                      cosmetics->Owns(entry.Name);
           });
}

void LevelRewardModel::AddFakeReward(std::string image, std::string tid, bool isImageFromResources, bool useMask) {
    FakeRewards.push_back({std::move(image), std::move(tid), isImageFromResources, useMask});
}

void LevelRewardModel::AddAvatarReward(const std::string& image) {
    constexpr const char *kAvatarTid = "tid_avatar", *kPackTid = "tid_avatar_pack";
    for (FakeReward& shown : FakeRewards) {
        // The first avatar adds an entry and the second turns it into the pack in place. The new
        // `Tid` then meets the next check, which returns; a third avatar goes straight there.
        if (shown.Tid == kAvatarTid)
            shown = {"Avatars/icon_avatar_pack", kPackTid, true, shown.UseMask};
        if (shown.Tid == kPackTid)
            return;
    }
    AddFakeReward(image, kAvatarTid, false, true);
}

} // namespace Lexmoor
