#pragma once

// The saved fields of an object as JSON, keyed by the names that its `VisitFields` gives them.
//
// Enumerations are numbers; reading takes names too. References to objects and to assets of their own files are written
// as {"instanceID": n}, which means something in this process only: reading leaves such fields as they are.

#include "engine/base/Ref.h"

#include <string>
#include <string_view>

namespace Engine {

enum class JsonLayout { Compact, Indented };

std::string WriteFieldJson(EngineObject& object, JsonLayout layout = JsonLayout::Compact);

/// Overwrites the fields that are present. Raises a `JsonException` that names the place of a value that doesn't fit;
/// the fields before it have been read then.
void ReadFieldJson(EngineObject& object, std::string_view json);

} // namespace Engine
