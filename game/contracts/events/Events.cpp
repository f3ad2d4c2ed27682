/*
 * Judges events by server time: one runs from its start, inclusive, to its end, exclusive.
 */
#include "game/contracts/events/Events.h"

#include "game/model/dates/DateUtils.h"

namespace Lexmoor {

bool EventModel::IsFinished() const { return EndTimestamp <= DateUtils::NowServerTimestamp(); }

bool EventModel::IsRunning() const { return StartTimestamp <= DateUtils::NowServerTimestamp() && !IsFinished(); }

} // namespace Lexmoor
