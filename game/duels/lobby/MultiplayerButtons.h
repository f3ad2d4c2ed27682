#pragma once

// What leads the player to the duels: the button beside the map, the friends page's card, and the explanation.

#include "game/map/page/MapNeighbours.h"
#include "game/social/page/SocialScreenController.h"
#include "game/ui/buttons/GameTypeButton.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class MultiplayerMilestoneController;
class MultiplayerModel;
class PlayerMultiplayerModel;

class MultiplayerButtonController : public GameTypeButtonImpl {
public:
    static void EnterMultiplayerLobby();

    bool IsGameTypeActive() const override;
    bool IsGameTypeUnlocked() const override;
    bool MustDisplayUnlockAnimation() const override;
    void SetMustDisplayUnlockAnimation(bool must) override;
    /// The chest waits for wins, and there are duels now.
    bool MustDisplayAlertIcon() const override;
    int MustDisplayAlertNumber() const override { return 0; }

private:
    void InitImpl() override;
    void OnClickImpl() override;
};

class SocialMultiplayerCardController : public BaseSocialCellView {
public:
    void SetData(const SocialScreenCardModel& card) override;
    void OnButtonClick();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<MultiplayerMilestoneController> _milestones;
    Ref<SceneObject> _unlockedContainer;
    Ref<SceneObject> _lockedContainer;
    /// Says at which level the duels open.
    Ref<LocalizedTextBase> _lockedText;
    Ref<LocalizedTextBase> _buttonText;
};

/// Puts the button and the card in their places.
class MultiplayerEntrances : public Object, public IMapWidgetSource, public IDuelsCard, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    MapPlace Place() const override { return MapPlace::DUELS; }
    std::shared_ptr<Template> MapWidget() const override;

    bool IsActive() const override;
    bool HasMilestoneToCollect() const override;
    std::string CardTemplate() const override { return "duels/lobby/social_card"; }

private:
    MultiplayerModel* _model = nullptr;
    PlayerMultiplayerModel* _player = nullptr;
};

/// Waits until the duels are open, and can be played now.
class IsMultiplayerTutorialComponent : public Tutorial::TutorialComponent {
public:
    void Start() override;
    bool Completed() const override;
    void Reset() override { _screenShown.Reset(); }

private:
    Subscription _screenShown;
    bool _isOpen = false;
};

/// Of the template "Tutorials/PopupTutorialMultiplayerVariant".
class MultiplayerTutorialPopupController : public Component {
public:
    void Close();

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
