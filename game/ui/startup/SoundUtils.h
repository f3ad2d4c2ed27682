#pragma once

#include "game/Forward.h"

#include "engine/audio/Audio.h"

namespace Lexmoor {

/// Music and effects as a whole; switching one leaves the other as it is.
class SoundUtils {
public:
    static void TurnMusicOn() { Audio::MutePlaylists(false); }
    static void TurnMusicOff() { Audio::MutePlaylists(true); }
    static void TurnSfxOn() { MuteSfx(false); }
    static void TurnSfxOff() { MuteSfx(true); }
    static void PauseAudioSources() { Audio::PauseEverything(true); }
    static void UnpauseAudioSources() { Audio::PauseEverything(false); }

private:
    static void MuteSfx(bool isMuted) {
        const bool isMusicMuted = Audio::ArePlaylistsMuted();
        Audio::MuteEverything(isMuted);
        Audio::MutePlaylists(isMusicMuted);
    }
};

} // namespace Lexmoor
