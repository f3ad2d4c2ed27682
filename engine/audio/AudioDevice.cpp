/*
 * Wraps SDL_mixer for sounds on numbered channels, one song, and one announcement on a reserved
 * channel. A sound is decoded when it is first needed and kept in _recordings under its pitch,
 * while a song is read from its Sound's bytes as it plays. The constructor sets current once the
 * mixer is open, and callers reach the device through Current, which stays null when that fails.
 * _isPaused is kept so that what begins during a pause starts paused or not at all.
 */
#include "engine/audio/AudioDevice.h"

#include "engine/base/Console.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <vector>

namespace Engine {
namespace {

constexpr int kFrequency = 44100;
constexpr int kSpeakers = 2;
constexpr int kBufferFrames = 1024;
constexpr int kChannels = 32;
constexpr int kAnnouncement = 0; // no other sound takes its channel
/// Sounds that come together must not clip.
constexpr float kSoundVolume = 0.7f;

using Frame = std::array<std::int16_t, kSpeakers>;

AudioDevice* current = nullptr;

int ToMixerVolume(float volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// Reads the bytes in place, so the Sound has to outlive the reader.
SDL_RWops* Open(const Sound& sound) {
    return SDL_RWFromConstMem(sound.Bytes().data(), static_cast<int>(sound.Bytes().size()));
}

void ReportDamage(const Sound& sound) {
    Console::Warning("The sound '" + sound.Name() + "' can't be played: " + Mix_GetError());
}

/// The same recording played `pitch` times as fast.
std::vector<Frame> Resample(const Mix_Chunk& chunk, float pitch) {
    std::vector<Frame> original(chunk.alen / sizeof(Frame));
    std::memcpy(original.data(), chunk.abuf, original.size() * sizeof(Frame));
    std::vector<Frame> frames(static_cast<size_t>(static_cast<float>(original.size()) / pitch));
    for (size_t i = 0; i < frames.size(); ++i) {
        // At pitch 1.5 frame 1 lies at 1.5, halfway between the original frames 1 and 2. Below
        // pitch 1 the end runs past the last pair: of 4 frames at pitch 0.5, frame 7 lies at 3.5,
        // and the original frame 3 serves as both neighbours.
        const float place = static_cast<float>(i) * pitch;
        const size_t from = std::min(static_cast<size_t>(place), original.size() - 1);
        const size_t to = std::min(from + 1, original.size() - 1);
        for (size_t speaker = 0; speaker < kSpeakers; ++speaker) {
            const float a = original[from][speaker], b = original[to][speaker];
            frames[i][speaker] = static_cast<std::int16_t>(a + (b - a) * (place - static_cast<float>(from)));
        }
    }
    return frames;
}

} // namespace

struct AudioDevice::Recording {
    explicit Recording(Mix_Chunk* chunk) : chunk(chunk) {}
    ~Recording() { Mix_FreeChunk(chunk); }

    // Mix_QuickLoad_RAW doesn't copy the samples, so frames must stay unchanged as long as the new
    // chunk is in use. The old chunk is freed after Resample has read it.
    void SetPitch(float pitch) {
        frames = Resample(*chunk, pitch);
        Mix_FreeChunk(chunk);
        chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(frames.data()),
                                  static_cast<Uint32>(frames.size() * sizeof(Frame)));
    }

    Mix_Chunk* chunk;
    std::vector<Frame> frames; // the chunk's samples after `SetPitch`
};

struct AudioDevice::Song {
    Song(std::shared_ptr<Sound> sound, Mix_Music* music) : sound(std::move(sound)), music(music) {}
    // Runs before the members go, so the music is freed before the bytes it reads from.
    ~Song() { Mix_FreeMusic(music); }

