#pragma once

// Writing, comparing and reading JSON by what it says. A missing token is a null pointer.

#include "framework/core/json/JsonToken.h"
#include "framework/core/json/StreamReader.h"

#include <optional>
#include <span>

namespace Brindle::Json {

/// An empty text is written as null.
JsonToken TextOrNull(const std::string& text);

/// Whether two plain values say the same: an integer also equals a float that rounds to it, and null a missing token.
bool Equivalent(const JsonToken* a, const JsonToken* b);
/// The same for whole trees; the order of members does not count.
bool DeepEquivalent(const JsonToken* a, const JsonToken* b);

enum class EmptyContainers { AreEmpty, AreValues };

/// Missing, null or an empty text; a container when all in it is empty.
bool IsNullOrEmpty(const JsonToken* token, EmptyContainers containers = EmptyContainers::AreEmpty);

/// Whether it is an array, or an object with one anywhere inside.
bool HoldsArray(const JsonToken& token);

/// Goes on to the value of the next member with one of the names; gives the name, none at the end of the object.
std::optional<std::string> SkipToObjectPropertyValue(StreamReader& reader, std::span<const std::string_view> names);
bool SkipToObjectPropertyValue(StreamReader& reader, std::string_view name);

} // namespace Brindle::Json
