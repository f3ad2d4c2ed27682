/*
 * Compares JSON by meaning instead of by type, tests it for emptiness, and finds members in a
 * token stream. DeepEquivalent walks containers and leaves plain values to Equivalent; both treat
 * a null pointer like a JSON null. The stream search moves the reader forward and can't go back.
 */
#include "framework/core/json/JsonExtensions.h"

#include "framework/core/json/StreamReaderExtensions.h"
#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace Brindle::Json {
namespace {

bool IsMissingOrNull(const JsonToken* token) { return !token || token->is_null(); }

/// Halves go to the even neighbour.
std::int64_t Round(const JsonToken& number) {
    return number.is_number_float() ? std::llrint(number.get<double>()) : number.get<std::int64_t>();
}

// Both sides are narrowed to float first, so doubles that differ beyond float precision still
// match. The tolerance is far smaller than the gap between neighbouring floats.
bool AreCloseFloats(const JsonToken& a, const JsonToken& b) {
    const auto x = a.get<float>(), y = b.get<float>();
    return static_cast<double>(std::abs(x - y)) <= static_cast<double>(std::max(std::abs(x), std::abs(y))) * 1e-15;
}

std::string TextOf(const JsonToken& value) {
    return value.is_string()         ? value.get<std::string>()
           : value.is_number_float() ? NumberText(value.get<double>())
                                     : WriteToken(value);
}

const JsonToken* Find(const JsonToken& object, const std::string& name) {
    const auto member = object.find(name);
    return member == object.end() ? nullptr : &*member;
}

} // namespace

JsonToken TextOrNull(const std::string& text) { return text.empty() ? JsonToken() : JsonToken(text); }

bool Equivalent(const JsonToken* a, const JsonToken* b) {
    if (IsMissingOrNull(a) || IsMissingOrNull(b))
        return IsMissingOrNull(a) && IsMissingOrNull(b);
    // With an integer on the left the other number is rounded: 2 equals 2.4 and also 2.5, whose
    // half goes to the even 2.
    if (a->is_number_integer())
        return b->is_number() && Round(*a) == Round(*b);
    if (a->is_number_float())
        return b->is_number() && AreCloseFloats(*a, *b);
    return TextOf(*a) == TextOf(*b);
}

bool DeepEquivalent(const JsonToken* a, const JsonToken* b) {
    if (a && a->is_discarded())
        throw JsonException("unknown JsonToken type " + std::string(a->type_name()));
    if (a && a->is_array())
        return b && b->is_array() && std::ranges::equal(*a, *b, [](const JsonToken& itemOfA, const JsonToken& itemOfB) {
                   return DeepEquivalent(&itemOfA, &itemOfB);
               });
    // Equal sizes and a match for each member of a mean the same set of names. A member that is
    // null on one side and absent on the other therefore makes a difference: {"x": null} is not
    // {}.
    if (a && a->is_object())
        return b && b->is_object() && a->size() == b->size() &&
               std::ranges::all_of(a->items(), [b](const auto& member) {
                   const JsonToken* other = Find(*b, member.key());
                   return other && DeepEquivalent(&member.value(), other);
               });
    // Here a is plain, null or missing; a container in b can't match it and must not reach the
    // comparison of texts.
    return (!b || !b->is_structured()) && Equivalent(a, b);
}

bool HoldsArray(const JsonToken& token) {
    // Iterating an object gives its values, so the search goes down through nested objects and
    // stops at the first array.
    return token.is_array() || (token.is_object() && std::ranges::any_of(token, HoldsArray));
}

bool IsNullOrEmpty(const JsonToken* token, EmptyContainers containers) {
    if (IsMissingOrNull(token))
        return true;
    if (token->is_string())
        return token->get_ref<const std::string&>().empty();
    // Children are tested with the default again, so nested containers may be empty as well: {"a":
    // [null, ""]} is empty, {"a": 0} is not. With AreValues even {} counts as a value.
    return token->is_structured() && containers == EmptyContainers::AreEmpty &&
           std::ranges::all_of(*token, [](const JsonToken& child) { return IsNullOrEmpty(&child); });
}

std::optional<std::string> SkipToObjectPropertyValue(StreamReader& reader, std::span<const std::string_view> names) {
    // The reader must stand at the start of an object or at the end of a member's value, so that
    // the next token is a name. Any other token ends the search and has then been consumed.
    while (reader.Read() && reader.Token() == StreamToken::PropertyName) {
        std::string name = GetStringValue(reader);
        reader.Read();
        if (std::ranges::find(names, name) != names.end())
            return name;
        // Passes over the whole value, so names inside nested objects are not mistaken for members
        // of this one.
        SkipElement(reader);
    }
    return std::nullopt;
}

bool SkipToObjectPropertyValue(StreamReader& reader, std::string_view name) {
    return SkipToObjectPropertyValue(reader, std::span(&name, 1)).has_value();
}

} // namespace Brindle::Json
