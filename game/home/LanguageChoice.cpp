#include "game/home/LanguageChoice.h"

#include "framework/dependency/Services.h"
#include "framework/locale/ILocalizationManager.h"

#include "engine/base/Fields.h"

using Brindle::Dependency::Services;
using Brindle::Locale::ILocalizationManager;

namespace Lexmoor {
namespace {

Engine::Task<> Speak(std::string language) {
    auto* languages = Services::Resolve<ILocalizationManager>();
    if (!co_await languages->SelectLanguage(language))
        co_await languages->SyncActiveLanguage(); // not on this device yet
}

} // namespace

void LanguageChoice::Choose() { Speak(_language).Forget(); }

void LanguageChoice::OnEnable() {
    _languageChanged = Services::Resolve<ILocalizationManager>()->LanguageDataLoaded().Subscribe(
        Engine::Bind<&LanguageChoice::ShowMark>(this));
    ShowMark();
}

void LanguageChoice::ShowMark() {
    _mark->SetActive(Services::Resolve<ILocalizationManager>()->ActiveLanguage() == _language);
}

void LanguageChoice::VisitFields(Engine::FieldVisitor& fields) {
    fields.Required("language", _language);
    fields.Required("mark", _mark);
    fields.Operation<&LanguageChoice::Choose>("Choose", this);
}

} // namespace Lexmoor
