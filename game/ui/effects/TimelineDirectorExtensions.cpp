/*
 * Moves, plays, mutes and binds timelines, finding tracks by name or index. Showing a moment goes
 * through `Show`, which sets the time and then evaluates. Marks and bindings are looked up among
 * the output tracks, groups among the root tracks. Nothing is kept here: mutes and bindings are
 * written to the director's tracks and stay there for later calls, so playing one group affects
 * what a later `Play` shows.
 */
#include "game/ui/effects/TimelineDirectorExtensions.h"

#include "framework/core/logging/Log.h"

namespace Lexmoor {
namespace {

// The time has to be set first, as `Evaluate` works on the director's current time.
void Show(TimelineDirector& director, double time) {
    director.SetTime(time);
    director.Evaluate();
}

} // namespace

// Evaluates before `Stop`, so the effect of stopping comes last. `Reset2` does the reverse, and
// there the evaluated moment comes last.
void TimelineDirectorExtensions::Reset(TimelineDirector& director, double time) {
    Show(director, time);
    director.Stop();
}

void TimelineDirectorExtensions::Reset2(TimelineDirector& director, double time) {
    director.Stop();
    Show(director, time);
}

void TimelineDirectorExtensions::End(TimelineDirector& director) { Reset(director, director.Duration()); }

// Without `force` the new time isn't evaluated here but left to the playing.
void TimelineDirectorExtensions::Play(TimelineDirector& director, double startTime, bool force) {
    director.SetTime(startTime);
    if (force)
        director.Evaluate();
    director.Play();
}

// Ends in one of three ways. With no unmuted track of the name, `start` stays empty, and the
// director plays from its current time after a log. With a track but no such mark, it plays from
// 0. Otherwise the last match counts: marks "win" at 2 and 3.5 start it at 3.5.
void TimelineDirectorExtensions::Play(TimelineDirector& director, const std::string& markerTrackName,
                                      const std::string& markerClipName) {
    std::optional<double> start;
    for (const TimelineTrack* track : director.OutputTracks()) {
        if (track->isMuted || track->name != markerTrackName)
            continue;
        // Marks the track as found, yet keeps a time that an earlier track of the same name has
        // given.
        start = start.value_or(0);
        for (const TimelineMark& mark : track->marks)
            if (mark.name == markerClipName)
                start = mark.time;
    }
    if (start)
        return Play(director, *start, true);
    Log::e("No track name " + markerTrackName + " found !");
    director.Play();
}

void TimelineDirectorExtensions::PlayGroup(TimelineDirector& director, const std::string& groupName) {
    // Checked before any mute changes, so an unknown group leaves the timeline untouched and not
    // playing.
    if (!GetGroupTrack(director, groupName))
        return;
    // Only names are compared here, so a plain root track that shares the group's name is unmuted
    // too. "Markers" keeps whatever mute it has.
    for (TimelineTrack& track : director.Tracks())
        if (track.name != "Markers")
            track.isMuted = track.name != groupName;
    director.Play();
}

// A missing, muted or empty track is logged, and the moment 0 is shown all the same.
void TimelineDirectorExtensions::JumpTo(TimelineDirector& director, const std::string& markerTrackName) {
    const TimelineTrack* track = GetOutputTrack(director, markerTrackName);
    double time = 0;
    if (!track)
        Log::e("Can not find track " + markerTrackName);
    else if (track->isMuted)
        Log::e("track " + markerTrackName + " is mute now");
    else if (track->marks.empty())
        Log::e("Clip in " + markerTrackName + " is null");
    else
        time = track->marks.front().time;
    Show(director, time);
}

// Logs nothing when the track or mark is missing, and shows 0. Takes the first match, where `Play`
// takes the last: with marks "a" at 1 and 2, this shows 1 and `Play` starts at 2.
void TimelineDirectorExtensions::JumpTo(TimelineDirector& director, const std::string& markerTrackName,
                                        const std::string& markerClipName) {
    double time = 0;
    if (const TimelineTrack* track = GetOutputTrack(director, markerTrackName); !IsNullOrMute(track))
        if (const auto mark = std::ranges::find(track->marks, markerClipName, &TimelineMark::name);
            mark != track->marks.end())
            time = mark->time;
    Show(director, time);
}

TimelineTrack* TimelineDirectorExtensions::GetOutputTrack(TimelineDirector& director, const std::string& trackName) {
    return director.FindOutputTrack(trackName);
}

// The index counts output tracks, not root tracks; one past the end gives null.
TimelineTrack* TimelineDirectorExtensions::GetOutputTrack(TimelineDirector& director, size_t trackIndex) {
    const auto tracks = director.OutputTracks();
    return trackIndex < tracks.size() ? tracks[trackIndex] : nullptr;
}

// Looks at root tracks only, not inside groups. The pointer leads into the director's own vector,
// so it is valid only while that vector keeps its elements in place.
TimelineTrack* TimelineDirectorExtensions::GetGroupTrack(TimelineDirector& director, const std::string& groupName) {
    for (TimelineTrack& track : director.Tracks())
        if (track.IsGroup() && track.name == groupName)
            return &track;
    return nullptr;
}

// An index out of range is passed over without a log. A null object is written as it is, which
// clears the binding.
void TimelineDirectorExtensions::Bind(TimelineDirector& director, size_t trackIndex, SceneObject* objectToBind) {
    if (!director.Asset())
        Log::e("Can't load timeline " + director.Name());
    else if (TimelineTrack* track = GetOutputTrack(director, trackIndex))
        track->bound = objectToBind;
}

void TimelineDirectorExtensions::Bind(TimelineDirector& director, const std::string& trackName,
                                      SceneObject* objectToBind) {
    if (TimelineTrack* track = GetOutputTrack(director, trackName))
        track->bound = objectToBind;
    else
        Log::e("Track " + trackName + " not found..");
}

// Pairs the lists by position: indices {2, 0} with objects {a, b} give a to track 2 and b to track
// 0. Lists of different sizes bind nothing, while a single bad index is logged and the others are
// still bound. For a repeated index the last object wins.
void TimelineDirectorExtensions::Bind(TimelineDirector& director, const std::vector<size_t>& trackIndices,
                                      const std::vector<SceneObject*>& objectsToBind) {
    if (trackIndices.size() != objectsToBind.size())
        return Log::e("Input data error, can't bind..");
    const auto tracks = director.OutputTracks();
    for (size_t i = 0; i < trackIndices.size(); ++i) {
        if (trackIndices[i] < tracks.size())
            tracks[trackIndices[i]]->bound = objectsToBind[i];
        else
            Log::e("Can't get output track at " + std::to_string(trackIndices[i]) + " since there are only " +
                   std::to_string(tracks.size()) + " tracks");
    }
}

void TimelineDirectorExtensions::MuteTrack(TimelineTrack* track, bool muteOrUnmute) {
    if (track)
        track->isMuted = muteOrUnmute;
    else
        Log::e("Can't find track");
}

void TimelineDirectorExtensions::MuteTrack(TimelineDirector& director, const std::string& trackName,
                                           bool muteOrUnmute) {
    if (TimelineTrack* track = GetOutputTrack(director, trackName))
        track->isMuted = muteOrUnmute;
    else
        Log::e("Can't find track " + trackName);
}

void TimelineDirectorExtensions::MuteTrack(TimelineDirector& director, size_t trackIndex, bool muteOrUnmute) {
    if (TimelineTrack* track = GetOutputTrack(director, trackIndex))
        track->isMuted = muteOrUnmute;
    else
        Log::e("Can't get track index " + std::to_string(trackIndex));
}

// Sets every root track, so an unknown group name gives them all the last argument, save the
// marker group. With "Win", false and true, the group "Win" is heard, a group "Lose" is muted and
// "MarkerTrack" stays on.
void TimelineDirectorExtensions::MuteGroup(TimelineDirector& director, const std::string& groupName, bool muteOrUnmute,
                                           bool muteOrUnmuteLeftTrack) {
    if (!director.Asset())
        return Log::e("Mute group fail rootTrack is null");
    for (TimelineTrack& track : director.Tracks()) {
        // Tested first, so it holds even when "MarkerTrack" is the group asked for. A plain track
        // of that name isn't exempt.
        if (track.IsGroup() && track.name == "MarkerTrack")
            track.isMuted = false;
        else
            track.isMuted = track.IsGroup() && track.name == groupName ? muteOrUnmute : muteOrUnmuteLeftTrack;
    }
}

} // namespace Lexmoor
