/*
 * Splits a number into decimal digits, reads the format into a layout of digit counts, and joins
 * the two in `Write` with the culture's signs. Rounding is done on the digits as text, so binary
 * fractions don't disturb it. Without a format neither step runs: integers are written as they
 * are, and floating-point texts only have their point replaced.
 */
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

constexpr size_t kMaxDigits = 99;

/// How many digits a number gets.
struct Layout {
    // With 0 a value below one gets no digit before the decimal sign: "#.0" writes 0.5 as ".5".
    size_t MinWhole = 0;
    size_t MinDecimals = 0;
    size_t MaxDecimals = 0;
    bool HasGroups = false;
};

/// A number's decimal digits, without the zeros at both ends.
struct Digits {
    bool IsNegative = false;
    std::string Whole = {};
    std::string Fraction = {};

    // Zero ends up with both parts empty, and it loses its sign here, so no "-0" is written.
    void TrimZeros() {
        Whole.erase(0, Whole.find_first_not_of('0'));
        Fraction.erase(Fraction.find_last_not_of('0') + 1);
        IsNegative = IsNegative && !(Whole.empty() && Fraction.empty());
    }

    // Only the first dropped digit decides, and the sign is kept apart, so halves move away from
    // zero: 2.675 with two decimals gives 2.68, -2.675 gives -2.68. Trimming again drops the sign
    // of a value such as -0.001 that has become zero.
    void RoundTo(size_t decimals) {
        if (Fraction.size() <= decimals)
            return;
        const bool isRoundedUp = Fraction[decimals] >= '5';
        Fraction.resize(decimals);
        if (isRoundedUp)
            Increment();
        TrimZeros();
    }

private:
    // The "0" in front takes the last carry, so the loop always meets a digit other than 9. For
    // 9.99 "0999" becomes "1000", which splits into "10" and "00".
    void Increment() {
        std::string all = "0" + Whole + Fraction;
        auto digit = all.rbegin();
        for (; *digit == '9'; ++digit)
            *digit = '0';
        ++*digit;
        Fraction = all.substr(all.size() - Fraction.size());
        Whole = all.substr(0, all.size() - Fraction.size());
    }
};

Digits DigitsOf(std::int64_t value) {
    Digits digits{.IsNegative = value < 0, .Whole = std::to_string(value)};
    // The sign is cut from the text instead of negating the value, as the smallest 64-bit integer
    // has no positive counterpart.
    if (digits.IsNegative)
        digits.Whole.erase(0, 1);
    digits.TrimZeros();
    return digits;
}

// Takes the digits from the scientific form and moves the point by the exponent: 1234.5 is
// "1.2345...e+03", so four digits are whole; 0.05 has `pointAt` -1 and gets one zero in front of
// its fraction. The value must be finite, otherwise there is no "e" to find.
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
    // Large numbers have more whole places than significant digits; zeros fill the rest.
    all.resize(std::max(all.size(), wholeCount), '0');
    Digits digits{.IsNegative = value < 0, .Whole = all.substr(0, wholeCount), .Fraction = all.substr(wholeCount)};
    digits.TrimZeros();
    return digits;
}

[[noreturn]] void FailOn(std::string_view format) {
    throw FormatException("Unknown number format '" + std::string(format) + "'");
}

// "D" alone means one digit, "F" and "N" alone mean two decimals. "D" allows no decimals, so a
// fraction is rounded away.
Layout ReadStandardFormat(std::string_view format) {
    std::optional<std::int32_t> count;
    if (format.size() > 1) {
        count = ParseNumber<std::int32_t>(format.substr(1));
        if (!count || *count < 0 || *count > static_cast<int>(kMaxDigits))
            FailOn(format);
    }
    if (format[0] == 'D')
        return {.MinWhole = static_cast<size_t>(count.value_or(1))};
    const auto decimals = static_cast<size_t>(count.value_or(2));
    return {.MinWhole = 1, .MinDecimals = decimals, .MaxDecimals = decimals, .HasGroups = format[0] == 'N'};
}

