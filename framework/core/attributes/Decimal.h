#pragma once

// Exact decimal numbers of up to 28 digits. They keep their trailing zeros: 1.50 is written as it was read.

#include "framework/Forward.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Brindle::Attributes {

class Decimal {
public:
    Decimal() = default;
    /// `digits` with the last `scale` (0 to 28) of them behind the point: (150, 2) is 1.50.
    explicit Decimal(std::int64_t digits, int scale = 0);

    /// Rounded to 7 or 15 significant digits. An `OverflowException` when it isn't finite or too large.
    static Decimal From(float value);
    static Decimal From(double value);

    /// Sign, digits, point and exponent; white space around them is ignored. None for anything else.
    static std::optional<Decimal> TryParse(std::string_view text);

    bool IsZero() const { return _low == 0 && _high == 0; }
    /// As an `int32_t`, `int64_t`, `float` or `double`. Integers lose the fraction; an `OverflowException` when it
    /// doesn't fit.
    template <class T>
    T To() const;
    std::string ToString() const;

    /// Compares the numbers: 1.0 equals 1.
    bool operator==(const Decimal& other) const;

private:
    using Digits = unsigned __int128;

    Decimal(Digits digits, int scale, bool isNegative);
    static std::optional<Decimal> Make(std::string_view digits, int scale, bool isNegative);
    Digits AllDigits() const { return static_cast<Digits>(_high) << 64 | _low; }
    Decimal WithoutTrailingZeros() const;

    std::uint64_t _low = 0;
    std::uint32_t _high = 0;
    std::uint8_t _scale = 0;
    bool _isNegative = false;
};

template <>
float Decimal::To() const;
template <>
double Decimal::To() const;
template <>
std::int64_t Decimal::To() const;
template <>
std::int32_t Decimal::To() const;

} // namespace Brindle::Attributes
