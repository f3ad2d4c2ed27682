/*
 * Turns each request into a posted chain of events: it starts, it completes, and if the display is
 * online the advert plays until the display's callback reports its end. `_isPlaying` and
 * `_isPaused` carry the state between calls and decide whether Pause, Resume and Stop reach the
 * display.
 */
#include "platform/ads/AudioAdNetwork.h"

#include "platform/ads/IAdDisplay.h"

namespace Engine {

std::vector<std::string> AudioAdNetwork::FindFaults() const {
    if (HasDisplay())
        return {};
    return {"Nobody has brought an IAdDisplay, on which adverts could be heard."};
}

void AudioAdNetwork::SetForcesTestAds(bool forces) {
    Record("setForcesTestAds", forces ? "true" : "false");
    _forcesTestAds = forces;
}

bool AudioAdNetwork::IsVolumeAcceptable() const { return IsOnline(); }

void AudioAdNetwork::RequestAndPlay(bool isSkippable, bool showsBanner) {
    Record("requestAndPlay", std::string(isSkippable ? "skippable" : "rewarded") + (showsBanner ? " banner" : ""));
    Answer([this, isSkippable] {
        RequestStarted();
        // Asked when the answer runs, not at the call. False also without a display, so `Play`
        // isn't reached and `Display()` can't throw here.
        if (!IsOnline())
            return RequestCompleted(RequestResult::NoAdAvailable);
        RequestCompleted(RequestResult::Finished);
        Play(isSkippable);
    });
}

void AudioAdNetwork::Play(bool isSkippable) {
    _isPlaying = true;
    Display().PlayAudio(isSkippable, [this](IAdDisplay::AudioEnd end) {
        // Both flags fall before the event, so listeners see a finished advert, even one that
        // ended while paused.
        _isPlaying = _isPaused = false;
        PlaybackCompleted(end == IAdDisplay::AudioEnd::Finished  ? PlaybackResult::Finished
                          : end == IAdDisplay::AudioEnd::Skipped ? PlaybackResult::Skipped
                                                                 : PlaybackResult::Stopped);
    });
    PlaybackStarted();
}

void AudioAdNetwork::Pause() {
    Record("pause");
    if (!_isPlaying || _isPaused)
        return;
    _isPaused = true;
    Display().SetAudioPaused(true);
    Answer([this] { Paused(); });
}

void AudioAdNetwork::Resume() {
    Record("resume");
    // Tests and clears in one step: without a pause before it, the call is recorded but raises
    // nothing.
    if (!std::exchange(_isPaused, false))
        return;
    Display().SetAudioPaused(false);
    Answer([this] { Resumed(); });
}

void AudioAdNetwork::Stop() {
    Record("stop");
    if (_isPlaying)
        Display().StopAudio();
}

} // namespace Engine
