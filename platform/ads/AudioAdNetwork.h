#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "platform/ads/AdNetwork.h"

namespace Engine {

/// Adverts that are heard while the game goes on.
class AudioAdNetwork : public AdNetwork {
public:
    enum class RequestResult { Unknown, Finished, NoAdAvailable, VolumeTooLow, Failed, FrequencyCapReached };
    enum class PlaybackResult { Unknown, Finished, Skipped, Stopped, Cancelled, Failed };

    /// What is wrong with the way the program has connected it.
    std::vector<std::string> FindFaults() const;
    /// Adverts that nobody pays for. On a desktop all of them are.
    void SetForcesTestAds(bool forces);
    bool ForcesTestAds() const { return _forcesTestAds; }

    void SetSendsAdvertisingId(bool sends) { Record("setSendsAdvertisingId", sends ? "true" : "false"); }
    void RequestAndPlay(bool isSkippable, bool showsBanner);
    void Pause();
    void Resume();
    void Stop();

    bool IsPaused() const { return _isPaused; }
    bool HasBegunPlaying() const { return _isPlaying; }
    bool IsVolumeAcceptable() const;

    Event<> Paused;
    Event<> Resumed;
    /// The name of what is wrong.
    Event<const std::string&> Error;
    Event<> RequestStarted;
    Event<RequestResult> RequestCompleted;
    Event<> PlaybackStarted;
    Event<PlaybackResult> PlaybackCompleted;

private:
    void Play(bool isSkippable);

    bool _forcesTestAds = false;
    bool _isPlaying = false;
    bool _isPaused = false;
};
ENUM_NAMES(AudioAdNetwork::RequestResult, Unknown, Finished, NoAdAvailable, VolumeTooLow, Failed, FrequencyCapReached)
ENUM_NAMES(AudioAdNetwork::PlaybackResult, Unknown, Finished, Skipped, Stopped, Cancelled, Failed)

} // namespace Engine
