/*
 * Loads the levels of a chosen puzzle language while the popup is up, then reloads the map and
 * closes. Init has to supply the language before Load uses it. Load is a routine that polls a flag
 * set by the level manager's callback, and it ends the same way after success and after a timeout.
 */
#include "game/settings/languages/LanguageLoaderPopup.h"

#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/levels/LevelManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Clock.h"

namespace Lexmoor {

void LanguageLoaderPopup::Init(const LanguageModel& language) {
    _languageModel = language;
    _description->SetLocalizedTextKey(LocalizeTextKey("tid_changing_language_desc").AddParamKey(language.Tid));
}

Routine LanguageLoaderPopup::Load() {
    // This wait precedes the load and doesn't count towards the timeout: with the defaults of 1
    // and 10 seconds, the popup gives up after about 11.
    co_await Seconds(_minDisplaySeconds);
    auto& levels = Service<LevelManager>();
    levels.LoadLanguage(_languageModel.Config, _languageModel.Id, Bind(this, [this] { _languageLoaded = true; }));
    for (float elapsed = 0; !_languageLoaded && elapsed < _timeout; elapsed += Clock::Current().DeltaTime())
        co_await NextFrame();

    if (!_languageLoaded)
        levels.CancelLoad(); // those that the device has serve instead
    if (const PortraitMenuControl* menu = PortraitMenuControl::Find())
        menu->GetSagaMap().ReloadData();
    PopPopup(*this);
}

void LanguageLoaderPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("description", _description);
    fields.Field("timeout", _timeout);
    fields.Field("minDisplaySeconds", _minDisplaySeconds);
}

} // namespace Lexmoor
