#pragma once

// The reward box popup: the box drops, is opened, and shows what it holds. It grants nothing;
// `IRewardsAnimationManager` does, before.

#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class BonusGameRewardPanel;
class DoubleRewardsButtonController;
class RewardsAppearanceAnimationController;
class RewardsSkeletalAnimationController;
class TournamentRewardPanel;

class RewardsAnimationViewController : public Component, public ICloseScreen {
public:
    static void SpawnPopup(Callback<RewardsAnimationViewController&> onCreated);

    /// Once, right after it is made.
    void Init(const RewardsAnimationConfig& config);
    /// None before `Init`.
    const std::optional<RewardsAnimationConfig>& Config() const { return _config; }

    // The buttons.
    void OnOpenBox();
    void OnSkip();
    void Close();
    void CloseScreen() override { Close(); }

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void PlayBonusGameAnswers();
    void LoadBox();
    void OnBoxLoaded();
    void ShowOpenButton();
    void RevealRewards();
    void OnRewardsShown();
    void OfferDoubling();
    /// The doubling button stands where the closing one stood for as long as it is offered.
    void ExchangeButtons();
    void OnDoubled();

    Ref<LocalizedTextBase> _titleText;
    Ref<LocalizedTextBase> _descriptionText;
    Ref<SceneObject> _buttonSkipText;
    Ref<SceneObject> _buttonNext;
    Ref<SceneObject> _buttonOpen;
    Ref<SceneObject> _buttonOpenArea;
    Ref<SceneObject> _buttonSkip;
    Ref<SceneObject> _topElements;
    Ref<DoubleRewardsButtonController> _buttonDoubleRewards;
    Ref<RewardsSkeletalAnimationController> _animationController;
    Ref<RewardsAppearanceAnimationController> _rewardsAppearanceAnimationController;
    Ref<BonusGameRewardPanel> _bonusGameExtraInfo;
    Ref<TournamentRewardPanel> _tournamentExtraInfo;

    std::optional<RewardsAnimationConfig> _config;
    bool _isDoublingReady = false;
    bool _isOpen = false;
    bool _isShown = false;
    bool _isClosed = false;
    Subscription _boxLoaded;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
