#pragma once

// A tween set up in a template:
//
//     TweenAnimation { value: Scale, to: { number: 1.1 }, duration: 0.5, loops: -1, loop: BackAndForth }
//     TweenAnimation { value: Position, from: true, relative: true, to: { point: 0 -200 }, ease: OutBack }
//
// An endless one that only pleases says `restsWhenLeftAlone: true`, so that a game that nobody touches costs nothing.
// With `from`, the value given is where it begins, and it ends where the template puts the object.

#include "engine/animation/AnimatedValue.h"
#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

namespace Engine {

class TweenAnimation : public Component {
public:
    BoundEvent<> finished;

    /// From the start, the delay included.
    void Play() { GetTween().Restart(); }
    void Pause() { _tween.Pause(); }
    void Resume() { _tween.Play(); }
    /// Back to the start, and there it stays.
    void Rewind() { _tween.Rewind(); }
    void Complete() { _tween.Complete(); }

    /// Made at the first use, paused, and kept for all further ones.
    Tween& GetTween();
    /// Whether it can still come to its end: neither killed nor without what it moves.
    bool IsAlive() const { return _tween.IsActive(); }
    SceneObject& Target() const;
    AnimatedValue Value() const { return _value; }
    float Delay() const { return _delay; }
    /// Of one loop.
    float Duration() const { return _duration; }
    /// -1 when it never ends.
    int LoopCount() const { return _loops; }
    void SetPlaysOnEnable(bool plays) { _playsOnEnable = plays; }

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { _tween.Kill(); }

private:
    Tween Make() const;

    Ref<SceneObject> _object;
    AnimatedValue _value = AnimatedValue::Position;
    WrittenValue _to;
    bool _isFrom = false;
    bool _isRelative = false;
    float _duration = 1;
    float _delay = 0;
    int _loops = 1;
    Loop _loop = Loop::Restart;
    Ease _ease = Ease::OutQuad;
    AnimationCurve _curve;
    bool _playsOnEnable = true;
    bool _restsWhenLeftAlone = false;
    Tween _tween;
};

} // namespace Engine
