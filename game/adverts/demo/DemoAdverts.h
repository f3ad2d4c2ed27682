#pragma once

#include "game/Forward.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Ref.h"
#include "platform/ads/IAdDisplay.h"

namespace Lexmoor {

class DemoAudioController;
class DemoBannerController;

/// What the desktop's networks show: adverts for shops that there aren't. There are none without the game's server.
class DemoAdverts : public Object, public IAdDisplay {
public:
    bool IsOnline() const override;

    void ShowVideo(VideoKind kind, std::function<void(bool isWatched)> onClosed) override;
    void ShowSurvey(std::function<void(bool isAnswered)> onClosed) override;
    /// Always at the bottom, where the game asks for it.
    void ShowBanner(BannerSize, bool isAtTop) override;
    void HideBanner() override;

    void PlayAudio(bool isSkippable, std::function<void(AudioEnd)> onEnd) override;
    void SetAudioPaused(bool isPaused) override;
    void StopAudio() override;

private:
    Ref<DemoBannerController> _banner;
    Ref<DemoAudioController> _audio;
};

} // namespace Lexmoor
