/*
 * Keeps the latest starts of runs with their local timestamps, and derives a run's end from its
 * start plus the duration that the caller passes, so a changed duration also moves the end of a
 * run that is on.
 */
#include "game/features/core/StartHistory.h"

#include "game/model/dates/SavedTimestamp.h"

#include "framework/core/attributes/AttrDic.h"

namespace Lexmoor {

void StartHistory::Start(int id) {
    constexpr size_t kMostKept = 10;
    _starts.push_back({id, DateUtils::NowLocalTimestamp()});
    // An id whose starts have all been dropped here counts as never started in `MayStart`.
    while (_starts.size() > kMostKept)
        _starts.erase(_starts.begin());
}

std::int64_t StartHistory::SecondsLeft(std::int64_t duration) const {
    return _starts.empty() ? 0 : _starts.back().Timestamp + duration - DateUtils::NowLocalTimestamp();
}

bool StartHistory::MayStart(int id, std::int64_t duration, std::int64_t cooldown) const {
    // Searched from the newest backwards, so the id's latest start counts. With a duration of 3600
    // and a cooldown of 7200, a run begun at 1000 may begin again from 11800.
    const auto last =
        std::find_if(_starts.rbegin(), _starts.rend(), [id](const Entry& start) { return start.Id == id; });
    return duration > 0 && // else it would be over at once, and begin again
           (last == _starts.rend() || DateUtils::NowLocalTimestamp() - last->Timestamp >= duration + cooldown);
}

void StartHistory::Parse(const AttrList& starts) {
    _starts.clear();
    for (const Attr& node : starts) {
        const AttrDic row = node.AsDic();
        _starts.push_back(
            {row.ContainsKey(_idKey) ? row.GetValue(_idKey).ToInt() : kNoId, SavedLocalTimestamp(row, "start_ts")});
    }
}

AttrList StartHistory::Serialize() const {
    AttrList starts;
    for (const Entry& start : _starts) {
        AttrDic row;
        row.SetValue("start_ts", start.Timestamp);
        row.SetValue(_idKey, start.Id);
        starts.Add(row);
    }
    return starts;
}

} // namespace Lexmoor
