/*
 * An own curve takes precedence, then a flash count above zero, and only then the standard ease.
 */
#include "engine/animation/Easing.h"

namespace Engine {

Easing Easing::Flashes(int count) {
    Easing easing(Ease::Flash);
    easing._flashes = count;
    return easing;
}

float Easing::At(float progress) const {
    if (_curve)
        return _curve->At(progress);
    return _flashes > 0 ? EaseFlash(progress, _flashes) : EaseAt(_ease, progress);
}

} // namespace Engine
