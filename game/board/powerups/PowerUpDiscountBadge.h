#pragma once

#include "game/board/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// On a power-up's button: by how much its price is lower for now. The price changes its colour.
class PowerUpDiscountBadge : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void UpdateView();

    Ref<PowerUpButtonController> _button;
    Ref<SceneObject> _badge;
    Ref<Text> _label;
    Ref<Text> _price;
    Color _usualColor, _lowerColor;
    int _percent = 0;
};

} // namespace Lexmoor
