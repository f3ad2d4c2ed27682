#pragma once

// Sounds and music by name:
//
//     Audio::Play("btn_close");
//     _ambience = Audio::Play(map.ambience);   // and later _ambience.Stop();
//     Audio::StartPlaylist("Music_Level");
//
// `SoundBank` tells what is behind the names. Unknown and empty names are silent, and so is everything while there is
// no `AudioDevice`.

#include "engine/audio/Voice.h"

#include <memory>
#include <string>

namespace Engine {

class SoundBank;

class Audio {
public:
    /// One sound of the group; several calls in one frame are heard as one. The delay is game time.
    static Voice Play(const std::string& group, float volume = 1, float delay = 0);
    /// Ends every playing of the group.
    static void Stop(const std::string& group);
    static bool IsPlaying(const std::string& group);
    /// Whether a sound was played since the last frame.
    static bool HasJustPlayed();
    /// Seconds of the group's first sound; 0 when nothing would be heard.
    static float Length(const std::string& group);

    // Music: the songs of one playlist in random order. A song that gives way fades first.
    static void StartPlaylist(const std::string& name);
    /// Ends the song; the playlist stays the current one.
    static void StopPlaylist();
    static void PlayRandomSong();
    /// Empty before the first one.
    static const std::string& CurrentPlaylist();

    // Muted sounds go on unheard, paused ones wait.
    static void MutePlaylists(bool isMuted);
    static bool ArePlaylistsMuted();
    /// Sounds and playlists.
    static void MuteEverything(bool isMuted);
    static void PauseEverything(bool isPaused);

    /// For the host: a frame of game time has passed.
    static void Update(float seconds);
    /// Instead of the one that ships with the game.
    static void SetBank(std::shared_ptr<SoundBank> bank);
};

} // namespace Engine
