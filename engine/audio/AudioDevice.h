#pragma once

// The loudspeaker. The host opens one; a run without it, or a machine without sound, is silent.

#include "engine/audio/Sound.h"

#include <map>
#include <memory>
#include <utility>

namespace Engine {

class AudioDevice {
public:
    AudioDevice();
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

    /// None when no device could be opened.
    static AudioDevice* Current();

    // Sounds run on channels. Volumes go from 0 to 1.
    /// The channel; -1 when all are busy or the sound is damaged.
    int Play(const std::shared_ptr<Sound>& sound, float pitch, bool isLooped, float volume);
    void Stop(int channel);
    bool IsPlaying(int channel) const;
    void SetVolume(int channel, float volume);
    float SecondsOf(const std::shared_ptr<Sound>& sound, float pitch);

    // One song at a time.
    /// False when the song is damaged.
    bool PlaySong(std::shared_ptr<Sound> song, float volume);
    void StopSong();
    bool IsSongPlaying() const;
    void SetSongVolume(float volume);

    // One announcement at a time, which is heard while everything else is paused.
    void Announce(const std::shared_ptr<Sound>& sound);
    void SetAnnouncementPaused(bool isPaused);
    void StopAnnouncement();

    /// Everything but the announcement, also what begins meanwhile.
    void SetPaused(bool isPaused);
    bool IsPaused() const { return _isPaused; }

private:
    struct Recording;
    struct Song;

    Recording* Decode(const std::shared_ptr<Sound>& sound, float pitch);

    std::map<std::pair<std::shared_ptr<Sound>, float>, std::unique_ptr<Recording>> _recordings;
    std::unique_ptr<Song> _song;
    bool _isOpen = false;
    bool _isPaused = false;
};

} // namespace Engine
