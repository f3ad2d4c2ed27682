#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Brindle {

struct Culture;

/// Writes a number by a pattern ("#,##0.00") or a standard format ("D4", "F2", "N2"); without a format in full.
/// Rounds half away from zero, as one would on paper. Raises a `FormatException` for an unknown format.
std::string FormatNumber(std::int64_t value, std::string_view format, const Culture& culture);
std::string FormatNumber(float value, std::string_view format, const Culture& culture);
std::string FormatNumber(double value, std::string_view format, const Culture& culture);

} // namespace Brindle
