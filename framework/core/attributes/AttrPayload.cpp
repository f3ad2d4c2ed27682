/*
 * Reads, writes, compares and hashes a payload whichever kind it holds, mostly by one std::visit
 * with a case for each group of kinds. The To functions read it as a wanted type and share
 * ToNumber for integers and reals. The Store overloads write into a variable of fixed type and
 * fall back on the To functions where the source needs no special case. Store has rules of its own
 * for text: it takes out group commas for reals and decimals and tests differently for false.
 */
#include "framework/core/attributes/AttrPayload.h"

#include "framework/core/json/JsonWriter.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

namespace Brindle::Attributes {
namespace {

// Joins lambdas into one visitor by inheriting the call operator of each. Where a plain case and a
// generic one fit equally well, the plain one wins: a bool goes to the bool case in AppendTo,
// though the integral case would take it, too.
template <class... Cases>
struct Match : Cases... {
    using Cases::operator()...;
};

// NaN fails the comparison and the smallest subnormal isn't above the limit, so both count as zero
// and read as false in ToBool.
template <class T>
bool IsOtherThanZero(T number) {
    if constexpr (std::floating_point<T>)
        return std::abs(number) > std::numeric_limits<T>::denorm_min();
    else
        return number != 0;
}

/// "true" in any letter case.
bool IsTrueText(std::string_view text) {
    // The length is given because the text starts with a null character, at which a plain literal
    // would end.
    constexpr std::string_view kIgnored("\0 \t\n\v\f\r", 7);
    const size_t begin = text.find_first_not_of(kIgnored);
    if (begin == std::string_view::npos)
        return false;
    text = text.substr(begin, text.find_last_not_of(kIgnored) - begin + 1);
    const auto is = [text](std::string_view word) {
        return std::ranges::equal(text, word, {}, [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    };
    if (!is("true") && !is("false"))
        NoteMisread(text, "truth value");
    return is("true");
}

/// Cuts the fraction. Beyond the range it gives the nearest bound, no number gives 0, both infinities the minimum.
template <class To, class From>
To Truncate(From number) {
    constexpr auto kLimits = std::numeric_limits<To>();
    if (std::isnan(number))
        return 0;
    // The limit for int32_t is 2147483648, which a float holds exactly, unlike the maximum
    // 2147483647. Casting a number outside the range would be undefined behaviour, so both ends
    // are caught before the cast.
    const From limit = std::ldexp(From{1}, kLimits.digits);
    if (std::isinf(number) || number < -limit)
        return kLimits.min();
    return number >= limit ? kLimits.max() : static_cast<To>(number);
}

template <class To>
To ReadNumber(std::string_view text) {
    const auto number = ParseNumber<To>(text);
    if (!number)
        NoteMisread(text, std::integral<To> ? "whole number" : "number");
    return number.value_or(0);
}

template <class To>
To ToNumber(const AttrPayload& payload) {
    return std::visit(Match{[](std::monostate) { return To{0}; },
                            [](std::string_view text) { return ReadNumber<To>(text); },
                            [](const Decimal& number) { return number.To<To>(); },
                            [](auto number) {
                                // Only reals going to an integer are clamped. Between integers the
                                // cast wraps: the LONG 4294967297 becomes the int32_t 1. Decimals
                                // that don't fit throw in the case above.
                                if constexpr (std::integral<To> && std::floating_point<decltype(number)>)
                                    return Truncate<To>(number);
                                else
                                    return static_cast<To>(number);
                            }},
                      payload);
}

/// "1,234.5" as "1234.5".
std::string WithoutGroups(std::string_view text) {
    std::string plain(text);
    const auto wholeEnd =
        std::find_if(plain.begin(), plain.end(), [](char c) { return c == '.' || c == 'e' || c == 'E'; });
    // Commas go only between the first digit and the point or exponent. Those elsewhere stay, so
    // "1.2,5" keeps its comma and ParseWrittenDecimal fails on it.
    const auto digits = std::find_if(plain.begin(), wholeEnd, [](char c) { return c >= '0' && c <= '9'; });
    plain.erase(std::remove(digits, wholeEnd, ','), wholeEnd);
    return plain;
}

/// Decimals that are set as text have no exponent, and their sign may stand behind them.
std::optional<Decimal> ParseWrittenDecimal(std::string_view written) {
    std::string text(StringUtils::Trim(WithoutGroups(written)));
    if (text.find_first_of("eE") != std::string::npos)
        return std::nullopt;
    // "12.5-" becomes "-12.5". With signs at both ends, "-5-" becomes "--5", which TryParse
    // refuses.
    if (text.size() > 1 && (text.back() == '-' || text.back() == '+')) {
        text.insert(0, 1, text.back());
        text.pop_back();
    }
    return Decimal::TryParse(text);
}

template <class T>
void StoreReal(T& own, const AttrPayload& value) {
    const auto* text = std::get_if<std::string_view>(&value);
    own = text ? ParseNumber<T>(WithoutGroups(*text)).value_or(0) : ToNumber<T>(value);
}

} // namespace

bool ToBool(const AttrPayload& payload) {
    return std::visit(Match{[](std::monostate) { return false; },
                            [](std::string_view text) { return IsTrueText(text); },
                            [](const Decimal& number) { return !number.IsZero(); },
                            [](auto number) { return IsOtherThanZero(number); }},
                      payload);
}

std::int32_t ToInt(const AttrPayload& payload) { return ToNumber<std::int32_t>(payload); }
std::int64_t ToLong(const AttrPayload& payload) { return ToNumber<std::int64_t>(payload); }
float ToFloat(const AttrPayload& payload) { return ToNumber<float>(payload); }
double ToDouble(const AttrPayload& payload) { return ToNumber<double>(payload); }

// Text that can't be parsed gives 0.0 with one place, an empty value plain 0. A bool comes in as
// the integer 1 or 0, and a real that is too large throws from Decimal::From.
Decimal ToDecimal(const AttrPayload& payload) {
    return std::visit(Match{[](std::monostate) { return Decimal(); },
                            [](std::string_view text) { return Decimal::TryParse(text).value_or(Decimal(0, 1)); },
                            [](const Decimal& number) { return number; },
                            [](std::floating_point auto number) { return Decimal::From(number); },
                            [](std::integral auto number) { return Decimal(number); }},
                      payload);
}

void AppendTo(std::string& text, const AttrPayload& payload) {
    std::visit(Match{[](std::monostate) {}, [&](std::string_view own) { text += own; },
                     [&](bool truth) { text += truth ? "true" : "false"; },
                     [&](const Decimal& number) { text += number.ToString(); },
                     [&](std::floating_point auto number) { text += NumberText(number); },
                     [&](std::integral auto number) { text += std::to_string(number); }},
               payload);
}

void WriteTo(Json::JsonWriter& writer, const AttrPayload& payload) {
    std::visit(Match{[&](std::monostate) { writer.Null(); }, [&](std::string_view text) { writer.Text(text); },
                     [&](bool truth) { writer.Boolean(truth); },
                     [&](std::integral auto number) { writer.Integer(number); },
                     [&](float number) { writer.Float(number); }, [&](double number) { writer.Double(number); },
                     [&](const Decimal& number) { writer.Decimal(number.ToString()); }},
               payload);
}

// First refuses what ToLong would turn into 0, an empty value and unreadable text, then converts
// and checks the bounds. The test for real kinds relies on FLOAT, DECIMAL and DOUBLE being the
// last in AttrValueType.
std::int64_t ToIntegerWithin(const AttrPayload& payload, std::int64_t min, std::int64_t max) {
    if (std::holds_alternative<std::monostate>(payload))
        throw InvalidCastException("An empty value is no number.");
    const auto* text = std::get_if<std::string_view>(&payload);
    if (text && !ParseNumber<std::int64_t>(*text))
        throw FormatException("'" + std::string(*text) + "' is no whole number.");
    // Real numbers are rounded, halves to the even neighbour.
    const bool isReal = payload.index() >= static_cast<size_t>(AttrValueType::FLOAT);
    // Truncate would make NaN a 0, which could pass as in range.
    if (isReal && std::isnan(ToDouble(payload)))
        throw OverflowException("NaN is out of range.");
    // With bounds of 0 and 255, 254.5 rounds to 254 and passes, while 255.5 rounds to 256 and
    // throws.
    const auto number = isReal ? Truncate<std::int64_t>(std::nearbyint(ToDouble(payload))) : ToLong(payload);
    if (number < min || number > max)
        throw OverflowException("The number " + std::to_string(number) + " is out of range.");
    return number;
}

bool AreEqual(const AttrPayload& a, const AttrPayload& b) {
    if (a.index() != b.index())
        return false;
    // By the difference: an infinity has none to itself.
    if (const float* number = std::get_if<float>(&a))
        return *number - std::get<float>(b) == 0;
    if (const double* number = std::get_if<double>(&a))
        return *number - std::get<double>(b) == 0;
    return a == b;
}

// Must agree with AreEqual. The decimals 1.0 and 1 are equal, so decimals are hashed as a double,
// which drops the scale; the index is mixed in because payloads of different kinds are never
// equal.
size_t Hash(const AttrPayload& payload) {
    const size_t hash = std::visit(Match{[](std::monostate) { return size_t{0}; },
                                         [](const Decimal& number) { return std::hash<double>()(number.To<double>()); },
                                         []<class T>(const T& value) { return std::hash<T>()(value); }},
                                   payload);
    return hash * 31 + payload.index();
}

// Builds the text apart and moves it in last, since `value` may look into `own` itself. Truth
// values become "True" and "False" here, unlike in AppendTo.
void Store(std::string& own, const AttrPayload& value) {
    std::string text;
    if (const bool* truth = std::get_if<bool>(&value))
        text = *truth ? "True" : "False";
    else
        AppendTo(text, value);
    own = std::move(text);
}

// Text is true unless it is empty, "false" or "0" once trimmed, so "yes" stores true although
// ToBool reads it as false.
void Store(bool& own, const AttrPayload& value) {
    if (const auto* text = std::get_if<std::string_view>(&value)) {
        const auto trimmed = StringUtils::Trim(*text);
        own = !trimmed.empty() && trimmed != "false" && trimmed != "0";
    } else {
        own = ToBool(value);
    }
}

void Store(std::int32_t& own, const AttrPayload& value) { own = ToInt(value); }
void Store(std::int64_t& own, const AttrPayload& value) { own = ToLong(value); }
void Store(float& own, const AttrPayload& value) { StoreReal(own, value); }
void Store(double& own, const AttrPayload& value) { StoreReal(own, value); }

// Truth values get one place, 1.0 or 0.0. Text that can't be parsed becomes 0, not the 0.0 that
// ToDecimal gives.
void Store(Decimal& own, const AttrPayload& value) {
    if (const auto* text = std::get_if<std::string_view>(&value))
        own = ParseWrittenDecimal(*text).value_or(Decimal());
    else if (const bool* truth = std::get_if<bool>(&value))
        own = Decimal(*truth ? 10 : 0, 1);
    else
        own = ToDecimal(value);
}

} // namespace Brindle::Attributes
