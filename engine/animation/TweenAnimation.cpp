/*
 * Builds one tween from the fields of a template and keeps it for replaying. Play goes through
 * GetTween, which makes the tween when there is none alive; Pause, Resume, Rewind and Complete act
 * on the present one and do nothing before that. The end of the tween raises `finished`.
 */
#include "engine/animation/TweenAnimation.h"

#include "engine/base/Fields.h"

namespace Engine {

SceneObject& TweenAnimation::Target() const { return _object ? *_object : Object(); }

Tween& TweenAnimation::GetTween() {
    // A kept tween stays active at its end, so only a missing or killed one is made anew.
    if (!_tween.IsActive()) {
        _tween = Make();
        // A new tween would start by itself, hence the pause.
        _tween.SetDelay(_delay).SetLoops(_loops, _loop).SetOwner(this).Keep().Pause();
        _tween.OnComplete([this] { finished.Raise(); });
        if (_restsWhenLeftAlone)
            _tween.RestWhenLeftAlone();
        if (_curve.Keys().empty())
            _tween.SetEase(_ease);
        else
            _tween.SetEase(_curve);
    }
    return _tween;
}

Tween TweenAnimation::Make() const {
    SceneObject& target = Target();
    const ValueAccess access = Find(_value, target);
    const Numbers given = _to.For(_value);
    if (!_isFrom || !access) {
        Tween tween = Tween::Change(&target, access, given, _duration);
        return _isRelative ? tween.SetRelative() : tween;
    }
    // Read before From, which shows the start at once. An own y of 50 with a relative -200 runs
    // from -150 to 50.
    const Numbers own = access.get();
    Numbers start = given;
    if (_isRelative)
        for (size_t i = 0; i < start.size(); ++i)
            start[i] += own[i];
    return Tween::Change(&target, access, own, _duration).From(start);
}

void TweenAnimation::OnEnable() {
    if (_playsOnEnable)
        Play();
}

// The next enabling plays from the start and does not resume.
void TweenAnimation::OnDisable() {
    if (_playsOnEnable)
        Pause();
}

void TweenAnimation::VisitFields(FieldVisitor& fields) {
    fields.Field("object", _object);
    fields.Field("value", _value);
    fields.Field("to", _to);
    fields.Field("from", _isFrom);
    fields.Field("relative", _isRelative);
    fields.Field("duration", _duration);
    fields.Field("delay", _delay);
    fields.Field("loops", _loops);
    fields.Field("loop", _loop);
    fields.Field("ease", _ease);
    fields.Field("curve", _curve);
    fields.Field("playsOnEnable", _playsOnEnable);
    fields.Field("restsWhenLeftAlone", _restsWhenLeftAlone);
    fields.Field("finished", finished);
    fields.Operation<&TweenAnimation::Play>("Play", this);
    fields.Operation<&TweenAnimation::Pause>("Pause", this);
    fields.Operation<&TweenAnimation::Resume>("Resume", this);
    fields.Operation<&TweenAnimation::Rewind>("Rewind", this);
    fields.Operation<&TweenAnimation::Complete>("Complete", this);
}

} // namespace Engine
