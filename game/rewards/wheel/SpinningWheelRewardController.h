#pragma once

#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <optional>
#include <vector>

namespace Engine {
class ParticleEmitter;
}

namespace Lexmoor {

class DoubleRewardsButtonController;

/// Shows over the wheel what the player has won, and offers it once more for a video. What is drawn from a pool comes
/// out of a box.
class SpinningWheelRewardController : public Component {
public:
    struct Prize {
        ResourcePool Slot;
        bool IsSpecial;
        /// What came of it, which the player has already.
        RewardsAnimationConfig Given;
    };

    void ShowReward(Prize prize, Callback<> onCollect);
    /// As its button does, once that is there; else false.
    bool TryCollect();
    void Hide();
    bool IsActive() const;

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowAmount(std::int64_t amount);
    void OpenBox();
    void ShowButtons(bool canDouble);
    void OnDoubled();
    void Collect();

    Ref<SceneObject> _rewardContainer;
    Ref<SceneObject> _specialReward;
    Ref<SceneObject> _normalReward;
    Ref<Image> _icon;
    std::vector<Ref<ParticleEmitter>> _rewardSprites; // throw the icon
    Ref<Text> _rewardAmount;
    Ref<DoubleRewardsButtonController> _buttonDoubleRewards;
    Ref<SceneObject> _buttonCollect;

    std::optional<Prize> _prize;
    Callback<> _onCollect;
    std::int64_t _amount = 0;
};

} // namespace Lexmoor
