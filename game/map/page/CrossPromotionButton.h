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

private:
    Ref<SceneObject> _crossPromoButton;
};

} // namespace Lexmoor
