#pragma once

#include "game/rewards/granting/RewardsAnimationConfig.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

/// Grants without showing. A grant that can't take place is logged.
namespace Rewarder {

void GiveReward(IPlayerResources* player, const std::optional<ResourcePool>& resources,
                const std::string& trackingCategory, const std::string& trackingSubcategory);
void GiveReward(IPlayerResources* player, const RewardsAnimationConfig& config);
/// The second grant, for the video.
void GiveReward(IPlayerResources* player, const RewardsAnimationConfig& config, const DoubleRewardConfig& doubleConfig);

} // namespace Rewarder

/// Grants a reward at once, and then shows it: note in the same step that it was claimed. Nothing that happens to the
/// popup can lose it or pay it twice.
class IRewardsAnimationManager {
public:
    virtual ~IRewardsAnimationManager() = default;

    /// Out of a box.
    virtual void GiveReward(const RewardsAnimationConfig& config) = 0;
    /// As lines that rise and fade.
    virtual void GiveRewardSimple(const RewardsAnimationConfigSimple& config) = 0;
    /// The box alone, for what was granted before.
    virtual void ShowReward(const RewardsAnimationConfig& config) = 0;
};

class RewardsAnimationManager : public Object, public IRewardsAnimationManager, public Dependency::IInjectable {
public:
    void GiveReward(const RewardsAnimationConfig& config) override;
    void GiveRewardSimple(const RewardsAnimationConfigSimple& config) override;
    void ShowReward(const RewardsAnimationConfig& config) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    IPlayerResources* _player = nullptr;
};

} // namespace Lexmoor
