#include "game/map/campaign/StandardMusicHandler.h"

#include "game/contracts/adverts/Adverts.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"

namespace Lexmoor {
namespace {

/// During an audio advert all sound is paused, and the new music begins after it.
void ChangePlaylist(const std::string& name) {
    if (IsInterstitialOnScreen())
        return;
    if (Audio::CurrentPlaylist() != name)
        Audio::StartPlaylist(name);
    else
        Audio::PlayRandomSong();
}

} // namespace

bool IsInterstitialOnScreen() {
    const auto* interstitials = FindService<IInterstitialAdsManager>();
    const AdTypeState state = interstitials ? interstitials->InterstitialAdState() : AdTypeState::Idle;
    return state == AdTypeState::AboutToShow || state == AdTypeState::Showing;
}

void StandardMusicHandler::PlayMapMusic() { ChangePlaylist("Music_Menu"); }

void StandardMusicHandler::PlayLevelMusic(const std::string& ambianceMusic) {
    ChangePlaylist("Music_Level");
    StopAmbianceMusic(); // the last world's
    _ambiance = Audio::Play(ambianceMusic);
}

} // namespace Lexmoor
