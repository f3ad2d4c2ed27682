#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

namespace Brindle::Utils {

/// Beside the event system: a finger has to move as far on every screen before it drags, however dense the pixels are.
class PixelDragThresholdCorrector : public Component {
public:
    void OnStart() override;
};

} // namespace Brindle::Utils
