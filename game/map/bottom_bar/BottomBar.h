#pragma once

// For the tutorial that shows the menu's bottom bar to players who knew the map before it had one.

#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/Sections.h"
#include "game/model/resources/EconomyManager.h"

#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

namespace Lexmoor {

/// Goes by the level that the player had at the first load with the bar.
class BottomBarDataManager : public Object, public IPlayerSection, public AppEvents::IGameWasLoadedListener {
public:
    bool PlayerHasSeenMapBeforeBarFeature() const { return _playerHasSeenMapBeforeBarFeature; }

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;

private:
    bool _playerHasSeenMapBeforeBarFeature = false;
    bool _oldPlayerVerificationDone = false;
    int _playerLevelOnVerification = 0;
};

class BottomBarOldPlayerTutorialTrigger : public Tutorial::TutorialComponent {
public:
    void Start() override;
    bool Completed() const override { return _manager && _manager->PlayerHasSeenMapBeforeBarFeature(); }

private:
    const BottomBarDataManager* _manager = nullptr;
};

class BottomBarPageSwitchTutorialStep : public Tutorial::TutorialComponent {
public:
    void Start() override;
    void Reset() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    ItemIdentifier _pageId = ItemIdentifier::None;
    Subscription _pageSelected;
};

/// The buttons stay so when the tutorial is over.
class BottomBarButtonsEnableTutorialStep : public Tutorial::TutorialComponent {
public:
    enum class ButtonState { Enable, Disable };

    void Start() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    ButtonState _buttonState = ButtonState::Enable;
};
ENUM_NAMES(BottomBarButtonsEnableTutorialStep::ButtonState, Enable, Disable)

/// Gives the economy's "default_compensation_reward", where it has one.
class BottomBarRewardTutorialStep : public Tutorial::TutorialComponent {
public:
    void Start() override;
    bool Completed() const override { return *_isDone; }
    void Reset() override { _isDone = std::make_shared<bool>(); }

private:
    std::shared_ptr<bool> _isDone = std::make_shared<bool>(); // the popup may outlive the step
};

/// Beside a `ConfirmationImagePopupController`. The player has the reward at once, and sees it when the popup has gone.
class BottomBarRewardPopupController : public Component {
public:
    static void SpawnPopup(Callback<BottomBarRewardPopupController&> onCreated);

    void Init(LXEconomy::RewardType rewardType, Callback<> onClose);
};

} // namespace Lexmoor
