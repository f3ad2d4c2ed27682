#pragma once

// The rows of a configuration's table:
//
//     ForEachRow("stickers_v2", table["stickers"], [this](const AttrDic& row) { _stickers.push_back(...); });
//
// One that can't be read costs only itself: it is logged, and left out. A mistake for which the whole configuration
// must be refused is an `InvalidDataException`, and passes.

#include "framework/core/attributes/AttrDic.h"
#include "game/model/Forward.h"

#include <functional>

namespace Lexmoor {

void ForEachRow(std::string_view table, const Attr& rows, const std::function<void(const AttrDic& row)>& read);

} // namespace Lexmoor
