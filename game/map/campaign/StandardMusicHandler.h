#pragma once

#include "game/modes/LevelStrategies.h"

#include "engine/audio/Voice.h"

namespace Lexmoor {

/// Leaves the sound alone while a video covers the game.
class StandardMusicHandler : public IMusicHandler {
public:
    void PlayMapMusic() override;
    void PlayLevelMusic(const std::string& ambianceMusic) override;
    void StopAmbianceMusic() override { _ambiance.Stop(); }

private:
    Voice _ambiance;
};

/// An interstitial covers the game, or is about to.
bool IsInterstitialOnScreen();

} // namespace Lexmoor
