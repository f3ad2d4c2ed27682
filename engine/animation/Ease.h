#pragma once

// The standard curves along which a value gets from one end to the other.

#include "engine/base/Enum.h"

namespace Engine {

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Flash, // there and back, as often as asked
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
           OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
           InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, Flash)

/// How far the value is, from 0 to 1 and somewhat beyond, when `progress` (0 to 1) of the time has passed.
float EaseAt(Ease ease, float progress);

/// `Ease::OutBack` with another overshoot.
float EaseOutBack(float progress, float overshoot);

/// Straight to the other end and back; each way is one flash, so an even number ends where it began.
float EaseFlash(float progress, int flashes);

} // namespace Engine
