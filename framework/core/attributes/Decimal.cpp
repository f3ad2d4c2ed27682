/*
 * Holds a number as a 96-bit magnitude, a scale and a sign, and calculates in 128 bits. Text goes
 * through TryParse, which takes sign, digits and exponent apart, and then Make, which rounds to
 * what fits. Reals take the same way after being written as text, and are made again by parsing
 * the result of ToString.
 */
#include "framework/core/attributes/Decimal.h"

#include "framework/Forward.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace Brindle::Attributes {
namespace {

constexpr int kMaxScale = 28;
// 2^96 - 1 has 29 digits, so a number of 29 may fit or not; kMax decides.
constexpr int kMaxDigits = 29;
constexpr unsigned __int128 kMax = (static_cast<unsigned __int128>(1) << 96) - 1;

template <class T>
Decimal FromReal(T value) {
    if (const auto decimal = Decimal::TryParse(NumberText(value)))
        return *decimal;
    throw OverflowException("Value was either too large or too small for a Decimal.");
}

std::string_view TakeDigits(std::string_view& text) {
    const size_t count = std::min(text.find_first_not_of("0123456789"), text.size());
    const auto digits = text.substr(0, count);
    text.remove_prefix(count);
    return digits;
}

/// The number after "e"; none when there is something else.
std::optional<int> ReadExponent(std::string_view text) {
    if (text.empty())
        return 0;
    // A space behind the "e" is refused here: "1e 5" is no number.
    if ((text[0] != 'e' && text[0] != 'E') || text.size() == 1 || StringUtils::Trim(text.substr(1)) != text.substr(1))
        return std::nullopt;
    return ParseNumber<std::int32_t>(text.substr(1));
}

} // namespace

// Negates after the cast to the unsigned type, as the smallest int64_t has no positive counterpart
// in its own type.
Decimal::Decimal(std::int64_t digits, int scale)
    : Decimal(digits < 0 ? -static_cast<Digits>(digits) : static_cast<Digits>(digits), scale, digits < 0) {}

// Expects digits of at most 96 bits, as higher ones would be lost. Zero never gets a sign, so
// operator== can compare the members.
Decimal::Decimal(Digits digits, int scale, bool isNegative)
    : _low(static_cast<std::uint64_t>(digits)), _high(static_cast<std::uint32_t>(digits >> 64)),
      _scale(static_cast<std::uint8_t>(scale)), _isNegative(isNegative && digits != 0) {}

Decimal Decimal::From(float value) { return FromReal(value); }
Decimal Decimal::From(double value) { return FromReal(value); }

std::optional<Decimal> Decimal::TryParse(std::string_view text) {
    text = StringUtils::Trim(text);
    const bool isNegative = text.starts_with('-');
    if (isNegative || text.starts_with('+'))
        text.remove_prefix(1);

    std::string digits(TakeDigits(text));
    std::string_view fraction;
    if (text.starts_with('.')) {
        text.remove_prefix(1);
        fraction = TakeDigits(text);
        digits += fraction;
    }
    const auto exponent = ReadExponent(text);
    if (digits.empty() || !exponent)
        return std::nullopt;
    // Zeros in front would count towards the 29 digits. "0.001" leaves "1" with a scale of 3.
    digits.erase(0, digits.find_first_not_of('0'));

    constexpr int kFar = 100'000;
    // The clamp keeps the subtraction within int for an exponent such as -2147483648. "1.5e3" gets
    // the scale 1 - 3 = -2, so "15" is padded to "1500" below.
    const int scale = static_cast<int>(fraction.size()) - std::clamp(*exponent, -kFar, kFar);
    if (digits.empty())
        return Decimal(0, std::clamp(scale, 0, kMaxScale));
    // Checked before the padding, so that a huge exponent doesn't build a huge string.
    if (scale < 0 && digits.size() + static_cast<size_t>(-scale) > kMaxDigits)
        return std::nullopt;
    if (scale < 0)
        digits.append(static_cast<size_t>(-scale), '0');
    return Make(digits, std::max(scale, 0), isNegative);
}

/// Rounds off digits behind the point until the rest fits.
std::optional<Decimal> Decimal::Make(std::string_view digits, int scale, bool isNegative) {
    const int count = static_cast<int>(digits.size());
    // Only digits behind the point may go, so a whole part that is too large ends in none. Each
    // pass starts from the full digits, so nothing is rounded twice.
    for (int dropped = std::max({0, count - kMaxDigits, scale - kMaxScale}); dropped <= scale; ++dropped) {
        const auto kept = static_cast<size_t>(std::max(count - dropped, 0));
        Digits number = 0;
        for (const char digit : digits.substr(0, kept))
            number = number * 10 + static_cast<Digits>(digit - '0');
        // Halves go away from zero. For "5e-29" the only digit is dropped and rounds up to 1 at
        // scale 28; for "5e-30" `dropped` exceeds `count`, and the result is 0.
        if (dropped > 0 && dropped <= count && digits[kept] >= '5')
            ++number;
        if (number <= kMax)
            return Decimal(number, scale - dropped, isNegative);
    }
    return std::nullopt;
}

template <>
float Decimal::To() const {
    return ParseNumber<float>(ToString()).value_or(0);
}

template <>
double Decimal::To() const {
    return ParseNumber<double>(ToString()).value_or(0);
}

template <>
std::int64_t Decimal::To() const {
    Digits whole = AllDigits();
    for (int i = 0; i < _scale; ++i)
        whole /= 10;
    // The negative side reaches one further, to 2^63. Dividing the magnitude has cut towards zero:
    // -2.9 gives -2.
    const Digits limit = static_cast<Digits>(std::numeric_limits<std::int64_t>::max()) + (_isNegative ? 1 : 0);
    if (whole > limit)
        throw OverflowException("Value was either too large or too small for an Int64.");
    return static_cast<std::int64_t>(_isNegative ? -whole : whole);
}

template <>
std::int32_t Decimal::To() const {
    const auto value = To<std::int64_t>();
    if (!std::in_range<std::int32_t>(value))
        throw OverflowException("Value was either too large or too small for an Int32.");
    return static_cast<std::int32_t>(value);
}

std::string Decimal::ToString() const {
    std::string text;
    for (Digits rest = AllDigits(); rest != 0; rest /= 10)
        text += static_cast<char>('0' + static_cast<int>(rest % 10));
    // The text is built backwards and needs a digit before the point: 5 with scale 2 is padded to
    // "500", becomes "50.0" and is turned round to "0.05".
    while (text.size() <= _scale)
        text += '0';
    if (_scale > 0)
        text.insert(_scale, 1, '.');
    if (_isNegative)
        text += '-';
    std::ranges::reverse(text);
    return text;
}

bool Decimal::operator==(const Decimal& other) const {
    const Decimal a = WithoutTrailingZeros(), b = other.WithoutTrailingZeros();
    return a._low == b._low && a._high == b._high && a._scale == b._scale && a._isNegative == b._isNegative;
}

// Brings equal numbers to one form: 1.50 becomes 1.5, and 0.00 becomes 0.
Decimal Decimal::WithoutTrailingZeros() const {
    Digits digits = AllDigits();
    int scale = _scale;
    for (; scale > 0 && digits % 10 == 0; --scale)
        digits /= 10;
    return Decimal(digits, scale, _isNegative);
}

} // namespace Brindle::Attributes
