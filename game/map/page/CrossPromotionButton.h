#pragma once

// The button to the maker's other games. It comes with its campaign and outlives the map, which lends it a place.

#include "game/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// On the button.
class CrossPromotionButtonSingleton : public Component {
public:
    /// Joins the map that is shown already.
    void OnStart() override;
};

/// On its place beside the map.
class CrossPromotionButtonWidget : public Component {
public:
    void OnStart() override;
    void Borrow();
    void Return();

    void VisitFields(FieldVisitor& fields) override;

private:
    /// Shows with the button, if there is any.
    Ref<SceneObject> _background;
    Ref<SceneObject> _crossPromoButton;
};

} // namespace Lexmoor
