/*
 * Finds easing functions by their type in a table built at compile time, and evaluates custom
 * curves given as points.
 */
#include "framework/core/scene/Easing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace Brindle::Utils {
namespace {

template <size_t... Eases>
constexpr auto FunctionsOf(std::index_sequence<Eases...>) {
    // The position in the table is the enum value, so OutVarenBounce must directly follow the
    // plain eases.
    return std::array{Easing::At<static_cast<Ease>(Eases)>..., Easing::OutVarenBounce};
}

} // namespace

Easing::Function Easing::ToFunction(EaseType type) {
    constexpr auto kFunctions = FunctionsOf(std::make_index_sequence<static_cast<size_t>(EaseType::OutVarenBounce)>());
    const auto index = static_cast<size_t>(type);
    return index < kFunctions.size() ? kFunctions[index] : nullptr;
}

float Easing::Custom(float t, float d, const std::vector<EasePoint>& timeValues) {
    constexpr float kSameTime = 0.00001f;
    if (timeValues.empty())
        return 0;
    const float time = t / d;
    // Needs points sorted by x. For (0,0), (0.5,1), (1,0) with t = 3 and d = 4, time is 0.75,
    // between the last two points, and the result 0.5.
    const auto behind = std::find_if(timeValues.begin() + 1, timeValues.end(),
                                     [time](const EasePoint& point) { return point.x > time; });
    const EasePoint& from = *std::prev(behind);
    const EasePoint& to = behind == timeValues.end() ? from : *behind;
    // Avoids dividing by nearly zero, and gives the last y once time is past the end.
    if (std::abs(to.x - from.x) < kSameTime)
        return to.y;
    return from.y + (to.y - from.y) * (time - from.x) / (to.x - from.x);
}

void Easing::InvertCustom(std::vector<EasePoint>& easeCustom) {
    for (EasePoint& point : easeCustom)
        point = {1 - point.x, 1 - point.y};
    // Mirroring turns the order round, and Custom needs ascending x.
    std::sort(easeCustom.begin(), easeCustom.end(), [](const auto& a, const auto& b) { return a.x < b.x; });
}

} // namespace Brindle::Utils
