#include "framework/core/utils/NumberFormat.h"

#include "framework/core/utils/Culture.h"
#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace Brindle {
namespace {

constexpr int kSingleDigits = 7;
constexpr int kDoubleDigits = 15;
constexpr size_t kMaxDigits = 99;

/// How many digits a number gets.
struct Layout {
    size_t minWhole = 0;
    size_t minDecimals = 0;
    size_t maxDecimals = 0;
    bool hasGroups = false;
};

/// A number's decimal digits, without the zeros at both ends.
struct Digits {
    bool isNegative = false;
    std::string whole = {};
    std::string fraction = {};

    void TrimZeros() {
        whole.erase(0, whole.find_first_not_of('0'));
        fraction.erase(fraction.find_last_not_of('0') + 1);
        isNegative = isNegative && !(whole.empty() && fraction.empty());
    }

    void RoundTo(size_t decimals) {
        if (fraction.size() <= decimals)
            return;
        const bool isRoundedUp = fraction[decimals] >= '5';
        fraction.resize(decimals);
        if (isRoundedUp)
            Increment();
        TrimZeros();
    }

private:
    void Increment() {
        std::string all = "0" + whole + fraction;
        auto digit = all.rbegin();
        for (; *digit == '9'; ++digit)
            *digit = '0';
        ++*digit;
        fraction = all.substr(all.size() - fraction.size());
        whole = all.substr(0, all.size() - fraction.size());
    }
};

Digits DigitsOf(std::int64_t value) {
    Digits digits{.isNegative = value < 0, .whole = std::to_string(value)};
    if (digits.isNegative)
        digits.whole.erase(0, 1);
    digits.TrimZeros();
    return digits;
}

Digits DigitsOf(double value, int significantDigits) {
    std::array<char, 64> buffer;
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), std::abs(value),
                                   std::chars_format::scientific, significantDigits - 1)
                         .ptr;
    const std::string text(buffer.data(), end);
    const size_t mark = text.find('e');
    const int pointAt = std::stoi(text.substr(mark + 1)) + 1;
    std::string all = text.substr(0, mark);
    all.erase(1, 1);
    if (pointAt < 0)
        all.insert(0, static_cast<size_t>(-pointAt), '0');
    const auto wholeCount = static_cast<size_t>(std::max(pointAt, 0));
    all.resize(std::max(all.size(), wholeCount), '0');
    Digits digits{.isNegative = value < 0, .whole = all.substr(0, wholeCount), .fraction = all.substr(wholeCount)};
    digits.TrimZeros();
    return digits;
}

[[noreturn]] void FailOn(std::string_view format) {
    throw FormatException("Unknown number format '" + std::string(format) + "'");
}

Layout ReadStandardFormat(std::string_view format) {
    std::optional<std::int32_t> count;
    if (format.size() > 1) {
        count = ParseNumber<std::int32_t>(format.substr(1));
        if (!count || *count < 0 || *count > static_cast<int>(kMaxDigits))
            FailOn(format);
    }
    if (format[0] == 'D')
        return {.minWhole = static_cast<size_t>(count.value_or(1))};
    const auto decimals = static_cast<size_t>(count.value_or(2));
    return {.minWhole = 1, .minDecimals = decimals, .maxDecimals = decimals, .hasGroups = format[0] == 'N'};
}

Layout ReadPattern(std::string_view format) {
    if (format.find_first_not_of("0#,.") != std::string_view::npos)
        FailOn(format);
    const size_t point = std::min(format.find('.'), format.size());
    const std::string_view whole = format.substr(0, point);
    const std::string_view decimals = format.substr(std::min(point + 1, format.size()));
    const size_t firstZero = std::min(whole.find('0'), whole.size());
    return {.minWhole = whole.size() - firstZero -
                        static_cast<size_t>(
                            std::count(whole.begin() + static_cast<std::ptrdiff_t>(firstZero), whole.end(), ',')),
            .minDecimals = decimals.rfind('0') + 1,
            .maxDecimals = decimals.size(),
            .hasGroups = whole.find(',') != std::string_view::npos};
}

Layout ReadFormat(std::string_view format) {
    return std::string_view("DFN").find(format[0]) == std::string_view::npos ? ReadPattern(format)
                                                                             : ReadStandardFormat(format);
}

void InsertGroups(std::string& whole, const Culture& culture) {
    size_t group = 0;
    size_t end = whole.size();
    while (group < culture.groupSizes.size() && culture.groupSizes[group] > 0 &&
           end > static_cast<size_t>(culture.groupSizes[group])) {
        end -= static_cast<size_t>(culture.groupSizes[group]);
        whole.insert(end, culture.groupSign);
        group = std::min(group + 1, culture.groupSizes.size() - 1);
    }
}

std::string Write(Digits digits, const Layout& layout, const Culture& culture) {
    digits.RoundTo(layout.maxDecimals);
    if (digits.whole.size() < layout.minWhole)
        digits.whole.insert(0, layout.minWhole - digits.whole.size(), '0');
    if (digits.fraction.size() < layout.minDecimals)
        digits.fraction.resize(layout.minDecimals, '0');
    if (layout.hasGroups)
        InsertGroups(digits.whole, culture);
    std::string text = digits.isNegative ? "-" : "";
    text += digits.whole;
    if (!digits.fraction.empty())
        text.append(culture.decimalSign).append(digits.fraction);
    return text;
}

std::string Format(double value, std::string text, int significantDigits, std::string_view format,
                   const Culture& culture) {
    if (!std::isfinite(value))
        return text;
    if (!format.empty())
        return Write(DigitsOf(value, significantDigits), ReadFormat(format), culture);
    if (const size_t point = text.find('.'); point != std::string::npos)
        text.replace(point, 1, culture.decimalSign);
    return text;
}

} // namespace

std::string FormatNumber(std::int64_t value, std::string_view format, const Culture& culture) {
    return format.empty() ? std::to_string(value) : Write(DigitsOf(value), ReadFormat(format), culture);
}

std::string FormatNumber(float value, std::string_view format, const Culture& culture) {
    return Format(static_cast<double>(value), NumberText(value), kSingleDigits, format, culture);
}

std::string FormatNumber(double value, std::string_view format, const Culture& culture) {
    return Format(value, NumberText(value), kDoubleDigits, format, culture);
}

} // namespace Brindle
