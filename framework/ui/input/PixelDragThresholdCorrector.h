#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

namespace Brindle::Utils {

/// Beside the event system: a finger has to move as far on every screen before it drags, however dense the pixels are.
class PixelDragThresholdCorrector : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    // So many pixels on a screen of so many per inch.
    int _baseThreshold = 6;
    int _basePpi = 210;
};

} // namespace Brindle::Utils