// Each place from the first "0" to the point is a digit that must appear, less the commas between:
// "0,000" asks for four, "#,##0" for one. Decimals are required up to the last "0" and allowed up
// to the end, so "0.0##" means one to three.
Layout ReadPattern(std::string_view format) {
    if (format.find_first_not_of("0#,.") != std::string_view::npos)
        FailOn(format);
    const size_t point = std::min(format.find('.'), format.size());
    const std::string_view whole = format.substr(0, point);
    // Without a point `point` is the length already, and one more would make `substr` throw.
    const std::string_view decimals = format.substr(std::min(point + 1, format.size()));
    const size_t firstZero = std::min(whole.find('0'), whole.size());
    return {.MinWhole = whole.size() - firstZero -
                        static_cast<size_t>(
                            std::count(whole.begin() + static_cast<std::ptrdiff_t>(firstZero), whole.end(), ',')),
            .MinDecimals = decimals.rfind('0') + 1,
            .MaxDecimals = decimals.size(),
            .HasGroups = whole.find(',') != std::string_view::npos};
}

// Looks at the first character, so the callers deal with an empty format themselves.
Layout ReadFormat(std::string_view format) {
    return std::string_view("DFN").find(format[0]) == std::string_view::npos ? ReadPattern(format)
                                                                             : ReadStandardFormat(format);
}

// Works from the right, and the last group size repeats: sizes 3 and 2 turn "1234567" into
// "12,34,567". A size of 0 ends the grouping. The strict comparison keeps a sign from landing in
// front of the first digit.
void InsertGroups(std::string& whole, const Culture& culture) {
    size_t group = 0;
    size_t end = whole.size();
    while (group < culture.GroupSizes.size() && culture.GroupSizes[group] > 0 &&
           end > static_cast<size_t>(culture.GroupSizes[group])) {
        end -= static_cast<size_t>(culture.GroupSizes[group]);
        whole.insert(end, culture.GroupSign);
        group = std::min(group + 1, culture.GroupSizes.size() - 1);
    }
}

// Rounding comes first, as a carry can add a whole digit (9.995 to "10.00") or clear the sign.
// Groups come after the padding, so that filled-in zeros are grouped as well.
std::string Write(Digits digits, const Layout& layout, const Culture& culture) {
    digits.RoundTo(layout.MaxDecimals);
    if (digits.Whole.size() < layout.MinWhole)
        digits.Whole.insert(0, layout.MinWhole - digits.Whole.size(), '0');
    if (digits.Fraction.size() < layout.MinDecimals)
        digits.Fraction.resize(layout.MinDecimals, '0');
    if (layout.HasGroups)
        InsertGroups(digits.Whole, culture);
    std::string text = digits.IsNegative ? "-" : "";
    text += digits.Whole;
    // "0.##" writes 3 as "3", without a dangling decimal sign.
    if (!digits.Fraction.empty())
        text.append(culture.DecimalSign).append(digits.Fraction);
    return text;
}

std::string Format(double value, std::string text, int significantDigits, std::string_view format,
                   const Culture& culture) {
    // "NaN" and the infinities have no digits to lay out, so they ignore the format, even an
    // unknown one.
    if (!std::isfinite(value))
        return text;
    if (!format.empty())
        return Write(DigitsOf(value, significantDigits), ReadFormat(format), culture);
    if (const size_t point = text.find('.'); point != std::string::npos)
        text.replace(point, 1, culture.DecimalSign);
    return text;
}

} // namespace

std::string FormatNumber(std::int64_t value, std::string_view format, const Culture& culture) {
    return format.empty() ? std::to_string(value) : Write(DigitsOf(value), ReadFormat(format), culture);
}

// Seven digits hide what widening to double brings to light: 0.1f stays 0.1 instead of
// 0.100000001490116.
std::string FormatNumber(float value, std::string_view format, const Culture& culture) {
    return Format(static_cast<double>(value), NumberText(value), kSingleDigits, format, culture);
}

std::string FormatNumber(double value, std::string_view format, const Culture& culture) {
    return Format(value, NumberText(value), kDoubleDigits, format, culture);
}

} // namespace Brindle
