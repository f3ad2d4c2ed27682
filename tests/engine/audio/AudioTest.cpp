/*
 * Plays sounds through the static Audio functions on SDL's dummy driver and checks voices,
 * channels and playlists. Two clocks are at work: game time moves only with Audio::Update, while
 * the playing of samples takes real time and is held still except where a test lets it pass. The
 * fixture registers the classes, opens the device and then sets a small bank, and it clears the
 * playlist and the bank again because Audio keeps them between tests.
 */
#include "tests/support/Warnings.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/Register.h"
#include "engine/audio/SoundBank.h"

#include <gtest/gtest.h>

#include <SDL.h>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <memory>
#include <thread>
#include <vector>

using namespace Engine;

namespace {

// The groups differ in what the tests need: a lower pitch, a loop, a limit of two and a group
// without sounds. A single sound or song may be written without list brackets. The song of "Menu"
// is no file but the one that the fixture puts in with Override.
constexpr const char* kBank = R"(
SoundBank {
    groups: [
        { name: "tap", sounds: ["sounds/tap", "sounds/tap"] }
        { name: "low tap", sounds: "sounds/tap", pitch: 0.5 }
        { name: "queue", sounds: "sounds/tap", looped: true }
        { name: "coin", sounds: "sounds/success", limit: 2 }
        { name: "nothing" }
    ]
    playlists: [{ name: "Menu", songs: "song" }, { name: "Empty" }]
}
)";

/// A tenth of a second of silence.
std::shared_ptr<Sound> MakeSong() {
    // One byte a sample at 44,100 samples a second: 4410 / 44100 = 0.1 s. The header below holds
    // sizes that depend on this number, so the two have to change together.
    constexpr size_t kBytes = 4410;
    std::string file("RIFF\x5E\x11\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0" // plain samples, one speaker
                     "\x44\xAC\0\0\x44\xAC\0\0\x01\0\x08\0data\x3A\x11\0\0",
                     44);
    // Unsigned 8-bit samples rest at 0x80, so this is silence; zeros would be the lowest level.
    return std::make_shared<Sound>(file + std::string(kBytes, '\x80'));
}

/// The program's own sounds on a loudspeaker that nobody hears.
class AudioTest : public testing::Test {
protected:
    AudioTest() {
        // SDL chooses the driver when audio starts, so this has to come before the device is made.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        // The bank's class must be known before ParseDataAsset below reads the text that names it,
        // and "song" must be in place before the bank refers to it.
        RegisterAudio(Registry::Current());
        Resources::Override("song", MakeSong());
        device = std::make_unique<AudioDevice>();
        LetTimePass(false);
        Audio::SetBank(std::dynamic_pointer_cast<SoundBank>(ParseDataAsset("bank", kBank)));
    }
    ~AudioTest() override {
        // This body runs before the member device is destroyed, so the playlist is stopped while
        // there is still a device.
        Audio::StopPlaylist();
        Audio::SetBank(nullptr);
    }

