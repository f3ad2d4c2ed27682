#pragma once

// JSON in memory, for what travels on as JSON: stored values, events. Configuration and the player's document are trees
// of attributes instead.

#include "framework/Forward.h"
#include "framework/core/json/JsonWriter.h"

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <string_view>

namespace Brindle::Json {

/// Objects keep the order of their members. Where there may be no value at all, it is a `std::optional` or a pointer.
using JsonToken = nlohmann::ordered_json;

/// One JSON value; a `JsonException` names the place of what is malformed.
JsonToken ParseToken(std::string_view text);

/// "Object", "Array", "String", "Integer", "Float", "Boolean" or "Null", for messages.
std::string KindName(const JsonToken& token);

std::string WriteToken(const JsonToken& token, JsonLayout layout = JsonLayout::Compact);

} // namespace Brindle::Json
