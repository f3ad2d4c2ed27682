#pragma once

// Tweens, pauses and calls in order:
//
//     Sequence(this)
//         .Append(Tween::ScaleTo(card, 1.2f, 0.25f))
//         .Join(Tween::FadeTo(_glow, 1, 0.25f))
//         .Wait(0.5f)
//         .Call([this] { Collect(); })
//         .Insert(0.1f, Tween::MoveYTo(card, 2, 0.3f))
//         .SetId("Card::Collect");
//
// It starts by itself, like every tween. What it contains begins, and takes its start values, when its time comes.
// A call may pause, restart or end the sequence: nothing after it happens before the sequence goes on.

#include "engine/animation/Tween.h"

namespace Engine {

class SequenceMotion;

class Sequence : public TweenHandle<Sequence> {
public:
    /// Give the owner whenever a call uses an object: with it the sequence ends.
    explicit Sequence(EngineObject* owner = nullptr);

    /// After everything that is in the sequence.
    Sequence& Append(const Tween& tween);
    Sequence& Wait(float seconds);
    Sequence& Call(Action action);
    /// Together with what was added last.
    Sequence& Join(const Tween& tween);
    /// At a time of its own.
    Sequence& Insert(float seconds, const Tween& tween);
    Sequence& Insert(float seconds, Action action);

private:
    SequenceMotion& Parts() const;
    Sequence& Add(Ticks start, std::shared_ptr<Motion> motion);
};

} // namespace Engine
