/*
 * Turns elapsed progress into eased progress. Each family has one formula, its slow start; EaseAt
 * gets the Out curve by turning that around, and the In-Out curve by joining half-size copies of
 * both. Linear and Flash stand outside the families.
 */
#include "engine/animation/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Engine {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kOvershoot = 1.70158f;
constexpr int kUsualFlashes = 2;

float InBack(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }

/// `period` is the length of one swing.
float InElastic(float t, float period) {
    // The shift by a quarter swing makes the curve arrive exactly: at t = 1 the sine is taken at
    // -pi / 2, which gives 1.
    const float quarter = period / 4;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - quarter) * 2 * kPi / period);
}

float OutBounce(float t) {
    constexpr float kSteepness = 7.5625f, kWidth = 2.75f;
    // A parabola with its lowest point `floor` at `middle / kWidth`. Neighbouring hops meet at 1:
    // at t = 1 / 2.75 the first gives 1, the second 0.25 + 0.75.
    const auto hop = [&](float middle, float floor) {
        const float x = t - middle / kWidth;
        return kSteepness * x * x + floor;
    };
    if (t < 1 / kWidth)
        return hop(0, 0);
    if (t < 2 / kWidth)
        return hop(1.5f, 0.75f);
    if (t < 2.5f / kWidth)
        return hop(2.25f, 0.9375f);
    return hop(2.625f, 0.984375f);
}

/// The curve that starts slowly; the other two of each family are made from it. `isHalf`: for use in an In-Out curve.
float SlowStart(Ease ease, float t, bool isHalf) {
    switch (ease) {
    case Ease::InSine:
        return 1 - std::cos(t * kPi / 2);
    case Ease::InQuad:
        return t * t;
    case Ease::InCubic:
        return t * t * t;
    case Ease::InQuart:
        return t * t * t * t;
    case Ease::InQuint:
        return t * t * t * t * t;
    case Ease::InExpo:
        return std::exp2(10 * (t - 1));
    case Ease::InCirc:
        return 1 - std::sqrt(1 - t * t);
    case Ease::InElastic:
        return InElastic(t, isHalf ? 0.45f : 0.3f);
    case Ease::InBack:
        return InBack(t, isHalf ? kOvershoot * 1.525f : kOvershoot);
    case Ease::InBounce:
        return 1 - OutBounce(1 - t);
    default:
        return t;
    }
}

} // namespace

float EaseAt(Ease ease, float progress) {
    if (ease == Ease::Flash)
        return EaseFlash(progress, kUsualFlashes);
    // The ends are given exactly, since a formula may miss them: InExpo would start at 2^-10, not
    // 0.
    if (ease == Ease::Linear || progress <= 0 || progress >= 1)
        return std::clamp(progress, 0.0f, 1.0f);
    // Each family is listed as In, Out, In-Out.
    const int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    // Relies on the order of the enum: OutCubic has place 7, 7 % 3 is 1, and one step back is
    // InCubic.
    const auto in = static_cast<Ease>(static_cast<int>(ease) - place % 3);
    switch (place % 3) {
    case 0:
        return SlowStart(in, progress, false);
    case 1:
        return 1 - SlowStart(in, 1 - progress, false);
    default:
        // InOutQuad at 0.75: 1 - 0.5 * 0.5 / 2 = 0.875.
        return progress < 0.5f ? SlowStart(in, 2 * progress, true) / 2 : 1 - SlowStart(in, 2 - 2 * progress, true) / 2;
    }
}

float EaseOutBack(float progress, float overshoot) { return 1 - InBack(1 - progress, overshoot); }

float EaseFlash(float progress, int flashes) {
    const float ways = progress * static_cast<float>(flashes);
    // The cap keeps the end inside the last flash: with 2 flashes, progress 1 gives way 1 and the
    // result 0, instead of opening a third flash.
    const float way = std::min(std::floor(ways), static_cast<float>(flashes - 1));
    const bool isBack = static_cast<int>(way) % 2 == 1;
    return isBack ? 1 - (ways - way) : ways - way;
}

} // namespace Engine
