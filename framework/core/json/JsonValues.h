#pragma once

// Single values from JSON that others wrote in their own way.

#include "framework/core/json/JsonToken.h"

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <cstdint>
#include <optional>
#include <span>

namespace Brindle::Json {

/// Numbers and truth values from any plain value: 2.5 is the integer 2, true is 1, "12" is 12, null is 0. A text that
/// says no such value is a `FormatException`, a number out of range an `OverflowException`.
std::int64_t ReadInteger(const JsonToken& token);
std::uint64_t ReadUnsigned(const JsonToken& token);
double ReadNumber(const JsonToken& token);
bool ReadBool(const JsonToken& token);

/// The number of the member that is named, in any letter case, or numbered.
std::optional<std::int64_t> FindEnum(const JsonToken& token, std::span<const EnumEntry<std::int64_t>> members);
/// The same; for an unknown member the number of `fallback`, without that the lowest.
std::int64_t ReadEnum(const JsonToken& token, std::span<const EnumEntry<std::int64_t>> members,
                      std::string_view fallback);

/// {"r": 255, "g": 128, "b": 0, "a": 255}; members that are missing, and null, leave what `color` holds.
void ReadColor(const JsonToken& token, Color& color);
JsonToken WriteColor(const Color& color);

} // namespace Brindle::Json
