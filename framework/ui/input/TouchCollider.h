#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

#include <vector>

namespace Brindle::EventSystems {

/// Makes its object's rectangle touchable where no canvas shows anything.
class TouchCollider : public Component {
public:
    /// All enabled ones.
    static const std::vector<TouchCollider*>& All();

    void OnEnable() override;
    void OnDisable() override;
};

} // namespace Brindle::EventSystems
