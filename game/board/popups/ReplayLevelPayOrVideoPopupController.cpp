#include "game/board/popups/ReplayLevelPayOrVideoPopupController.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"
#include "framework/locale/text/LocalizedTextBase.h"

namespace Lexmoor {

void ReplayLevelPayOrVideoPopupController::InitReplay(const Config& config, const std::string& extraTries) {
    Init(config);
    _descriptionText->SetLocalizedTextKey(LocalizeTextKey(config.DescriptionTid).AddParamText(extraTries));
    _declineButton->Object().SetActive(DoNotShowRewardedVideo());
    _closeButton->Object().SetActive(!DoNotShowRewardedVideo());
    _timePicture->SetActive(config.AdsSource == AdsSource::GameplayTimeReset);
    _bombPicture->SetActive(!_timePicture->IsActive());
    Audio::Play("sfx_negative");
}

void ReplayLevelPayOrVideoPopupController::SetButtonsCallbacksEnabled(bool enabled) {
    PayOrVideoPopupController::SetButtonsCallbacksEnabled(enabled);
    _declineButton->clicked.RemoveAll();
    if (enabled)
        _declineButton->clicked.Add(Bind<&ReplayLevelPayOrVideoPopupController::CloseScreen>(this));
}

void ReplayLevelPayOrVideoPopupController::VisitFields(FieldVisitor& fields) {
    PayOrVideoPopupController::VisitFields(fields);
    fields.Required("declineButton", _declineButton);
    fields.Required("bombPicture", _bombPicture);
    fields.Required("timePicture", _timePicture);
}

} // namespace Lexmoor
