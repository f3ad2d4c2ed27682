/*
 * Ties one video to a pair of callbacks: `Play` registers handlers with the ad service, and an
 * outcome or `Forget` takes them back before anybody is told.
 */
#include "game/ui/parts/RewardedVideo.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

void RewardedVideo::Play(AdsSource source, Callback<> onWatched, Callback<> onFailed) {
    // Ends an earlier wait first, so that its handlers are gone before the new ones are set.
    Forget();
    _isAwaited = true;
    _onWatched = std::move(onWatched);
    _onFailed = std::move(onFailed);
    auto& videos = Videos();
    videos.OnRewardApproved = Bind<&RewardedVideo::OnWatched>(this);
    _error = videos.OnError.Subscribe(Bind<&RewardedVideo::OnFailed>(this));
    videos.PlayRewardedVideo(source);
}

void RewardedVideo::Forget() {
    if (!std::exchange(_isAwaited, false))
        return;
    _error.Reset();
    auto* videos = FindService<IRewardedAdsManager>(); // gone at the program's end
    // The slot holds one callback, and another user may have set it since. It is emptied only
    // while it still holds this object's handler.
    if (videos && videos->OnRewardApproved == Callback<>(Bind<&RewardedVideo::OnWatched>(this)))
        videos->OnRewardApproved = {};
}

void RewardedVideo::OnWatched() {
    if (!_isAwaited)
        return; // it has paid
    Forget();
    Callback<>{_onWatched}(); // which may end this
}

void RewardedVideo::OnFailed() {
    Forget();
    // Runs a copy, since the callback may call `Play` again, which replaces `_onFailed` during the
    // call.
    Callback<>{_onFailed}();
}

} // namespace Lexmoor
