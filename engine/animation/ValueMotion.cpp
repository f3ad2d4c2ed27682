/*
 * Moves a value by writing start plus offset through its access. Begin settles the start and the
 * change, then each Show turns time into progress and writes. Without access, nothing is read or
 * written.
 */
#include "engine/animation/ValueMotion.h"

#include "engine/base/Console.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void ValueMotion::SetStart(const Numbers& start) {
    _start = start;
    _hasStart = true;
    if (_access)
        _access.set(start);
}

void ValueMotion::Begin() {
    if (_access)
        Guard([this] { TakeStart(); });
}

void ValueMotion::TakeStart() {
    if (!_hasStart)
        _start = _access.get();
    _shown = _start;
    for (size_t i = 0; i < _change.size(); ++i) {
        const double way = _end[i] - _start[i];
        // From 350 to 10 degrees the way is -340, and the remainder turns it into 20.
        _change[i] = _kind == Kind::By ? _end[i] : _kind == Kind::To ? way : std::remainder(way, 360);
    }
}

void ValueMotion::Show(Ticks time, Walk&) {
    if (_access)
        Guard([&] { Write(Offset(ProgressAt(std::max<Ticks>(time, 0)))); });
}

void ValueMotion::Write(const Numbers& offset) {
    if (_kind == Kind::By) {
        const Numbers now = _access.get();
        // What differs from the last value shown came from others and moves the start along.
        for (size_t i = 0; i < now.size(); ++i)
            _start[i] += now[i] - _shown[i];
    }
    Numbers value = _start;
    for (size_t i = 0; i < value.size(); ++i)
        value[i] += offset[i];
    _access.set(value);
    // Read back, since a setter may round; the rounding would otherwise count as a change by
    // others.
    if (_kind == Kind::By)
        _shown = _access.get();
}

Numbers ValueMotion::Offset(double progress) const {
    Numbers offset;
    for (size_t i = 0; i < offset.size(); ++i)
        offset[i] = _change[i] * progress;
    return offset;
}

} // namespace Engine
