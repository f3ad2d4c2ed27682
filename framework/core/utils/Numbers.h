#pragma once

// Numbers as text that reads the same on every device: digits 0-9, "." as the decimal sign, no grouping.

#include "framework/Forward.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Brindle {

// Significant digits that survive being written and read.
inline constexpr int kSingleDigits = 7;
inline constexpr int kDoubleDigits = 15;

/// The general form: "0.1", "1E-05", "1.234568E+07", "NaN", "Infinity".
std::string NumberText(double value, int significantDigits = kDoubleDigits);
std::string NumberText(float value);

/// Reads a number of 32 or 64 bits; blanks around it and a leading "+" are fine. None when it is no number or too big.
template <class T>
std::optional<T> ParseNumber(std::string_view text);

template <>
std::optional<std::int32_t> ParseNumber(std::string_view text);
template <>
std::optional<std::int64_t> ParseNumber(std::string_view text);
template <>
std::optional<std::uint64_t> ParseNumber(std::string_view text);
template <>
std::optional<float> ParseNumber(std::string_view text);
template <>
std::optional<double> ParseNumber(std::string_view text);

} // namespace Brindle
