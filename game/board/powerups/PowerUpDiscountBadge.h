#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/board/Forward.h"

namespace Lexmoor {

/// On a power-up's button: by how much its price is lower for now.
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
    Subscription _changed;
};

} // namespace Lexmoor
