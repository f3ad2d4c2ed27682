/*
 * Runs the pages on which mock adverts are shown. ShowAd begins a pending request and resets a
 * timer, each update moves that timer on, and HideAd settles the request and removes the page. A
 * cancelled request is noticed at the next update, which removes the page as well. Banners have
 * neither timer nor request: they only choose which half of the page to show.
 */
#include "framework/ads/mock/MockAdViews.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Slider.h"

#include <cmath>

namespace Brindle::Ads {

// Climbs to the topmost parent, since the view may sit deep in the page and destroying its own
// object would leave the rest standing.
void BaseMockAdView::Remove() {
    SceneObject* page = &Object();
    while (SceneObject* parent = page->Parent())
        page = parent;
    page->Destroy();
}

Task<bool> MockAdView::ShowAd(const std::string& placementKey, float duration, const CancellationToken& token) {
    const Task<bool> showing = _showing.Begin(token);
    if (_placementKeyText && !placementKey.empty())
        _placementKeyText->SetPlainText("placement key: " + placementKey);
    _placementKey = placementKey;
    // Must be set before SetTimer, which compares the time with it to choose the button.
    _duration = duration;
    SetTimer(0);
    Show();
    return showing;
}

// Skipping at 3 of 5 seconds gives false, closing at 5 or later gives true.
void MockAdView::HideAd(const std::exception_ptr& error) {
    if (error)
        _showing.Fail(error);
    else
        _showing.Complete(_timer >= _duration);
    Remove();
}

void MockAdView::OnUpdate() {
    if (_showing.IsPending())
        SetTimer(_timer + Clock::Current().UnscaledDeltaTime()); // games pause under an advert
    else                                                         // cancelled
        Remove();
}

// The time counts up. At 2.3 of 5 seconds the text reads 3, the slider stands at 0.46 and the skip
// button shows; from 5 on the close button replaces it. With a duration of 0 the close button
// shows at once, and the slider avoids a division by zero.
void MockAdView::SetTimer(float seconds) {
    _timer = seconds;
    if (_timerText)
        _timerText->SetText(std::to_string(static_cast<int>(std::ceil(seconds))));
    if (_timerSlider)
        _timerSlider->SetValue(_duration > 0 ? seconds / _duration : 0);
    if (_skipButton)
        _skipButton->SetActive(seconds < _duration);
    if (_closeButton)
        _closeButton->SetActive(seconds >= _duration);
}

void MockAdView::VisitFields(FieldVisitor& fields) {
    fields.Field("timerText", _timerText);
    fields.Field("placementKeyText", _placementKeyText);
    fields.Field("timerSlider", _timerSlider);
    fields.Field("skipButton", _skipButton);
    fields.Field("closeButton", _closeButton);
    fields.Operation<&MockAdView::CloseAd>("CloseAd", this);
    fields.Operation<&MockAdView::FailAd>("FailAd", this);
    BaseMockAdView::VisitFields(fields);
}

void MockBannerAdView::ShowAd(BannerAdPosition position) {
    if (_topBanner)
        _topBanner->SetActive(position == BannerAdPosition::Top);
    if (_bottomBanner)
        _bottomBanner->SetActive(position == BannerAdPosition::Bottom);
    Show();
}

void MockBannerAdView::VisitFields(FieldVisitor& fields) {
    fields.Field("topBanner", _topBanner);
    fields.Field("bottomBanner", _bottomBanner);
    BaseMockAdView::VisitFields(fields);
}

} // namespace Brindle::Ads