    /// Sounds take real time. It stands still while nobody waits for it, so that a slow machine misses none.
    static void LetTimePass(bool passes) {
        // SDL reserves 1 for the older SDL_OpenAudio, so the first device from SDL_OpenAudioDevice
        // gets 2.
        constexpr SDL_AudioDeviceID kFirstOpened = 2;
        // SDL asks whether to pause, hence the negation.
        SDL_PauseAudioDevice(kFirstOpened, !passes);
    }
    static bool Eventually(const std::function<bool()>& isSo) {
        LetTimePass(true);
        // Gives up after 3000 rounds of 10 ms, about 30 seconds. The condition is asked again
        // after time has been stopped, and that answer counts.
        for (int i = 0; i < 3000 && !isSo(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        LetTimePass(false);
        return isSo();
    }

    std::unique_ptr<AudioDevice> device;
};

TEST_F(AudioTest, PlaysAGroupUntilItEndsOrIsStopped) {
    const Voice tap = Audio::Play("tap");
    EXPECT_TRUE(tap.IsAlive() && Audio::IsPlaying("tap"));
    EXPECT_TRUE(Eventually([&] { return !tap.IsAlive(); }));
    EXPECT_FALSE(Audio::IsPlaying("tap"));

    const Voice queue = Audio::Play("queue", 0.5f);
    // Without time between them the two plays of one group would count as one.
    Audio::Update(0.1f);
    const Voice second = Audio::Play("queue");
    queue.Stop();
    EXPECT_TRUE(!queue.IsAlive() && second.IsAlive());
    const Voice other = Audio::Play("coin"); // may take the free channel
    // The voice is over, and its channel may belong to coin by now. Stopping it a second time must
    // not silence the newcomer.
    queue.Stop();
    EXPECT_TRUE(other.IsAlive());
    Audio::Stop("queue");
    EXPECT_TRUE(!second.IsAlive() && other.IsAlive());
    // Half the pitch plays at half the speed and so takes twice as long.
    EXPECT_NEAR(Audio::Length("low tap"), 2 * Audio::Length("tap"), 0.001f);
}

TEST_F(AudioTest, TheOldestGivesWayWhenTooManySound) {
    std::vector<Voice> coins;
    for (int i = 0; i < 3; ++i) {
        coins.push_back(Audio::Play("coin"));
        // Sets the coins apart in game time, so that they aren't merged. The third one exceeds the
        // limit of 2, and coins[0] has to go.
        Audio::Update(0.01f);
    }
    EXPECT_TRUE(!coins[0].IsAlive() && coins[1].IsAlive() && coins[2].IsAlive());
}

TEST_F(AudioTest, WhatComesTogetherIsHeardOnce) {
    // Four plays without an Update between them fall into the same moment and take up a single
    // channel.
    for (int i = 0; i < 4; ++i)
        Audio::Play("tap");
    EXPECT_TRUE(device->IsPlaying(1)); // the first channel is the announcements'
    EXPECT_FALSE(device->IsPlaying(2));
    EXPECT_TRUE(Audio::HasJustPlayed());
    Audio::Update(0.01f);
    EXPECT_FALSE(Audio::HasJustPlayed());
}

TEST_F(AudioTest, DelaysCountInGameTime) {
    // Both wait 0.2 s of game time. A waiting voice already counts as alive and can be stopped
    // before it is heard.
    const Voice late = Audio::Play("queue", 1, 0.2f), never = Audio::Play("queue", 1, 0.2f);
    never.Stop();
    Audio::Update(0.1f);
    EXPECT_TRUE(late.IsAlive() && !never.IsAlive());
    EXPECT_FALSE(device->IsPlaying(1)); // the first channel is the announcements'
    // The second 0.1 s completes the delay. Only one channel starts, as the stopped voice must not
    // come back.
    Audio::Update(0.1f);
    EXPECT_TRUE(device->IsPlaying(1));
    EXPECT_FALSE(device->IsPlaying(2));
}

TEST_F(AudioTest, WhatIsUnknownOrHasNoDeviceIsSilent) {
    // An empty name, one the bank doesn't have, and a group that exists but holds no sounds.
    for (const char* name : {"", "unknown", "nothing"}) {
        EXPECT_FALSE(Audio::Play(name).IsAlive());
        Audio::Stop(name);
        Audio::StartPlaylist(name);
        EXPECT_EQ(Audio::Length(name), 0);
    }
    const Voice queue = Audio::Play("queue");
    // Destroys the device while a looped sound plays. From here on the calls must do without one,
    // and the voice counts as over.
    device = nullptr;
    EXPECT_FALSE(queue.IsAlive() || Audio::Play("queue").IsAlive());
    queue.Stop();
    Audio::StartPlaylist("Menu");
    // The chosen playlist is remembered even though nothing can play it.
    EXPECT_EQ(Audio::CurrentPlaylist(), "Menu");
    Audio::PauseEverything(true);
    Audio::MuteEverything(false);
    Audio::Update(1);
    EXPECT_FALSE(Audio::IsPlaying("queue"));
}

TEST_F(AudioTest, APlaylistGoesOnUntilItIsStopped) {
    Audio::StartPlaylist("Menu");
    EXPECT_TRUE(device->IsSongPlaying());
    EXPECT_TRUE(Eventually([&] { return !device->IsSongPlaying(); }));
    // The song has ended by itself; it takes an Update to start the next. The list has only one
    // song, so the same one comes again.
    Audio::Update(0.1f);
    EXPECT_TRUE(device->IsSongPlaying());

    Audio::StopPlaylist();
    // The fade runs in game time: it isn't done after 0.1 s, but it is after one second more.
    Audio::Update(0.1f);
    EXPECT_TRUE(device->IsSongPlaying()) << "it fades";
    Audio::Update(1);
    EXPECT_FALSE(device->IsSongPlaying());
    // Stopping keeps the name, which is how PlayRandomSong still has a list to choose from.
    EXPECT_EQ(Audio::CurrentPlaylist(), "Menu");
    Audio::PlayRandomSong();
    EXPECT_TRUE(device->IsSongPlaying());
    Audio::StartPlaylist("Empty");
    // A list without songs lets the old song fade and puts nothing in its place.
    Audio::Update(1);
    EXPECT_FALSE(device->IsSongPlaying());
}

TEST_F(AudioTest, PausedSoundsWait) {
    const Voice tap = Audio::Play("tap");
    Audio::PauseEverything(true);
    Audio::Update(0.1f);
    // A looped sound may be started during the pause and waits for its end, while the one-off coin
    // below is refused.
    const Voice queue = Audio::Play("queue");
    EXPECT_FALSE(Audio::Play("coin").IsAlive()) << "what has passed by then would sound all at once";
    // Real time runs here, so only the pause keeps tap from ending.
    LetTimePass(true);
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    EXPECT_TRUE(tap.IsAlive() && queue.IsAlive());
    Audio::PauseEverything(false);
    EXPECT_TRUE(Eventually([&] { return !tap.IsAlive(); }));
    EXPECT_TRUE(queue.IsAlive());
}

TEST_F(AudioTest, MutingEverythingIncludesThePlaylists) {
    Audio::MuteEverything(true);
    EXPECT_TRUE(Audio::ArePlaylistsMuted());
    // The playlists have a switch of their own, which can be turned back on while everything else
    // stays muted.
    Audio::MutePlaylists(false);
    EXPECT_FALSE(Audio::ArePlaylistsMuted());
    Audio::MuteEverything(false);
    EXPECT_FALSE(Audio::ArePlaylistsMuted());
}

TEST_F(AudioTest, TheGameHasItsSounds) {
    // Takes the test's bank away, so these names have to be found without it.
    Audio::SetBank(nullptr);
    EXPECT_TRUE(Audio::Play("btn_main").IsAlive());
    EXPECT_TRUE(Audio::Play("sfx_letter_select_03").IsAlive());
}

TEST_F(AudioTest, DamagedFilesAreReportedOnce) {
    // A file that is no sound gives null. This comes before the expected log, whose count is for
    // the damaged sound alone.
    EXPECT_EQ(Resources::Load<Sound>("README"), nullptr);
    const Tests::ExpectedLog log("can't be played");
    const auto broken = std::make_shared<Sound>("RIFF and nothing more");
    // -1 means that no channel was taken. The second try fails the same way but adds no message,
    // so the count stays at 1.
    EXPECT_EQ(device->Play(broken, 1, false, 1), -1);
    EXPECT_EQ(device->Play(broken, 1, false, 1), -1);
    EXPECT_EQ(log.Count(), 1);
    EXPECT_FALSE(device->PlaySong(broken, 1));
}

} // namespace
