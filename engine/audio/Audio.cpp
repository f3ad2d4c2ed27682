/*
 * Plays sounds and songs by name: names are looked up in a bank, and what is heard runs on the
 * audio device. One static Player holds the shared state, and a caller's Voice can still hold a
 * Voice::State after the list has dropped it. The list isn't told when a channel falls silent, so
 * Sweep asks the device and drops what has ended. Audio::Update has to run every frame: it starts
 * delayed voices, moves a fade along and picks the next song.
 */
#include "engine/audio/Audio.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/Register.h"
#include "engine/audio/SoundBank.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <optional>
#include <random>
#include <vector>

namespace Engine {

struct Voice::State {
    const SoundGroup& group; // kept by the bank
    float volume;
    float delay;
    // Stays -1 while the delay runs, and Update takes that as the sign that the voice has yet to
    // begin.
    int channel = -1;
    bool isOver = false;
    bool isNew = false; // began in this frame
};

namespace {

constexpr float kFadeSeconds = 0.6f;

struct Player {
    std::shared_ptr<SoundBank> bank;
    std::vector<std::shared_ptr<Voice::State>> voices; // oldest first
    std::string playlist;
    bool isMusicOn = false;
    float fadeLeft = 0; // seconds until the song that is on gives way
    bool hasJustPlayed = false;
    bool areSoundsMuted = false;
    bool arePlaylistsMuted = false;
};

Player& ThePlayer() {
    static Player player;
    return player;
}

const SoundBank& Bank() {
    auto& bank = ThePlayer().bank;
    if (!bank) {
        RegisterAudio(Registry::Current());
        bank = SoundBank::OfAllFeatures();
    }
    return *bank;
}

/// Not the game's shared generator: what others draw from it must not depend on what is heard.
size_t RandomIndex(size_t count) {
    static Random random(static_cast<std::int32_t>(std::random_device()()));
    return static_cast<size_t>(random.Range(0, static_cast<std::int32_t>(count)));
}

// A waiting voice has no channel, and -1 would halt every channel of the mixer. One that is over
// is left alone too, since its channel may by now carry another sound.
void End(Voice::State& voice) {
    if (!voice.isOver && voice.channel >= 0)
        if (AudioDevice* device = AudioDevice::Current())
            device->Stop(voice.channel);
    voice.isOver = true;
}

/// Forgets the voices that have ended by themselves.
void Sweep() {
    const AudioDevice* device = AudioDevice::Current();
    auto& voices = ThePlayer().voices;
    for (const auto& voice : voices)
        if (!device || (voice->channel >= 0 && !device->IsPlaying(voice->channel)))
            voice->isOver = true;
    std::erase_if(voices, [](const auto& voice) { return voice->isOver; });
}

// Needs a device and a group with sounds. Play checks both, and without a device Sweep has emptied
// the list before Update gets here.
void Begin(Voice::State& voice) {
    const auto& sounds = voice.group.sounds;
    const float volume = ThePlayer().areSoundsMuted ? 0 : voice.volume;
    voice.channel = AudioDevice::Current()->Play(sounds[RandomIndex(sounds.size())], voice.group.pitch,
                                                 voice.group.isLooped, volume);
    voice.isOver = voice.channel < 0;
    // The mixer may hand out a channel whose sound ended after the last Sweep. The old voice would
    // then look alive again, and stopping it would cut off the new sound.
    for (const auto& other : ThePlayer().voices) // whoever had the channel before has ended
        if (other.get() != &voice && other->channel == voice.channel && voice.channel >= 0)
            other->isOver = true;
}

std::vector<std::shared_ptr<Voice::State>> VoicesOf(const std::string& group) {
    Sweep();
    std::vector<std::shared_ptr<Voice::State>> voices;
    for (const auto& voice : ThePlayer().voices)
        if (voice->group.name == group)
            voices.push_back(voice);
    return voices;
}

float SongVolume() {
    const Playlist* playlist = Bank().FindPlaylist(ThePlayer().playlist);
    return playlist && !ThePlayer().arePlaylistsMuted ? playlist->volume : 0;
}

// Starts a fade unless one is running, which keeps its time left. With no song, or one at volume
// 0, there is nothing to fade, so the song stops at once and fadeLeft is 0.
void FadeSong() {
    AudioDevice* device = AudioDevice::Current();
    float& left = ThePlayer().fadeLeft;
    if (!device || !device->IsSongPlaying() || SongVolume() <= 0)
        left = 0;
    else if (left <= 0)
        left = kFadeSeconds;
    if (device && left <= 0)
        device->StopSong();
}

void BeginSong(const Playlist& playlist) {
    // A song that can't be played turns the music off, so Update doesn't try again each frame.
    if (AudioDevice* device = AudioDevice::Current())
        ThePlayer().isMusicOn = device->PlaySong(playlist.songs[RandomIndex(playlist.songs.size())], SongVolume());
}

} // namespace

bool Voice::IsAlive() const {
    Sweep();
    return _state && !_state->isOver;
}

void Voice::Stop() const {
    Sweep();
    if (_state)
        End(*_state);
}

// --- Sounds ----------------------------------------------------------------------------------------------------------

Voice Audio::Play(const std::string& name, float volume, float delay) {
    const SoundGroup* group = AudioDevice::Current() ? Bank().FindGroup(name) : nullptr;
    if (!group || group->sounds.empty())
        return {};
    const auto others = VoicesOf(name);
    // A second call without delay in the same frame gets the first one's voice, and its own volume
    // is ignored.
    if (const auto twin = std::ranges::find_if(others, &Voice::State::isNew); delay <= 0 && twin != others.end())
        return Voice(*twin);
    // Waiting voices count as well. With a limit of 2 and two voices alive, a third call ends the
    // older one.
    if (group->limit > 0 && others.size() >= static_cast<size_t>(group->limit))
        End(*others.front());
    const auto voice = std::make_shared<Voice::State>(*group, volume * group->volume, delay);
    if (delay <= 0) {
        Begin(*voice);
        voice->isNew = true;
    }
    ThePlayer().voices.push_back(voice);
    ThePlayer().hasJustPlayed = true;
    return Voice(voice);
}

void Audio::Stop(const std::string& group) {
    for (const auto& voice : VoicesOf(group))
        End(*voice);
}

bool Audio::IsPlaying(const std::string& group) { return !VoicesOf(group).empty(); }

bool Audio::HasJustPlayed() { return ThePlayer().hasJustPlayed; }

float Audio::Length(const std::string& name) {
    const SoundGroup* group = AudioDevice::Current() ? Bank().FindGroup(name) : nullptr;
    return group && !group->sounds.empty() ? AudioDevice::Current()->SecondsOf(group->sounds[0], group->pitch) : 0;
}

// --- Music -----------------------------------------------------------------------------------------------------------

void Audio::StartPlaylist(const std::string& name) {
    if (!Bank().FindPlaylist(name))
        return;
    // Has to come before the name changes, because FadeSong judges the old song by the current
    // playlist's volume.
    StopPlaylist();
    ThePlayer().playlist = name;
    PlayRandomSong();
}

void Audio::StopPlaylist() {
    ThePlayer().isMusicOn = false;
    FadeSong();
}

void Audio::PlayRandomSong() {
    const Playlist* playlist = Bank().FindPlaylist(ThePlayer().playlist);
    if (!playlist || playlist->songs.empty())
        return;
    FadeSong();
    if (ThePlayer().fadeLeft > 0)
        ThePlayer().isMusicOn = true; // it begins when the old song is gone
    else
        BeginSong(*playlist);
}

const std::string& Audio::CurrentPlaylist() { return ThePlayer().playlist; }

// --- Switches --------------------------------------------------------------------------------------------------------

void Audio::MutePlaylists(bool isMuted) {
    ThePlayer().arePlaylistsMuted = isMuted;
    if (AudioDevice* device = AudioDevice::Current())
        device->SetSongVolume(SongVolume());
}

bool Audio::ArePlaylistsMuted() { return ThePlayer().arePlaylistsMuted; }

void Audio::MuteEverything(bool isMuted) {
    MutePlaylists(isMuted);
    ThePlayer().areSoundsMuted = isMuted;
    // Drops all voices when there is no device, so the loop below can use it unchecked. Waiting
    // voices get their volume in Begin.
    Sweep();
    for (const auto& voice : ThePlayer().voices)
        if (voice->channel >= 0)
            AudioDevice::Current()->SetVolume(voice->channel, isMuted ? 0 : voice->volume);
}

void Audio::PauseEverything(bool isPaused) {
    if (AudioDevice* device = AudioDevice::Current())
        device->SetPaused(isPaused);
}

void Audio::Update(float seconds) {
    ThePlayer().hasJustPlayed = false;
    Sweep();
    const auto voices = ThePlayer().voices;
    for (const auto& voice : voices)
        voice->isNew = false;
    // With a delay of 0.05 and frames of 0.02 the rest goes 0.03, 0.01, -0.01, so the voice begins
    // in the third frame.
    for (const auto& voice : voices)
        if (voice->channel < 0 && (voice->delay -= seconds) <= 0)
            Begin(*voice);
    AudioDevice* device = AudioDevice::Current();
    if (float& left = ThePlayer().fadeLeft; device && left > 0) {
        left -= seconds;
        if (left > 0)
            device->SetSongVolume(SongVolume() * left / kFadeSeconds);
        else
            device->StopSong();
    }
    // Reached both when a song has run out and when a fade has just ended, so the next song begins
    // in that same frame.
    if (device && ThePlayer().isMusicOn && !device->IsSongPlaying())
        PlayRandomSong();
}

// Voices refer to groups inside the old bank, so they are ended and dropped before it is let go.
// After null, Bank builds a new one on the next lookup.
void Audio::SetBank(std::shared_ptr<SoundBank> bank) {
    for (const auto& voice : ThePlayer().voices)
        End(*voice);
    ThePlayer().voices.clear();
    ThePlayer().bank = std::move(bank);
}

} // namespace Engine
