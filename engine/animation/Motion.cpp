/*
 * Leads a motion through time, one event after another. Advance, GoTo and Complete use WalkTo,
 * which calls MoveTo for each step; MoveTo goes forwards through MoveOn, or backwards in silence.
 * While a walk runs, `_walk` points to it, so a callback that pauses, moves or kills the motion
 * can mark it as interrupted and the calls further up stop. What was cut off is made up for by the
 * next walk, through `_isDue`.
 */
#include "engine/animation/Motion.h"

#include "engine/base/Console.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {

Ticks ToTicks(double seconds) {
    constexpr double kAges = 1e12; // what an endless distance at no speed takes
    return std::llround(std::min(std::max(0.0, seconds), kAges) * 1e6);
}

double ToSeconds(Ticks ticks) { return static_cast<double>(ticks) / 1e6; }

// --- Settings --------------------------------------------------------------------------------------------------------

void Motion::SetDelay(Ticks delay) {
    _delay = delay;
    if (_phase == Phase::Waiting)
        _time = -delay;
}

void Motion::SetLoops(int count, Loop loop) {
    // Finished loops are added, so `count` means loops from the present one on: 2, set during the
    // third loop, makes 4 in all.
    const Ticks done = _phase == Phase::Running && _duration > 0 ? _time / _duration : 0;
    _loops = count < 0 ? count : static_cast<int>(done) + std::max(count, 1);
    _loop = loop;
}

void Motion::SetCallback(Moment moment, std::function<void()> callback) {
    auto& place = _callbacks[static_cast<size_t>(moment)];
    place = callback ? std::make_shared<const std::function<void()>>(std::move(callback)) : nullptr;
}

// --- Length and progress ---------------------------------------------------------------------------------------------

Ticks Motion::Length() const {
    if (_duration == 0)
        return 0;
    // Dividing the limit instead of multiplying the duration keeps the test itself from
    // overflowing.
    if (_loops < 0 || _duration >= kEndless / _loops)
        return kEndless;
    return _duration * _loops;
}

int Motion::LastLoop() const { return _loops < 0 ? std::numeric_limits<int>::max() : _loops - 1; }

float Motion::ProgressAt(Ticks time) const {
    // The end belongs to the last loop: with duration 10 and 3 loops, time 30 gives loop 2 and
    // progress 1, not loop 3 and progress 0.
    const int loop =
        _duration == 0 ? std::max(_loops - 1, 0) : static_cast<int>(std::min<Ticks>(time / _duration, LastLoop()));
    const double progress = _duration == 0 ? 1 : static_cast<double>(time - loop * _duration) / _duration;
    return easing.At(static_cast<float>(IsWayBack(loop) ? 1 - progress : progress));
}

// --- Control ---------------------------------------------------------------------------------------------------------

bool Motion::IsPlaying() const {
    if (!_isAlive || _phase == Phase::Over)
        return false;
    return _leader ? _leader->IsPlaying() : !_isPaused;
}

void Motion::Play() {
    if (CanControl())
        _isPaused = false;
}

void Motion::Pause() {
    if (!CanControl())
        return;
    _isPaused = true;
    Interrupt();
}

void Motion::Restart() {
    if (!CanControl())
        return;
    GoBack();
    _isPaused = false;
}

void Motion::Rewind() {
    if (!CanControl())
        return;
    GoBack();
    _isPaused = true;
}

void Motion::GoBack() {
    Interrupt();
    Walk walk{.isSilent = true};
    // -1 lies before the beginning, so MoveTo sets the phase back to Waiting. The delay is put
    // into `_time` only afterwards and counts again in full.
    if (_phase != Phase::Waiting)
        MoveTo(-1, walk);
    _time = -_delay;
    _isDue = true;
    Call(Moment::Rewind, walk);
}

void Motion::GoTo(Ticks time) {
    if (!CanControl())
        return;
    Interrupt();
    // An earlier time is reached by going back to the start and walking forwards from there, delay
    // included.
    if (time < _time)
        GoBack();
    Walk walk{.isSilent = true};
    WalkTo(std::min(time, Length()), walk);
}

void Motion::Complete(Walk walk) {
    if (!CanControl())
        return;
    // Without an end there is nothing to walk to, so an endless motion is just ended.
    if (Length() == kEndless)
        return Kill();
    Interrupt();
    WalkTo(Length(), walk);
}

