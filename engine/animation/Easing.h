#pragma once

// How a tween's progress turns into movement: one of the standard curves, or a curve of its own.

#include "engine/animation/AnimationCurve.h"
#include "engine/animation/Ease.h"

#include <memory>

namespace Engine {

class Easing {
public:
    Easing(Ease ease) : _ease(ease) {}
    Easing(const AnimationCurve& curve) : _curve(std::make_shared<AnimationCurve>(curve)) {}
    static Easing Flashes(int count);

    bool IsStraight() const { return !_curve && _ease == Ease::Linear; }
    float At(float progress) const;

private:
    Ease _ease = Ease::Linear;
    int _flashes = 0;
    std::shared_ptr<const AnimationCurve> _curve;
};

} // namespace Engine
