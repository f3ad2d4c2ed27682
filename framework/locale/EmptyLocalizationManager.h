/*
 * Answers every question about languages with one fixed language and refuses to change it.
 * Selecting, loading and syncing finish at once with false, so callers that wait for them don't
 * hang.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/ILocalizationManager.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {

class LanguagesMapping;

/// For builds without languages: everything shows its default texts, or those of a table that code gives.
class EmptyLocalizationManager : public Object, public ILocalizationManager, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    // Never reports "no choice made" by itself: it gives the active language, so a caller such as
    // the support desk receives the fallback.
    const std::string& SelectedLanguage() const override { return ActiveLanguage(); }
    Task<bool> SelectLanguage(std::string, CancellationToken = {}) override { return Task<bool>::FromResult(false); }
    const std::string& ActiveLanguage() const override;
    const Culture& ActiveCultureInfo() const override { return Culture::Current(); }
    std::vector<std::string> SupportedLanguages() const override { return {ActiveLanguage()}; }
    Locale::Localization* Localization() const override { return _localization; }
    // The table isn't owned and must outlive its use here. Null, as at the start, means default
    // texts.
    void SetLocalization(Locale::Localization* localization) { _localization = localization; }
    Event<>& LanguageDataLoaded() override { return _languageDataLoaded; }
    Task<bool> LoadActiveLanguage(CancellationToken = {}) override { return Task<bool>::FromResult(false); }
    Task<bool> SyncActiveLanguage(CancellationToken = {}) override { return Task<bool>::FromResult(false); }

private:
    LanguagesMapping* _mapping = nullptr;
    Locale::Localization* _localization = nullptr;
    Event<> _languageDataLoaded;
};

} // namespace Brindle::Locale
