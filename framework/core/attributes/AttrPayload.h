#pragma once

// The content of a value and how each kind reads as every other.

#include "framework/Forward.h"
#include "framework/core/attributes/Decimal.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

namespace Brindle::Json {
class JsonWriter;
}

namespace Brindle::Attributes {

enum class AttrValueType : std::int32_t {
    EMPTY = 0,
    STRING = 1,
    BOOL = 2,
    INT = 3,
    LONG = 4,
    FLOAT = 5,
    DECIMAL = 6,
    DOUBLE = 7,
};

/// A value's content, in the order of `AttrValueType`. Texts are only looked at: they belong to the value or the
/// caller.
using AttrPayload =
    std::variant<std::monostate, std::string_view, bool, std::int32_t, std::int64_t, float, Decimal, double>;

/// What a value can be made from. There is no kind for unsigned 64-bit numbers: convert them as the case needs.
template <class T>
concept AttrScalar = std::same_as<T, float> || std::same_as<T, double> || std::same_as<T, Decimal> ||
                     (std::integral<T> && !std::same_as<T, char> && (sizeof(T) < 8 || std::signed_integral<T>)) ||
                     std::convertible_to<const T&, std::string_view>;

/// Integers become `INT` when every number of their type fits, else `LONG`.
template <AttrScalar T>
AttrPayload ToPayload(const T& value) {
    if constexpr (std::convertible_to<const T&, std::string_view>)
        return std::string_view(value);
    else if constexpr (!std::integral<T> || std::same_as<T, bool>)
        return value;
    else if constexpr (sizeof(T) < 4 || std::same_as<T, std::int32_t>)
        return static_cast<std::int32_t>(value);
    else
        return static_cast<std::int64_t>(value);
}

bool ToBool(const AttrPayload& payload);
std::int32_t ToInt(const AttrPayload& payload);
std::int64_t ToLong(const AttrPayload& payload);
float ToFloat(const AttrPayload& payload);
Decimal ToDecimal(const AttrPayload& payload);
double ToDouble(const AttrPayload& payload);
void AppendTo(std::string& text, const AttrPayload& payload);
void WriteTo(Json::JsonWriter& writer, const AttrPayload& payload);

/// The number in the range of a smaller or unsigned type; out of range, no number and no value are errors.
std::int64_t ToIntegerWithin(const AttrPayload& payload, std::int64_t min, std::int64_t max);

/// Infinities and NaN equal nothing, not even themselves.
bool AreEqual(const AttrPayload& a, const AttrPayload& b);
size_t Hash(const AttrPayload& payload);

/// Stores `value` in the kind that `own` has.
void Store(std::string& own, const AttrPayload& value);
void Store(bool& own, const AttrPayload& value);
void Store(std::int32_t& own, const AttrPayload& value);
void Store(std::int64_t& own, const AttrPayload& value);
void Store(float& own, const AttrPayload& value);
void Store(Decimal& own, const AttrPayload& value);
void Store(double& own, const AttrPayload& value);

} // namespace Brindle::Attributes
