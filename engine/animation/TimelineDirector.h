#pragma once

// Plays a timeline on the object and what lies below it.
//
// At its end it holds the last picture and the time stays equal to the duration; it no longer plays then. `stopped`
// tells of this end and of a `Stop` that interrupts playing, and of nothing else. While the object is inactive, time
// stands still. A timeline that loops has no end: it begins again at 0 until it is paused or stopped.

#include "engine/animation/Timeline.h"
#include "engine/animation/Tween.h"
#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string_view>
#include <vector>

namespace Engine {

class TimelineDirector : public Component {
public:
    BoundEvent<TimelineDirector&> stopped;
    /// Playing came by a mark.
    Event<const TimelineMark&> marked;

    const std::shared_ptr<Timeline>& Asset() const { return _asset; }
    void SetAsset(std::shared_ptr<Timeline> asset);

    /// Seconds. Setting it shows nothing yet and calls no marks.
    double Time() const { return _time; }
    void SetTime(double time);
    double Duration() const { return _asset ? _asset->Duration() : 0; }

    /// From the present time; from the beginning when the last playing came to its end.
    void Play();
    void Pause();
    /// Ends playing and goes back to the beginning; what is shown stays.
    void Stop();
    /// Shows the timeline as it is at the present time.
    void Evaluate();
    bool IsPlaying() const { return _isPlaying; }
    void SetLoops(bool loops) { _loops = loops; }
    /// Runs on while the game is paused.
    void SetUnscaled() { _isUnscaled = true; }

    /// The outermost tracks. They are this director's own: muting or binding one touches no other director.
    std::vector<TimelineTrack>& Tracks();
    /// The tracks that do something, groups not counted, in their order.
    std::vector<TimelineTrack*> OutputTracks();
    /// The first of these with the name.
    TimelineTrack* FindOutputTrack(std::string_view name);

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override { _run.Pause(); }

private:
    void Run();
    void MoveTo(double time);
    void PassMarks(double from, double to);
    void End();

    std::shared_ptr<Timeline> _asset;
    std::vector<TimelineTrack> _tracks;
    double _time = 0;
    bool _playsOnEnable = false;
    bool _loops = false;
    bool _isUnscaled = false;
    bool _isPlaying = false;
    bool _hasEnded = false;
    bool _isAtStart = false; // marks of the very first moment are still to come
    Tween _run;
};

} // namespace Engine
