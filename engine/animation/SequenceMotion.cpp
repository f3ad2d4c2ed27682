/*
 * Plays other motions on a shared time line. Insert keeps them sorted by start, and Show converts
 * the sequence's time into a place within the present loop, then moves the parts forwards or
 * backwards to it. NextEventInside names the next moment that must not be skipped, so that calls
 * inside the sequence keep their order.
 */
#include "engine/animation/SequenceMotion.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {

void SequenceMotion::Insert(Ticks start, std::shared_ptr<Motion> motion) {
    // The start without the motion's own delay: with start 100, delay 20 and length 50 a joined
    // motion begins at 100, while the part lies at 120 and the duration is at least 170.
    _lastStart = start;
    // Braces evaluate from left to right, so the delay is read before the pointer is moved away.
    const Part part{start + motion->Delay(), std::move(motion)};
    part.motion->Join(*this);
    SetDuration(std::min(std::max(Duration(), part.start + part.motion->Length()), kEndless));
    // Parts of equal start stay in the order they were added.
    const auto behind = std::upper_bound(_parts.begin(), _parts.end(), part,
                                         [](const Part& a, const Part& b) { return a.start < b.start; });
    _parts.insert(behind, part);
}

void SequenceMotion::Wait(Ticks duration) {
    _lastStart = Duration();
    SetDuration(Duration() + duration);
}

void SequenceMotion::Discard() {
    Motion::Discard();
    for (const Part& part : _parts)
        part.motion->Discard();
}

Ticks SequenceMotion::PlaceAt(Ticks time) const {
    const Ticks passed = time - _loopNumber * Duration();
    // With a duration of 100, time 130 in loop 1 is place 30, or 70 on the way back.
    const Ticks place = IsWayBack(_loopNumber) ? Duration() - passed : passed;
    if (easing.IsStraight() || Duration() == 0)
        return place;
    const auto duration = static_cast<double>(Duration());
    return std::llround(easing.At(static_cast<float>(static_cast<double>(place) / duration)) * duration);
}

Ticks SequenceMotion::NextPartEvent() const {
    Ticks next = Duration();
    for (const Part& part : _parts)
        next = std::min(next, part.start + part.motion->NextEvent(_place - part.start));
    return next;
}

Ticks SequenceMotion::NextEventInside(Ticks) const {
    const Ticks loopStart = _loopNumber * Duration();
    // Under easing or on the way back, part times don't map directly to sequence times, so just
    // the loop's end is named.
    const bool isDirect = easing.IsStraight() && !IsWayBack(_loopNumber);
    return loopStart + (isDirect ? NextPartEvent() : Duration());
}

void SequenceMotion::Show(Ticks time, Walk& walk) {
    if (time < _loopNumber * Duration())
        _loopNumber = static_cast<int>(std::max<Ticks>(time, 0) / Duration());
    if (time < 0)
        return GoBackwards(time, walk);
    PutAt(PlaceAt(time), walk);
    const bool isAtTurn = Duration() > 0 && time == (_loopNumber + 1) * Duration();
    if (walk.isInterrupted || !isAtTurn || _loopNumber == LastLoop())
        return;
    // The same moment ends one loop and begins the next.
    ++_loopNumber;
    // Two forward loops in a row need a rewind. Place -1 lies before parts that start at 0, so
    // they begin anew.
    if (!IsWayBack(_loopNumber) && !IsWayBack(_loopNumber - 1))
        GoBackwards(-1, walk);
    PutAt(PlaceAt(time), walk);
}

void SequenceMotion::PutAt(Ticks place, Walk& walk) {
    if (place < _place)
        GoBackwards(place, walk);
    else
        GoForwards(place, walk);
}

void SequenceMotion::GoForwards(Ticks place, Walk& walk) {
    do {
        // Eased time may jump over several part events, so it goes from one to the next.
        _place = easing.IsStraight() ? place : std::min(place, NextPartEvent());
        // Counting by index survives a callback that adds parts.
        for (size_t i = 0; i < _parts.size(); ++i) {
            _parts[i].motion->MoveTo(_place - _parts[i].start, walk);
            if (walk.isInterrupted || IsOrphaned())
                return;
        }
    } while (_place < place);
}

void SequenceMotion::GoBackwards(Ticks place, Walk& walk) {
    _place = place;
    // Rewinding runs from the last part to the first and makes no calls. The previous silence is
    // restored for the caller.
    const bool wasSilent = std::exchange(walk.isSilent, true);
    for (size_t i = _parts.size(); i-- > 0 && !walk.isInterrupted;)
        _parts[i].motion->MoveTo(place - _parts[i].start, walk);
    walk.isSilent = wasSilent;
}

} // namespace Engine
