/*
 * Brings the demo adverts to the screen by copying a template and opening the controller on it.
 * Videos and surveys are on their own from then on and report through the callback they were
 * given. The banner and the audio advert are held in members, since later calls hide, pause or
 * stop them.
 */
#include "game/adverts/demo/DemoAdverts.h"

#include "game/adverts/demo/DemoViews.h"
#include "game/contracts/Session.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"

namespace Lexmoor {
namespace {

template <class View>
View& Show(const char* path) {
    return *Resources::Require<Template>(path)->Instantiate(nullptr, CopyName::Same).template Get<View>();
}

} // namespace

bool DemoAdverts::IsOnline() const { return !IsSessionOffline(); }

void DemoAdverts::ShowVideo(VideoKind kind, std::function<void(bool isWatched)> onClosed) {
    Show<DemoVideoController>(kind == VideoKind::Rewarded ? "adverts/DemoRewardedVideo" : "adverts/DemoInterstitial")
        .Open(std::move(onClosed));
}

void DemoAdverts::ShowSurvey(std::function<void(bool isAnswered)> onClosed) {
    Show<DemoSurveyController>("adverts/DemoSurvey").Open(std::move(onClosed));
}

void DemoAdverts::ShowBanner(BannerSize, bool) {
    // A new banner takes the place of the old one, which nothing here could remove once _banner is
    // overwritten.
    HideBanner();
    _banner = &Show<DemoBannerController>("adverts/DemoBanner");
    _banner->Open();
}

void DemoAdverts::HideBanner() {
    if (_banner)
        _banner->Remove();
    _banner = nullptr;
}

void DemoAdverts::PlayAudio(bool isSkippable, std::function<void(AudioEnd)> onEnd) {
    _audio = &Show<DemoAudioController>("adverts/DemoAudio");
    _audio->Open(isSkippable, std::move(onEnd));
}

void DemoAdverts::SetAudioPaused(bool isPaused) {
    if (_audio)
        _audio->SetPaused(isPaused);
}

void DemoAdverts::StopAudio() {
    if (_audio)
        _audio->End(AudioEnd::Stopped);
}

} // namespace Lexmoor
