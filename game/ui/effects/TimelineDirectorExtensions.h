#pragma once

// Ways to play a timeline from a mark, or in one of its variants. What can't be found is logged.
// A timeline calls the game through its marks' operations (TimelineTrack.h).

#include "game/Forward.h"

#include "engine/animation/TimelineDirector.h"

namespace Lexmoor {

class TimelineDirectorExtensions {
public:
    // Show a moment, and stop.
    static void Reset(TimelineDirector& director, double time = 0);
    static void Reset2(TimelineDirector& director, double time = 0);
    static void End(TimelineDirector& director);

    /// `force` shows the start at once.
    static void Play(TimelineDirector& director, double startTime, bool force = false);
    /// From the last mark of that name on the tracks of that name.
    static void Play(TimelineDirector& director, const std::string& markerTrackName, const std::string& markerClipName);
    /// Mutes all else but the track "Markers".
    static void PlayGroup(TimelineDirector& director, const std::string& groupName);

    // Show the first mark of a track, or its first of a name; the start when there is none.
    static void JumpTo(TimelineDirector& director, const std::string& markerTrackName);
    static void JumpTo(TimelineDirector& director, const std::string& markerTrackName,
                       const std::string& markerClipName);

    static TimelineTrack* GetOutputTrack(TimelineDirector& director, const std::string& trackName);
    static TimelineTrack* GetOutputTrack(TimelineDirector& director, size_t trackIndex);
    static TimelineTrack* GetGroupTrack(TimelineDirector& director, const std::string& groupName);
    static std::vector<TimelineTrack>& GetRootTracks(TimelineDirector& director) { return director.Tracks(); }
    static bool IsNullOrMute(const TimelineTrack* track) { return !track || track->isMuted; }

    // Give output tracks the objects that they move.
    static void Bind(TimelineDirector& director, size_t trackIndex, SceneObject* objectToBind);
    static void Bind(TimelineDirector& director, const std::string& trackName, SceneObject* objectToBind);
    static void Bind(TimelineDirector& director, const std::vector<size_t>& trackIndices,
                     const std::vector<SceneObject*>& objectsToBind);

    static void MuteTrack(TimelineTrack* track, bool muteOrUnmute);
    static void MuteTrack(TimelineDirector& director, const std::string& trackName, bool muteOrUnmute);
    static void MuteTrack(TimelineDirector& director, size_t trackIndex, bool muteOrUnmute);
    /// The last argument is for all other root tracks. A group "MarkerTrack" is never muted.
    static void MuteGroup(TimelineDirector& director, const std::string& groupName, bool muteOrUnmute,
                          bool muteOrUnmuteLeftTrack);
};

} // namespace Lexmoor
