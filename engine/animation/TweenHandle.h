#pragma once

// What tweens and sequences have in common. A handle is a small value; copies name the same tween, and after its end
// every operation is harmless.
//
// Each callback has one place: setting it again replaces it, setting none removes it. When the owner of a tween is
// destroyed, the tween ends and calls nobody; whoever waits for it goes on.

#include "engine/animation/Motion.h"

#include <functional>
#include <memory>
#include <string>

namespace Engine {

/// For `SetLoops`.
inline constexpr int kForever = -1;

/// Control of what runs already. A tween inside a sequence follows the sequence and can only be killed.
class TweenControl {
public:
    /// Back to the start values, and off again, the delay included.
    void Restart() const;
    /// Back to the start values, and paused there.
    void Rewind() const;
    /// To a moment after the delay, in silence. It stays paused or playing as it was.
    void GoTo(float seconds) const;
    /// To the end, then `OnComplete`. What a sequence contains does not call back. An endless one just ends.
    void Complete() const;
    /// To the end, running every call and callback on the way.
    void CompleteWithCalls() const;
    /// Ends where it is.
    void Kill() const;

    /// Neither killed nor, unless it is kept, at its end. From its creation.
    bool IsActive() const { return _motion && _motion->IsAlive(); }
    /// Active, not paused and not at its end. From its creation.
    bool IsPlaying() const { return _motion && _motion->IsPlaying(); }
    /// Reached its end.
    bool IsComplete() const { return _motion && _motion->IsComplete(); }
    /// Nothing more will come: for `co_await`.
    bool IsOver() const { return !IsActive() || IsComplete(); }
    /// Seconds of all loops, without the delay. Endless ones last for ages.
    float Duration() const;
    /// A label for people. Several tweens may have the same.
    const std::string& Id() const;

    bool operator==(const TweenControl&) const = default;

protected:
    TweenControl() = default;
    /// Starts the motion.
    explicit TweenControl(std::shared_ptr<Motion> motion);

    std::shared_ptr<Motion> _motion;
};

template <class Self>
class TweenHandle : public TweenControl {
public:
    using Action = std::function<void()>;

    Self& SetId(std::string id) {
        return With([&](Motion& motion) { motion.id = std::move(id); });
    }
    /// Tweens ease out unless told otherwise; sequences run evenly.
    Self& SetEase(Easing easing) {
        return With([&](Motion& motion) { motion.easing = std::move(easing); });
    }
    Self& SetDelay(float seconds) {
        return With([&](Motion& motion) { motion.SetDelay(ToTicks(seconds)); });
    }
    /// Counts from the present loop when it runs already.
    Self& SetLoops(int count, Loop loop = Loop::Restart) {
        return With([&](Motion& motion) { motion.SetLoops(count, loop); });
    }
    /// Names whose life bounds the tween's. Needed where callbacks use an object that the tween does not move.
    Self& SetOwner(EngineObject* owner) {
        return With([&](Motion& motion) { motion.owner = owner; });
    }
    /// Goes on while the game's time stands still.
    Self& SetUnscaled() {
        return With([](Motion& motion) { motion.isUnscaled = true; });
    }
    /// For an endless one that only pleases: stops between two rounds while nobody has touched the game for a while.
    Self& RestWhenLeftAlone() {
        return With([](Motion& motion) { motion.restsWhenLeftAlone = true; });
    }
    /// Stays after its end, to be restarted, until it is killed or nobody holds it.
    Self& Keep() {
        return With([](Motion& motion) { motion.isKept = true; });
    }

    Self& Play() {
        return With([](Motion& motion) { motion.Play(); });
    }
    Self& Pause() {
        return With([](Motion& motion) { motion.Pause(); });
    }

    /// Begins to move, after its delay.
    Self& OnStart(Action action) { return On(Motion::Moment::Start, std::move(action)); }
    /// Has moved.
    Self& OnUpdate(Action action) { return On(Motion::Moment::Update, std::move(action)); }
    Self& OnComplete(Action action) { return On(Motion::Moment::Complete, std::move(action)); }
    /// Is back at its start, also by a restart.
    Self& OnRewind(Action action) { return On(Motion::Moment::Rewind, std::move(action)); }
    /// Will never run again: killed, or over and not kept.
    Self& OnKill(Action action) { return On(Motion::Moment::Kill, std::move(action)); }

protected:
    using TweenControl::TweenControl;
    explicit TweenHandle(const TweenControl& same) : TweenControl(same) {}

    template <class Change>
    Self& With(Change&& change) {
        if (_motion)
            change(*_motion);
        return static_cast<Self&>(*this);
    }

private:
    Self& On(Motion::Moment moment, Action action) {
        return With([&](Motion& motion) { motion.SetCallback(moment, std::move(action)); });
    }
};

} // namespace Engine
