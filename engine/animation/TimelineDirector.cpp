/*
 * Plays a timeline by letting a linear tween lead _time to the end. Run starts that tween, MoveTo
 * takes its steps, shows the tracks and then passes the marks between the old and the new time,
 * and End either loops or reports the stop. Changing the time while playing replaces the tween, so
 * the code after a callback must not assume that the same run goes on.
 */
#include "engine/animation/TimelineDirector.h"

#include "engine/base/Console.h"
#include "engine/base/Fields.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

/// Calls `visit` for every track that is to be heard and does something.
void ForEachAudible(std::vector<TimelineTrack>& tracks, const std::function<void(TimelineTrack&)>& visit) {
    for (size_t i = 0; i < tracks.size(); ++i) {
        // Muting a group silences everything inside it.
        if (tracks[i].isMuted)
            continue;
        if (tracks[i].IsGroup())
            ForEachAudible(tracks[i].tracks, visit);
        else
            visit(tracks[i]);
    }
}

// Muted tracks are included. The pointers reach into the vectors and go stale once these are
// changed or cleared.
void CollectOutputs(std::vector<TimelineTrack>& tracks, std::vector<TimelineTrack*>& outputs) {
    for (TimelineTrack& track : tracks) {
        if (track.IsGroup())
            CollectOutputs(track.tracks, outputs);
        else
            outputs.push_back(&track);
    }
}

/// None once the bound object is gone: what was meant for it is nobody else's.
SceneObject* ObjectOf(const TimelineTrack& track, SceneObject& player) {
    return track.bound || track.bound.IsDestroyed() ? track.bound.Get() : FindTracked(player, track.object);
}

} // namespace

void TimelineDirector::SetAsset(std::shared_ptr<Timeline> asset) {
    // Stopping comes first, so listeners of `stopped` still find the old asset. Clearing the
    // tracks then drops their bindings and muting too.
    Stop();
    _asset = std::move(asset);
    _tracks.clear();
}

std::vector<TimelineTrack>& TimelineDirector::Tracks() {
    // The asset's tracks are copied on first use, which keeps changes out of the shared asset.
    if (_tracks.empty() && _asset)
        _tracks = _asset->Tracks();
    return _tracks;
}

std::vector<TimelineTrack*> TimelineDirector::OutputTracks() {
    std::vector<TimelineTrack*> outputs;
    CollectOutputs(Tracks(), outputs);
    return outputs;
}

TimelineTrack* TimelineDirector::FindOutputTrack(std::string_view name) {
    for (TimelineTrack* track : OutputTracks())
        if (track->name == name)
            return track;
    return nullptr;
}

void TimelineDirector::SetTime(double time) {
    _time = time;
    // Otherwise a Play after the end would start at 0 instead of at the time set here.
    _hasEnded = false;
    if (_isPlaying)
        Run();
}

void TimelineDirector::Play() {
    if (_isPlaying)
        return;
    if (std::exchange(_hasEnded, false))
        _time = 0;
    _isPlaying = true;
    Run();
}

/// Leads the time from where it is to the end.
void TimelineDirector::Run() {
    _isAtStart = true;
    _run.Kill();
    // The remaining seconds are also the tween's length, so time runs at its natural pace: from 1
    // to a duration of 4 takes 3 seconds.
    _run = Tween::Value([this] { return _time; }, [this](double time) { MoveTo(time); }, Duration(),
                        static_cast<float>(Duration() - _time))
               .SetEase(Ease::Linear)
               .SetOwner(this)
               .OnComplete([this] { End(); });
    if (_isUnscaled)
        _run.SetUnscaled();
    // The run waits for OnEnable to resume it.
    if (!IsActiveAndEnabled())
        _run.Pause();
}

void TimelineDirector::MoveTo(double time) {
    const double from = std::exchange(_time, time);
    // The picture comes before the marks, so an operation finds its objects as they are at this
    // time.
    Evaluate();
    PassMarks(from, time);
}

void TimelineDirector::PassMarks(double from, double to) {
    struct Passed {
        TimelineMark mark;
        Ref<SceneObject> object;
    };
    // Marks are copied before the first call, because an operation may change the tracks being
    // walked.
    std::vector<Passed> passed;
    const bool isAtStart = std::exchange(_isAtStart, false);
    ForEachAudible(Tracks(), [&](TimelineTrack& track) {
        for (const TimelineMark& mark : track.marks)
            if ((mark.time > from || (isAtStart && mark.time == from)) && mark.time <= to)
                passed.push_back({mark, ObjectOf(track, Object())});
    });
    std::sort(passed.begin(), passed.end(), [](const Passed& a, const Passed& b) { return a.mark.time < b.mark.time; });

    // A mark that calls SetTime puts a new, active tween into _run. This copy still refers to the
    // run that the marks belong to.
    const Tween run = _run;
    for (const Passed& each : passed) {
        if (!run.IsActive()) // a mark has stopped or moved the timeline
            return;
        Guard([&] {
            if (each.object)
                each.mark.Call(*each.object);
            else if (!each.mark.operation.empty())
                Console::Warning("The timeline on '" + Name() + "' finds no object for its call of '" +
                                 each.mark.operation + "'.");
            // Listeners hear of the mark even if no object was found for it.
            marked.Raise(each.mark);
        });
    }
}

void TimelineDirector::End() {
    // A loop without length would restart endlessly. Run makes marks at 0 count again in the new
    // round.
    if (_loops && Duration() > 0) {
        _time = 0;
        return Run();
    }
    // The state is settled before the event, so a listener may call Play and start from 0.
    _isPlaying = false;
    _hasEnded = true;
    _time = Duration(); // free of rounding: others compare them
    stopped.Raise(*this);
}

void TimelineDirector::Pause() {
    _isPlaying = false;
    _run.Kill();
}

void TimelineDirector::Stop() {
    // Stopping an idle director rewinds it without raising `stopped`.
    const bool wasPlaying = std::exchange(_isPlaying, false);
    _run.Kill();
    _time = 0;
    _hasEnded = false;
    if (wasPlaying)
        stopped.Raise(*this);
}

void TimelineDirector::Evaluate() {
    ForEachAudible(Tracks(),
                   [&](TimelineTrack& track) { track.Show(ObjectOf(track, Object()), static_cast<float>(_time)); });
}

void TimelineDirector::OnEnable() {
    // A run paused by OnDisable goes on from where it was, and the Play below then does nothing
    // because _isPlaying is still set.
    _run.Play();
    if (_playsOnEnable)
        Play();
}

void TimelineDirector::VisitFields(FieldVisitor& fields) {
    fields.Field("timeline", _asset);
    fields.Field("playsOnEnable", _playsOnEnable);
    fields.Field("loops", _loops);
    fields.Field("stopped", stopped);
    fields.Operation<&TimelineDirector::Play>("Play", this);
    fields.Operation<&TimelineDirector::Pause>("Pause", this);
    fields.Operation<&TimelineDirector::Stop>("Stop", this);
}

} // namespace Engine