    std::shared_ptr<Sound> sound; // is read while it plays
    Mix_Music* music;
};

AudioDevice::AudioDevice() {
    _isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (!_isOpen || Mix_OpenAudioDevice(kFrequency, AUDIO_S16SYS, kSpeakers, kBufferFrames, nullptr, 0) != 0) {
        Console::Info(std::string("There is no sound: ") + SDL_GetError());
        return;
    }
    Mix_AllocateChannels(kChannels);
    // Keeps the announcement's channel out of Mix_PlayChannel's search for a free one.
    Mix_ReserveChannels(kAnnouncement + 1);
    current = this;
}

AudioDevice::~AudioDevice() {
    if (current == this) {
        current = nullptr;
        // Playback ends first, and the song and the chunks are freed while the mixer is still
        // open.
        Mix_HaltChannel(-1);
        _song = nullptr;
        _recordings.clear();
        Mix_CloseAudio();
    }
    if (_isOpen)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

AudioDevice* AudioDevice::Current() { return current; }

AudioDevice::Recording* AudioDevice::Decode(const std::shared_ptr<Sound>& sound, float pitch) {
    const auto [place, isNew] = _recordings.try_emplace({sound, pitch});
    // A failed decoding stays in the map as null, so the damage is reported once per pitch and not
    // tried again.
    if (isNew) {
        if (Mix_Chunk* chunk = Mix_LoadWAV_RW(Open(*sound), 1))
            place->second = std::make_unique<Recording>(chunk);
        else
            ReportDamage(*sound);
        if (place->second && pitch != 1 && pitch > 0)
            place->second->SetPitch(pitch);
    }
    return place->second.get();
}

int AudioDevice::Play(const std::shared_ptr<Sound>& sound, float pitch, bool isLooped, float volume) {
    if (_isPaused && !isLooped)
        return -1; // at the end of the pause all would sound at once
    Recording* recording = Decode(sound, pitch);
    const int channel = recording ? Mix_PlayChannel(-1, recording->chunk, isLooped ? -1 : 0) : -1;
    if (channel < 0)
        return channel;
    // A channel keeps the volume of its last sound, so it is set anew for each play.
    SetVolume(channel, volume);
    if (_isPaused)
        Mix_Pause(channel);
    return channel;
}

void AudioDevice::Stop(int channel) { Mix_HaltChannel(channel); }

bool AudioDevice::IsPlaying(int channel) const { return Mix_Playing(channel) != 0; }

// At volume 1 this gives 0.7 * 128 = 89.6, rounded to 90.
void AudioDevice::SetVolume(int channel, float volume) { Mix_Volume(channel, ToMixerVolume(kSoundVolume * volume)); }

float AudioDevice::SecondsOf(const std::shared_ptr<Sound>& sound, float pitch) {
    const Recording* recording = Decode(sound, pitch);
    // 88200 frames last 2 seconds; at pitch 2 there are 44100 left, which last 1.
    return recording ? static_cast<float>(recording->chunk->alen / sizeof(Frame)) / kFrequency : 0;
}

bool AudioDevice::PlaySong(std::shared_ptr<Sound> song, float volume) {
    _song = nullptr;
    Mix_Music* music = Mix_LoadMUS_RW(Open(*song), 1);
    if (!music) {
        ReportDamage(*song);
        return false;
    }
    _song = std::make_unique<Song>(std::move(song), music);
    SetSongVolume(volume);
    // Plays once through; then IsSongPlaying turns false and Audio::Update can pick the next song.
    Mix_PlayMusic(music, 1);
    if (_isPaused)
        Mix_PauseMusic();
    return true;
}

void AudioDevice::StopSong() { _song = nullptr; }

// A paused song still counts as playing, so a pause doesn't bring on the next one.
bool AudioDevice::IsSongPlaying() const { return Mix_PlayingMusic() != 0; }

void AudioDevice::SetSongVolume(float volume) { Mix_VolumeMusic(ToMixerVolume(volume)); }

void AudioDevice::Announce(const std::shared_ptr<Sound>& sound) {
    if (const Recording* recording = Decode(sound, 1)) {
        Mix_PlayChannel(kAnnouncement, recording->chunk, 0);
        SetVolume(kAnnouncement, 1);
    }
}

void AudioDevice::SetAnnouncementPaused(bool isPaused) {
    isPaused ? Mix_Pause(kAnnouncement) : Mix_Resume(kAnnouncement);
}

void AudioDevice::StopAnnouncement() { Mix_HaltChannel(kAnnouncement); }

void AudioDevice::SetPaused(bool isPaused) {
    _isPaused = isPaused;
    for (int channel = kAnnouncement + 1; channel < kChannels; ++channel)
        isPaused ? Mix_Pause(channel) : Mix_Resume(channel);
    isPaused ? Mix_PauseMusic() : Mix_ResumeMusic();
}

} // namespace Engine
