#pragma once

// The saved fields of an object as JSON, keyed by the names that its `VisitFields` gives them.
//
// Enumerations are numbers; reading takes names too. References to objects and to assets of their own files are written
// as {"instanceID": n}, which means something in this process only: reading leaves such fields as they are, and lists
// that hold one.

#include "engine/base/Asset.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class JsonLayout { Compact, Indented };

/// Whether a data asset that a field holds has a text of its own, and is only referred to.
using IsWrittenApart = bool (*)(const DataAsset& asset);

std::string WriteFieldJson(EngineObject& object, JsonLayout layout = JsonLayout::Compact,
                           IsWrittenApart isApart = nullptr);

/// Overwrites the fields that are present; a null empties optional ones and leaves others as they are. Raises a
/// `JsonException` that names the place of a value that doesn't fit; the fields before it have been read then.
void ReadFieldJson(EngineObject& object, std::string_view json);

/// The same for a text of another version: a value that doesn't fit leaves its field alone, and an object in a list, of
/// an unknown class perhaps, is left out. Tells of each.
std::vector<std::string> ReadFittingFieldJson(EngineObject& object, std::string_view json);

} // namespace Engine
