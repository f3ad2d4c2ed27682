#pragma once

// The standard curves in the form of time, start, change and duration:
//
//     value = Easing::CubicEaseInOut(time, from, to - from, duration);

#include "framework/Forward.h"

#include "engine/animation/Ease.h"
#include "engine/base/Enum.h"

#include <cmath>
#include <vector>

namespace Brindle::Utils {

/// The engine's curves by their numbers, and one more.
enum class EaseType {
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
    OutVarenBounce,
};
ENUM_NAMES(EaseType, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
           InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
           InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce,
           OutVarenBounce)

class Easing {
public:
    static constexpr float kEPSILON = 0.0001f;

    /// `t` seconds after the start at `b`, on the way to `b + c`, which is reached after `d` seconds.
    using Function = float (*)(float t, float b, float c, float d);

    /// None for what is no type.
    static Function ToFunction(EaseType type);

    template <Ease E>
    static float At(float t, float b, float c, float d) {
        // These curves never quite get to their ends by themselves.
        constexpr bool kIsExponential =
            (E >= Ease::InExpo && E <= Ease::InOutExpo) || (E >= Ease::InElastic && E <= Ease::InOutElastic);
        if (kIsExponential && std::abs(t) <= kEPSILON)
            return b;
        if (kIsExponential && std::abs(t - d) <= kEPSILON)
            return b + c;
        return b + c * EaseAt(E, t / d);
    }

    static float LinearEase(float t, float b, float c, float d) { return (b + c) * (t / d) + b * (1 - t / d); }
    static constexpr Function SineEaseIn = At<Ease::InSine>;
    static constexpr Function SineEaseOut = At<Ease::OutSine>;
    static constexpr Function SineEaseInOut = At<Ease::InOutSine>;
    static constexpr Function QuadEaseIn = At<Ease::InQuad>;
    static constexpr Function QuadEaseOut = At<Ease::OutQuad>;
    static constexpr Function QuadEaseInOut = At<Ease::InOutQuad>;
    static constexpr Function CubicEaseIn = At<Ease::InCubic>;
    static constexpr Function CubicEaseOut = At<Ease::OutCubic>;
    static constexpr Function CubicEaseInOut = At<Ease::InOutCubic>;
    static constexpr Function QuartEaseIn = At<Ease::InQuart>;
    static constexpr Function QuartEaseOut = At<Ease::OutQuart>;
    static constexpr Function QuartEaseInOut = At<Ease::InOutQuart>;
    static constexpr Function QuintEaseIn = At<Ease::InQuint>;
    static constexpr Function QuintEaseOut = At<Ease::OutQuint>;
    static constexpr Function QuintEaseInOut = At<Ease::InOutQuint>;
    static constexpr Function ExpoEaseIn = At<Ease::InExpo>;
    static constexpr Function ExpoEaseOut = At<Ease::OutExpo>;
    static constexpr Function ExpoEaseInOut = At<Ease::InOutExpo>;
    static constexpr Function CircleEaseIn = At<Ease::InCirc>;
    static constexpr Function CircleEaseOut = At<Ease::OutCirc>;
    static constexpr Function CircleEaseInOut = At<Ease::InOutCirc>;
    static constexpr Function ElasticEaseIn = At<Ease::InElastic>;
    static constexpr Function ElasticEaseOut = At<Ease::OutElastic>;
    static constexpr Function ElasticEaseInOut = At<Ease::InOutElastic>;
    static constexpr Function BackEaseIn = At<Ease::InBack>;
    static constexpr Function BackEaseOut = At<Ease::OutBack>;
    static constexpr Function BackEaseInOut = At<Ease::InOutBack>;
    static constexpr Function BounceEaseIn = At<Ease::InBounce>;
    static constexpr Function BounceEaseOut = At<Ease::OutBounce>;
    static constexpr Function BounceEaseInOut = At<Ease::InOutBounce>;
    /// Goes far beyond its end before it settles there.
    static float OutVarenBounce(float t, float b, float c, float d) { return b + c * EaseOutBack(t / d, 5); }

    struct EasePoint {
        float X = 0; // part of the duration
        float Y = 0;

        bool operator==(const EasePoint&) const = default;
    };

    /// Straight lines through points in the order of their x. Goes on along the first line before it, and stays at the
    /// last point behind it.
    static float Custom(float t, float d, const std::vector<EasePoint>& timeValues);
    /// The same curve played backwards.
    static void InvertCustom(std::vector<EasePoint>& easeCustom);
};

} // namespace Brindle::Utils
