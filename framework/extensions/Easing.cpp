/*
 * Looks up easing functions by number in a table built at compile time, and evaluates or reverses
 * curves given as points.
 */
#include "framework/extensions/Easing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace Brindle::Utils {
namespace {

template <size_t... Types>
constexpr std::array<Easing::Function, sizeof...(Types) + 2> FunctionsOf(std::index_sequence<Types...>) {
    // The slot is the `EaseType` number, so that enum must keep the order of `Ease`.
    // `OutVarenBounce` is 31, which makes 30 engine curves between the two ends.
    return {Easing::LinearEase, Easing::At<static_cast<Ease>(Types + 1)>..., Easing::OutVarenBounce};
}

} // namespace

Easing::Function Easing::ToFunction(EaseType type) {
    static constexpr auto kFunctions =
        FunctionsOf(std::make_index_sequence<static_cast<size_t>(EaseType::OutVarenBounce) - 1>());
    const auto index = static_cast<size_t>(type);
    // A negative number wraps to a huge index and also gives null.
    return index < kFunctions.size() ? kFunctions[index] : nullptr;
}

float Easing::Custom(float t, float d, const std::vector<EasePoint>& timeValues) {
    constexpr float kSameTime = 0.00001f;
    if (timeValues.empty())
        return 0;
    const float time = t / d;
    // Starts at the second point so that `std::prev` is valid even for a single point.
    const auto behind = std::find_if(timeValues.begin() + 1, timeValues.end(),
                                     [time](const EasePoint& point) { return point.X > time; });
    const EasePoint& from = *std::prev(behind);
    const EasePoint& to = behind == timeValues.end() ? from : *behind;
    // Avoids a division by zero, also behind the last point, where both ends are the same.
    if (std::abs(to.X - from.X) < kSameTime)
        return to.Y;
    // From (0, 0) to (0.5, 1), a time of 0.25 gives 0.5.
    return from.Y + (to.Y - from.Y) * (time - from.X) / (to.X - from.X);
}

void Easing::InvertCustom(std::vector<EasePoint>& easeCustom) {
    for (EasePoint& point : easeCustom)
        point = {1 - point.X, 1 - point.Y};
    // Mirroring reverses the order, but `Custom` needs rising x.
    std::sort(easeCustom.begin(), easeCustom.end(), [](const auto& a, const auto& b) { return a.X < b.X; });
}

} // namespace Brindle::Utils
