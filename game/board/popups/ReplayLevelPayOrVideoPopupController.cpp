/*
 * Adds to the pay-or-video popup a text that names the extra tries, a picture that suits the
 * offer, and a sound.
 */
#include "game/board/popups/ReplayLevelPayOrVideoPopupController.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

void ReplayLevelPayOrVideoPopupController::InitReplay(const Config& config, const std::string& extraTries) {
    Init(config);
    _descriptionText->SetLocalizedTextKey(LocalizeTextKey(config.DescriptionTid).AddParamText(extraTries));
    _timePicture->SetActive(config.AdsSource == AdsSource::GameplayTimeReset);
    // Exactly one picture shows: any source other than GameplayTimeReset gets the bomb.
    _bombPicture->SetActive(!_timePicture->IsActive());
    Audio::Play("sfx_negative");
}

void ReplayLevelPayOrVideoPopupController::VisitFields(FieldVisitor& fields) {
    PayOrVideoPopupController::VisitFields(fields);
    fields.Required("bombPicture", _bombPicture);
    fields.Required("timePicture", _timePicture);
}

} // namespace Lexmoor
