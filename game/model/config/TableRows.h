#pragma once

// The rows of a configuration's table:
//
//     ForEachRow("stickers_v2", table["stickers"], [this](const AttrDic& row) { _stickers.push_back(...); });
//
// One that can't be read costs only itself: it is logged, and left out. A mistake for which the whole configuration
// must be refused is an `InvalidDataException`, and passes.

#include "game/model/Forward.h"

#include "framework/core/attributes/AttrDic.h"

#include <functional>
#include <initializer_list>

namespace Lexmoor {

void ForEachRow(std::string_view table, const Attr& rows, const std::function<void(const AttrDic& row)>& read);

/// For keys that a table must have. Reading goes on without them: a refused configuration would send everybody offline.
void LogMissingKeys(std::string_view table, const AttrDic& entries, std::initializer_list<const char*> keys);

} // namespace Lexmoor
