#pragma once

// What the handles of tweens and sequences lead to: a stretch of time with a delay, loops and callbacks.
// The runner leads motions that stand alone, a sequence those it contains.
//
// Time runs from one event to the next: a beginning, an end, the turn of a loop. Nothing can call back between two
// events, so a callback that pauses or restarts its sequence finds everything exactly where it is at that moment.

#include "engine/animation/Easing.h"
#include "engine/base/Ref.h"

#include <array>
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <string>

namespace Engine {

/// Whole microseconds, so that sums are exact and moments can be compared.
using Ticks = std::int64_t;
Ticks ToTicks(double seconds);
double ToSeconds(Ticks ticks);
inline constexpr Ticks kEndless = std::numeric_limits<Ticks>::max() / 4;

enum class Loop { Restart, BackAndForth };
ENUM_NAMES(Loop, Restart, BackAndForth)

/// One way through time.
struct Walk {
    bool isSilent = false;      // what a sequence contains only reports updates
    bool isInterrupted = false; // a callback paused, moved or ended the motion that is being led
};

class Motion {
public:
    enum class Moment { Start, Update, Complete, Rewind, Kill };

    explicit Motion(Ticks duration) : _duration(duration) {}
    virtual ~Motion() = default;
    Motion(const Motion&) = delete;
    Motion& operator=(const Motion&) = delete;

    std::string id;
    Easing easing = Ease::OutQuad;
    // When one of these goes, the motion ends and calls nobody.
    Ref<EngineObject> target; // what it moves
    Ref<EngineObject> owner;  // whom its callbacks use
    bool isUnscaled = false;
    bool restsWhenLeftAlone = false;
    bool isKept = false;

    void SetDelay(Ticks delay);
    void SetLoops(int count, Loop loop);
    void SetCallback(Moment moment, std::function<void()> callback);

    // Control. What a sequence contains can only be killed.
    void Play();
    void Pause();
    void Restart();
    void Rewind();
    void GoTo(Ticks time);
    void Complete(Walk walk);
    void Kill();
    /// Ends without a word.
    virtual void Discard();

    bool IsAlive() const { return _isAlive; }
    bool IsOrphaned() const { return target.IsDestroyed() || owner.IsDestroyed(); }
    bool IsPlaying() const;
    bool IsComplete() const { return _phase == Phase::Over; }
    Ticks Time() const { return _time; }
    Ticks Delay() const { return _delay; }
    /// All loops; without the delay.
    Ticks Length() const;

    /// For the runner: a frame has passed.
    void Advance(Ticks elapsed, bool isLeftAlone);

    // For sequences. Times count from the beginning, after the delay.
    void Join(Motion& leader) { _leader = &leader; }
    bool IsLed() const { return _leader != nullptr; }
    Ticks NextEvent(Ticks time) const;
    /// Forwards no further than to the next event; backwards to any time, in silence.
    void MoveTo(Ticks time, Walk& walk);

protected:
    /// Takes the start values. Once: a restart goes back to the same ones.
    virtual void Begin() {}
    virtual void Show(Ticks, Walk&) {}
    virtual Ticks NextEventInside(Ticks) const { return Length(); }

    Ticks Duration() const { return _duration; }
    void SetDuration(Ticks duration) { _duration = duration; }
    int LastLoop() const;
    bool IsWayBack(int loop) const { return _loop == Loop::BackAndForth && loop % 2 == 1; }
    /// How far the movement is, with loops and easing.
    float ProgressAt(Ticks time) const;

private:
    enum class Phase { Waiting, Running, Over };

    bool CanControl() const { return _isAlive && !_leader; }
    void Interrupt();
    void GoBack();
    Ticks LeftOfRound() const;
    void WalkTo(Ticks time, Walk& walk);
    void MoveOn(Ticks time, Walk& walk);
    void Call(Moment moment, const Walk& walk);

    Ticks _duration; // of one loop
    Ticks _delay = 0;
    Ticks _time = 0; // below zero during the delay
    int _loops = 1;
    Loop _loop = Loop::Restart;
    Phase _phase = Phase::Waiting;
    bool _isAlive = true;
    bool _isPaused = false;
    bool _hasBegun = false;
    bool _isDue = true; // not everything that belongs to the present moment has happened
    Motion* _leader = nullptr;
    Walk* _walk = nullptr; // while it is being led
    std::array<std::shared_ptr<const std::function<void()>>, 5> _callbacks;
};

} // namespace Engine
