/*
 * Turns text or single numbers into a version. Both constructors set the numbers and the text
 * together or leave both at their defaults, so bad input gives a whole zero version and never half
 * of one.
 */
#include "framework/core/utils/AppVersion.h"

#include "framework/core/utils/Numbers.h"

#include <algorithm>

namespace Brindle {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

/// Of two to four numbers; an empty one is zero.
std::optional<std::array<int, 4>> ParseNumbers(std::string_view text) {
    const auto dots = std::count(text.begin(), text.end(), '.');
    if (dots < 1 || dots > 3)
        return std::nullopt;
    std::array<int, 4> numbers{};
    for (int& number : numbers) {
        const std::string_view digits = text.substr(0, text.find('.'));
        const auto value = digits.empty() ? 0 : ParseNumber<std::int32_t>(digits);
        // Digits only, whatever else ParseNumber may accept; a number too big for it also makes
        // the text no version.
        if (!value || !std::all_of(digits.begin(), digits.end(), IsDigit))
            return std::nullopt;
        number = *value;
        // Drops the number and its dot; the last number has no dot, hence the minimum. For "1.2"
        // the third and fourth rounds find empty text and store 0.
        text.remove_prefix(std::min(digits.size() + 1, text.size()));
    }
    return numbers;
}

} // namespace

AppVersion::AppVersion(std::string_view versionStr) {
    if (const auto numbers = ParseNumbers(versionStr)) {
        _numbers = *numbers;
        _versionStr = versionStr;
    }
}

AppVersion::AppVersion(int major, int minor, int revision, int build) {
    if (std::min({major, minor, revision, build}) < 0)
        return;
    _numbers = {major, minor, revision, build};
    _versionStr = std::to_string(major) + "." + std::to_string(minor);
    if (revision > 0 || build > 0)
        _versionStr += "." + std::to_string(revision);
    if (build > 0)
        _versionStr += "." + std::to_string(build);
}

AppVersion& AppVersion::Parse(std::string_view versionStr) {
    if (*this != AppVersion())
        *this = AppVersion(versionStr);
    return *this;
}

} // namespace Brindle
