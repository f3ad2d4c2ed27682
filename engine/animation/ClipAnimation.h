#pragma once

// Plays the clips of an object. The first clip is the usual one, which an empty name stands for.
// A missing clip has no length and is never playing. What nobody sees isn't played: a clip on a hidden object, or one
// that is hidden while it plays, shows its end, unless it loops.

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {

enum class ClipDirection { Forwards, Backwards };
ENUM_NAMES(ClipDirection, Forwards, Backwards)

class ClipAnimation : public Component {
public:
    /// From its start, or from its end back.
    void Play(const std::string& clip = {}, ClipDirection direction = ClipDirection::Forwards);
    /// The object stays as it is.
    void Stop() { _playing.Kill(); }
    bool IsPlaying() const { return _playing.IsPlaying(); }

    /// Shows the clip at a time without playing it; also while the object is inactive.
    void Show(const std::string& clip, float time);
    /// Shows the clip's last picture; backwards, its first one.
    void ShowEnd(const std::string& clip = {}, ClipDirection direction = ClipDirection::Forwards);

    /// Where the clip stands that was played or shown last.
    float Time() const { return _time; }
    float Length(const std::string& clip = {}) const;

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void PlayForwards(std::string clip) { Play(clip); }
    void PlayBackwards(std::string clip) { Play(clip, ClipDirection::Backwards); }
    std::shared_ptr<AnimationClip> FindClip(const std::string& name) const;

    std::vector<std::shared_ptr<AnimationClip>> _clips;
    bool _playsOnEnable = false;
    bool _loops = false; // every clip, until it is stopped
    float _time = 0;
    Tween _playing;
};

} // namespace Engine
