#pragma once

// Popups that show what was received. They grant nothing.

#include "game/model/Forward.h"
#include "game/ui/BackButtonManager.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class SimpleResourceWidget;

/// A picture grows, bursts into the rewards, and all fades away.
class RewardImagePopupController : public Component {
public:
    static void SpawnPopup(Callback<RewardImagePopupController&> onCreated);

    /// `onClose` runs when the screen is removed. Without a name the template's picture shows.
    void Init(const ResourcePool& reward, const std::string& imageName, Callback<> onClose,
              bool playerHasToClaim = false, bool imageFromResource = false);
    /// An item that the store lacks closes the popup.
    void Init(int storeItemId, Callback<> onClose);
    void OnClaim();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    Ref<CanvasGroup> _everything;

private:
    void FillGrid(const ResourcePool& reward);
    void Animate(bool playerHasToClaim);
    void Burst();

    Ref<SceneObject> _rewardsFx;
    Ref<Image> _icon;
    Ref<SimpleResourceWidget> _rewardTemplate;
    Ref<CanvasGroup> _rewardsGrid;
    Ref<SceneObject> _rewardsTitle;
    Ref<SceneObject> _claimButton;
    float _duration = 2.25f;

    std::vector<Ref<SimpleResourceWidget>> _resourceWidgets;
    Callback<> _onClose;
    Tween _seq;
    BackButtonLock _backKey;
};

/// The gold for connecting an account.
class FacebookRewardPopupController : public Component {
public:
    static void SpawnPopup(Callback<FacebookRewardPopupController&> onCreated);

    void Init(const ResourcePool& rewards);
    void OnClose();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _coinAmountText;
};

} // namespace Lexmoor
