/*
 * Builds a sequence by turning calls such as Append and Join into start times for a
 * SequenceMotion. Tweens and calls pass through Add, while a pause only lengthens the motion.
 */
#include "engine/animation/Sequence.h"

#include "engine/animation/SequenceMotion.h"

namespace Engine {
namespace {

/// A motion without length: all it does is complete.
std::shared_ptr<Motion> MakeCall(std::function<void()> action) {
    // With length 0 a call doesn't push back what is appended after it.
    auto motion = std::make_shared<Motion>(0);
    motion->SetCallback(Motion::Moment::Complete, std::move(action));
    return motion;
}

} // namespace

Sequence::Sequence(EngineObject* owner) : TweenHandle(std::make_shared<SequenceMotion>()) { SetOwner(owner); }

// The cast relies on the constructor having created a SequenceMotion.
SequenceMotion& Sequence::Parts() const { return static_cast<SequenceMotion&>(*_motion); }

Sequence& Sequence::Add(Ticks start, std::shared_ptr<Motion> motion) {
    // Motions that are missing, dead or already led elsewhere are dropped silently, and so is
    // anything added to an inactive sequence.
    if (motion && motion->IsAlive() && !motion->IsLed() && IsActive())
        Parts().Insert(start, std::move(motion));
    return *this;
}

Sequence& Sequence::Append(const Tween& tween) { return Add(Parts().End(), tween._motion); }

Sequence& Sequence::Wait(float seconds) {
    Parts().Wait(ToTicks(seconds));
    return *this;
}

Sequence& Sequence::Call(Action action) { return Add(Parts().End(), MakeCall(std::move(action))); }

// After a Wait this is the beginning of the pause, not its end.
Sequence& Sequence::Join(const Tween& tween) { return Add(Parts().LastStart(), tween._motion); }

Sequence& Sequence::Insert(float seconds, const Tween& tween) { return Add(ToTicks(seconds), tween._motion); }

Sequence& Sequence::Insert(float seconds, Action action) { return Add(ToTicks(seconds), MakeCall(std::move(action))); }

} // namespace Engine
