#pragma once

// What a mock advert looks like: a plain page, on which whoever tries the program decides how it ends.

#include "framework/ads/AdServices.h"
#include "framework/ads/networks/PendingRequest.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"

namespace Engine {
class Slider;
class Text;
} // namespace Engine

namespace Brindle::Ads {

/// Lies anywhere on a page, which goes with it.
class BaseMockAdView : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    void Remove() override;
};

class MockAdView : public BaseMockAdView {
public:
    /// Over with whether the advert ran for its whole duration, in seconds. Once over, the view is gone.
    Task<bool> ShowAd(const std::string& placementKey, float duration, const CancellationToken& token);
    void HideAd(const std::exception_ptr& error = nullptr);
    const std::string& PlacementKey() const { return _placementKey; }

    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void CloseAd() { HideAd(); }
    void FailAd() { HideAd(std::make_exception_ptr(Exception("MockAdView fail"))); }
    void SetTimer(float seconds);

    // What a page lacks doesn't show.
    Ref<Text> _timerText;
    Ref<Text> _placementKeyText;
    Ref<Slider> _timerSlider;
    Ref<SceneObject> _skipButton;
    Ref<SceneObject> _closeButton;

    PendingRequest<bool> _showing;
    std::string _placementKey;
    float _timer = 0;
    float _duration = 0;
};

class MockBannerAdView : public BaseMockAdView {
public:
    void ShowAd(BannerAdPosition position);
    void VisitFields(FieldVisitor& fields) override;

protected:
    bool LiesOverScreens() const override { return false; }

private:
    Ref<SceneObject> _topBanner;
    Ref<SceneObject> _bottomBanner;
};

} // namespace Brindle::Ads
