/*
 * Checks how StandardMusicHandler's map song and level ambience begin and end, through the state
 * that Audio shares.
 */
#include "game/map/campaign/StandardMusicHandler.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioDevice.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace Lexmoor {
namespace {

/// On a loudspeaker that nobody hears.
class MusicTest : public testing::Test {
protected:
    MusicTest() {
        // SDL reads this variable when it opens its audio, so it is set before the device is made.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        device = std::make_unique<AudioDevice>();
    }
    ~MusicTest() override {
        // Audio outlives the fixture, so it is quieted while the device still exists.
        Audio::StopPlaylist();
        Audio::Update(1);
    }

    std::unique_ptr<AudioDevice> device;
    StandardMusicHandler music;
};

TEST_F(MusicTest, TheFirstSongGoesOn) {
    music.PlayMapMusic();
    Audio::Update(0.3f);
    Audio::StopPlaylist();
    Audio::Update(0.4f);
    EXPECT_TRUE(device->IsSongPlaying()) << "it begins to fade only now";
}

TEST_F(MusicTest, AWorldWithoutAnAmbienceEndsTheLastOnes) {
    music.PlayLevelMusic("ambience_sea");
    EXPECT_TRUE(Audio::IsPlaying("ambience_sea"));
    music.PlayLevelMusic("");
    EXPECT_FALSE(Audio::IsPlaying("ambience_sea"));
}

} // namespace
} // namespace Lexmoor
