/*
 * Shows the offer of a timed discount and begins it through a callback the caller hands in. A free
 * one begins while the popup is being set up, one for a video only once the video has finished
 * successfully. Play then leads on to the next level, from the layout or straight after the video.
 */
#include "game/features/happy_hour/HappyHourPopupController.h"

#include "game/map/page/SagaMapPage.h"
#include "game/ui/buttons/RewardedAdButtonController.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void HappyHourPopupController::Init(HappyHourStartType startType, const HappyHourSpot& spot, Callback<> start) {
    const auto& feature = Service<HappyHourFeature>();
    TextureLoadManager::LoadTexture(feature.PopupBackgroundName(), *_background);
    TextureLoadManager::LoadTexture(feature.GetIconName(spot), *_icon);
    _title->SetTextKey(spot.TitleTid);
    _description->SetTextKey(spot.DescriptionTid);
    _discount->SetText(LocalizeTextKey("store.discount").AddParamValue(spot.DiscountPercent).Localize());
    // Both kinds get the full duration: with 3600 the counter starts at one hour, whether or not
    // the time is running yet.
    _counter->SetUpWithDuration(spot.Duration, true, CounterComponent::DisplayType::OFFERS);

    const bool isForVideo = startType == HappyHourStartType::VIDEO;
    _videoButton->Object().SetActive(isForVideo);
    _playButton->SetActive(!isForVideo);
    if (!isForVideo) {
        _counter->OnTimeEnded.Add(Bind(this, [this] { PopPopup(*this); }));
        return start();
    }
    // Nothing has begun before the video is watched, so the time stands still and there is no
    // listener to close the popup at its end.
    _counter->Stop();
    _videoButton->Init(AdsSource::HappyHourStart, LocalizeTextKey("happy_hour_popup_video_button"));
    // The callback is copied, as it runs after Init has returned. It goes before Play, so that the
    // run is started before the next level is asked for.
    _videoButton->VideoFinishedSuccessfully.Add(Bind(this, [this, start] {
        start();
        Play();
    }));
}

void HappyHourPopupController::Play() {
    Audio::Play("btn_close");
    // The popup goes in the callback, so PlayNextLevel decides when.
    SagaMapPage::PlayNextLevel(Bind(this, [this] { PopPopup(*this); }));
}

void HappyHourPopupController::CloseScreen() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void HappyHourPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("background", _background);
    fields.Required("videoButton", _videoButton);
    fields.Required("playButton", _playButton);
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Required("discount", _discount);
    fields.Required("counter", _counter);
    fields.Operation<&HappyHourPopupController::Play>("Play", this);
    fields.Operation<&HappyHourPopupController::CloseScreen>("Close", this);
}

} // namespace Lexmoor
