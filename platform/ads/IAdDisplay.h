#pragma once

#include <functional>

namespace Engine {

/// Where the stand-ins for the networks find their adverts. The platform can't draw, so the game brings the demo
/// adverts. Each callback comes in a later frame, once.
class IAdDisplay {
public:
    virtual ~IAdDisplay() = default;

    enum class VideoKind { Rewarded, Interstitial };
    enum class BannerSize { Standard, Large, Rectangle, Smart };
    enum class AudioEnd { Finished, Skipped, Stopped };

    /// Offline, no network has any adverts.
    virtual bool IsOnline() const = 0;

    /// Covers everything. A video that is closed early was not watched.
    virtual void ShowVideo(VideoKind kind, std::function<void(bool isWatched)> onClosed) = 0;
    virtual void ShowSurvey(std::function<void(bool isAnswered)> onClosed) = 0;
    /// In place of the one that shows.
    virtual void ShowBanner(BannerSize size, bool isAtTop) = 0;
    virtual void HideBanner() = 0;

    virtual void PlayAudio(bool isSkippable, std::function<void(AudioEnd)> onEnd) = 0;
    virtual void SetAudioPaused(bool isPaused) = 0;
    virtual void StopAudio() = 0;
};

} // namespace Engine
