#pragma once

// A power-up's button shows stock or price, and lets a press through when it can be paid. The board screen does what
// was asked, and then has the button say what to charge.

#include "game/board/Forward.h"
#include "game/model/resources/ResourceType.h"

#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class PowerUpButtonController : public Component {
public:
    /// A press can be paid.
    Event<> OnActivation;
    /// The cost, whether it is one of the stock, and the power-up.
    Event<const ResourcesCost&, bool, Lexmoor::ResourceType> OnSpend;
    Event<> OnSpendFail;

    Lexmoor::ResourceType ResourceType() const { return _powerUpResourceType; }
    /// The player's level is high enough.
    bool Unlocked() const;
    SceneObject* Icon() const { return _icon; }
    SceneObject* IconGlow() const { return _iconGlow; }
    void SetIconGlow(bool isShown);
    void SetInteractable(bool isInteractable);

    void ReloadView();
    void OnPowerUpPressed();
    // From the stock if there is any, else at its price.
    bool CanPay() const;
    void Spend();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnStart() override { ReloadView(); }

private:
    /// The screen that the button lies on, once that has a board; else none.
    BoardSceneController* BoardScene() const;
    bool IsInDuel() const;
    bool IsDefinitionOffered();
    void ShowPrice();
    ResourcesCost ItemCost() const;

    Lexmoor::ResourceType _powerUpResourceType = Lexmoor::ResourceType::NONE;
    BoundEvent<> _onSuccessAction;
    Ref<SceneObject> _icon;
    Ref<SceneObject> _iconGlow;
    Ref<SceneObject> _costContainer;
    Ref<Text> _costLabel;
    Ref<Image> _costIcon;
    Ref<SceneObject> _powerUpCostContainer;
    Ref<Text> _powerUpAmountLabel;
    Ref<SceneObject> _videoIcon;

    Subscription _resources;
    Subscription _video;
};

} // namespace Lexmoor
