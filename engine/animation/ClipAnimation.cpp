/*
 * Plays a clip by tweening one number, the clip time in `_time`, and showing the clip at each new
 * value. Play and ShowEnd go through Show, which stops the running tween first, so an old clip
 * can't go on changing the object under a new one.
 */
#include "engine/animation/ClipAnimation.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

std::shared_ptr<AnimationClip> ClipAnimation::FindClip(const std::string& name) const {
    // Empty entries are skipped, so an empty name gives the first entry that holds a clip.
    const auto found = std::find_if(_clips.begin(), _clips.end(),
                                    [&](const auto& clip) { return clip && (name.empty() || clip->Name() == name); });
    return found == _clips.end() ? nullptr : *found;
}

float ClipAnimation::Length(const std::string& clip) const {
    const auto found = FindClip(clip);
    return found ? found->Length() : 0;
}

void ClipAnimation::Show(const std::string& clip, float time) {
    Stop();
    _time = time;
    if (const auto found = FindClip(clip))
        found->Show(Object(), time);
}

void ClipAnimation::ShowEnd(const std::string& clip, ClipDirection direction) {
    Show(clip, direction == ClipDirection::Forwards ? Length(clip) : 0);
}

void ClipAnimation::Play(const std::string& clip, ClipDirection direction) {
    const auto found = FindClip(clip);
    const float length = Length(clip);
    const bool isForwards = direction == ClipDirection::Forwards;
    if (!_loops && !IsActiveAndEnabled())
        return ShowEnd(clip, direction);
    Show(clip, isForwards ? 0 : length);
    // A loop on an inactive object gets this far: it shows its starting picture but gets no tween.
    if (!found || !IsActiveAndEnabled())
        return;
    // Holding `found` keeps the clip alive while the tween runs, even if `_clips` changes.
    const auto show = [this, found](float time) {
        _time = time;
        found->Show(Object(), time);
    };
    // Show has just set `_time` to the starting end, so backwards over 2 seconds runs from 2 to 0.
    // A clip without length is played once, as it has nothing to repeat.
    _playing = Tween::Value([this] { return _time; }, show, isForwards ? length : 0, length)
                   .SetEase(Ease::Linear)
                   .SetLoops(_loops && length > 0 ? kForever : 1)
                   .SetOwner(this);
}

void ClipAnimation::OnEnable() {
    if (_playsOnEnable)
        Play();
}

void ClipAnimation::OnDisable() {
    if (!_loops)
        _playing.Complete();
    Stop();
}

void ClipAnimation::VisitFields(FieldVisitor& fields) {
    fields.Field("clips", _clips);
    fields.Field("playsOnEnable", _playsOnEnable);
    fields.Field("loops", _loops);
    fields.Operation<&ClipAnimation::PlayForwards>("Play", this);
    fields.Operation<&ClipAnimation::PlayBackwards>("PlayBackwards", this);
    fields.Operation<&ClipAnimation::Stop>("Stop", this);
}

} // namespace Engine
