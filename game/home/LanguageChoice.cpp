/*
 * Switches the game to one language when chosen, falling back on a sync if it can't be selected,
 * and marks the active one.
 */
#include "game/home/LanguageChoice.h"

#include "framework/locale/ILocalizationManager.h"

#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

Task<> Speak(Locale::ILocalizationManager& languages, std::string language) {
    if (!co_await languages.SelectLanguage(language))
        co_await languages.SyncActiveLanguage(); // not on this device yet
}

} // namespace

void LanguageChoice::Choose() { Speak(*_languages, _language).Forget(); }

void LanguageChoice::OnEnable() {
    _languageChanged = _languages->LanguageDataLoaded().Subscribe(Bind<&LanguageChoice::ShowMark>(this));
    // The event tells only of later loads, so the mark is first set by hand.
    ShowMark();
}

void LanguageChoice::ShowMark() { _mark->SetActive(_languages->ActiveLanguage() == _language); }

void LanguageChoice::VisitFields(FieldVisitor& fields) {
    fields.Required("language", _language);
    fields.Required("mark", _mark);
    fields.Operation<&LanguageChoice::Choose>("Choose", this);
}

} // namespace Lexmoor