void Motion::Kill() {
    if (!_isAlive)
        return;
    // Cleared before the callback, so a Kill from inside it returns at once.
    _isAlive = false;
    Interrupt();
    Call(Moment::Kill, {});
    Discard();
}

void Motion::Discard() {
    _isAlive = false;
    _callbacks = {};
}

/// Whoever leads the motion at this moment, further up the call stack, stops here.
void Motion::Interrupt() {
    if (!_walk)
        return;
    _walk->isInterrupted = true;
    // Makes the next walk visit the present moment again, so a Complete that was cut off, for
    // example, still comes.
    _isDue = true;
}

// --- Time ------------------------------------------------------------------------------------------------------------

void Motion::Advance(Ticks elapsed, bool isLeftAlone) {
    if (IsOrphaned())
        return Discard();
    if (!IsPlaying())
        return;
    if (isLeftAlone && restsWhenLeftAlone)
        elapsed = std::min(elapsed, LeftOfRound());
    Walk walk;
    WalkTo(_time + elapsed, walk);
}

/// Until everything is where it began; none when it is there.
Ticks Motion::LeftOfRound() const {
    const Ticks round = _loop == Loop::BackAndForth ? 2 * _duration : _duration;
    // Back and forth with duration 10 at time 13: a round is 20, so 7 are left. At exactly 20 none
    // are left and the motion rests.
    return _time > 0 && round > 0 ? (round - _time % round) % round : 0;
}

/// The way of a motion that nobody leads.
void Motion::WalkTo(Ticks time, Walk& walk) {
    // A callback can start another walk on this same motion, so the outer one is remembered and
    // put back at the end.
    Walk* const outer = std::exchange(_walk, &walk);
    if (std::exchange(_isDue, false))
        MoveTo(_time, walk);
    // No step goes past the next event, so callbacks find `_time` at the event itself, even after
    // a long frame.
    while (!walk.isInterrupted && _time < time && !IsOrphaned())
        MoveTo(std::min(time, NextEvent(_time)), walk);
    _walk = outer;
    if (_phase == Phase::Over && !isKept)
        Kill();
}

Ticks Motion::NextEvent(Ticks time) const {
    if (time < 0)
        return 0;
    return time < Length() ? NextEventInside(time) : kEndless;
}

void Motion::MoveTo(Ticks time, Walk& walk) {
    const Ticks before = std::exchange(_time, time);
    if (!_isAlive || IsOrphaned())
        return;
    if (time >= before)
        return MoveOn(time, walk);
    // Before the beginning there is nothing to take back, and a time that is still at or behind
    // the end leaves the motion over.
    if (_phase == Phase::Waiting || (time > 0 && time >= Length()))
        return;
    // The walk is shared with whoever called, so its silence is restored after the step back.
    const bool wasSilent = std::exchange(walk.isSilent, true);
    Show(time, walk);
    Call(Moment::Update, walk);
    walk.isSilent = wasSilent;
    _phase = time > 0 ? Phase::Running : Phase::Waiting;
}

void Motion::MoveOn(Ticks time, Walk& walk) {
    if (_phase == Phase::Waiting && time >= 0) {
        _phase = Phase::Running;
        // `_hasBegun` survives going back, so Begin runs once while Start is called on each new
        // beginning.
        if (!std::exchange(_hasBegun, true))
            Begin();
        Call(Moment::Start, walk);
    }
    // The Start callback may have paused, moved or killed the motion, or destroyed its target;
    // then nothing more is shown.
    if (_phase != Phase::Running || walk.isInterrupted || IsOrphaned())
        return;
    Show(std::min(time, Length()), walk);
    if (walk.isInterrupted)
        return;
    Call(Moment::Update, walk);
    if (walk.isInterrupted || time < Length())
        return;
    _phase = Phase::Over;
    Call(Moment::Complete, walk);
}

void Motion::Call(Moment moment, const Walk& walk) {
    if (walk.isSilent && _leader && moment != Moment::Update)
        return;
    const auto callback = _callbacks[static_cast<size_t>(moment)]; // it may be replaced while it runs
    if (callback && !IsOrphaned())
        Guard(*callback);
}

} // namespace Engine
