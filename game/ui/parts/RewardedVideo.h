#pragma once

#include "game/contracts/adverts/Adverts.h"

namespace Lexmoor {

/// A video that somebody watches for a gift:
///
///     _video.Play(AdsSource::StorePopup, Bind<&Popup::Give>(this));
///
/// Once this is gone, it pays nobody. What was promised in any case sets `OnRewardApproved` itself.
class RewardedVideo : public EngineObject {
public:
    ~RewardedVideo() override { Forget(); }

    /// `onFailed`: it has ended without its reward.
    void Play(AdsSource source, Callback<> onWatched, Callback<> onFailed = {});
    void Forget();
    /// It was begun, and may still pay.
    bool IsAwaited() const { return _isAwaited; }

private:
    void OnWatched();
    void OnFailed();

    Callback<> _onWatched;
    Callback<> _onFailed;
    bool _isAwaited = false;
    Subscription _error;
};

} // namespace Lexmoor
