#pragma once

// A moment that has been, as the player's document has it. A later one than now is a wrong clock's, and counts as now:
//
//     _lastClaimTs = SavedServerTimestamp(data, "last_claim_ts");

#include "game/model/dates/DateUtils.h"

#include "framework/core/attributes/AttrDic.h"

namespace Lexmoor {

inline std::int64_t SavedServerTimestamp(const AttrDic& saved, std::string_view key) {
    return std::min(saved.GetValue(key).ToLong(), DateUtils::NowServerTimestamp());
}

inline std::int64_t SavedLocalTimestamp(const AttrDic& saved, std::string_view key) {
    return std::min(saved.GetValue(key).ToLong(), DateUtils::NowLocalTimestamp());
}

} // namespace Lexmoor
