/*
 * Keeps three things apart: the language the player selected, the active language that the mapping
 * makes of it, and the language whose texts `_localization` holds at the moment. `TargetOf` leads
 * from the first to the second, and loading brings the third into line, which may take a while or
 * fail. Selecting, resetting and restoring therefore set the active language first and load
 * afterwards, and listeners hear of it once texts have arrived.
 */
#include "framework/locale/LocalizationManager.h"

#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/LanguageCode.h"
#include "framework/locale/LanguagesMapping.h"
#include "framework/locale/download/ILocalizationEnvironmentSelector.h"
#include "framework/locale/download/ILocalizationLoader.h"
#include "framework/locale/table/Localization.h"
#include "framework/runtime/device/IDeviceInfo.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"

namespace Brindle::Locale {

void LocalizationManager::InjectMembers(Dependency::Injector& injector) {
    // A storage given by `SetStorage` beforehand is kept. Afterwards the pointer is set either
    // way, so `SetStorage` raises its exception.
    if (!_storage)
        injector.Required(_storage, Storage::PersistentTag);
    injector.Required(_environmentSelector);
    injector.Required(_deviceInfo);
    injector.Required(_loader);
    injector.Required(_mapping);
    injector.Required(_localization);
    injector.Initializer<&LocalizationManager::RestoreDefaultLanguage>(this);
}

void LocalizationManager::SetStorage(Storage::IJsonStorage& storage) {
    if (_storage)
        throw InvalidOperationException("Storage override only allowed during instance setup");
    _storage = &storage;
}

void LocalizationManager::RestoreDefaultLanguage() {
    // Cleared first, so a failed read leaves no selection and the device's language counts.
    _selectedLanguage.clear();
    Guard([&] { _selectedLanguage = Storage::LoadValue(*_storage, LanguageSettingsKey, std::string()); });
    SetActiveLanguage(TargetOf(_selectedLanguage));
    // Nothing waits for this: `ActiveLanguage` is right at once, the texts follow later.
    LoadAnyLanguage().Forget();
}

/// The chosen language may still have to come from the server. Until then another one is better than the texts' keys.
Task<> LocalizationManager::LoadAnyLanguage() {
    if (co_await LoadActiveLanguage())
        co_return;
    std::vector<std::string> languages = SupportedLanguages();
    // The device's language is tried before the supported ones in their order. It may be in the
    // list twice, which matters only if its first attempt failed.
    languages.insert(languages.begin(), TargetOf({}));
    for (const std::string& language : languages) {
        // Ends the loop after a success, and also if `SelectLanguage` filled the table while this
        // coroutine was waiting.
        if (!_localization->Language.empty())
            co_return;
        if (co_await _loader->LoadLanguage(*_localization, _environmentSelector->Environment(), language, {}))
            _languageDataLoaded();
    }
}

Task<bool> LocalizationManager::SelectLanguage(std::string language, CancellationToken token) {
    if (ForceDeviceLanguage)
        co_return false;
    // Keeps the code as chosen, not its fallback. Someone who chose "ca" and got "es" gets Catalan
    // as soon as the game supports it.
    _selectedLanguage = language;
    Guard([&] { Storage::SaveValue(*_storage, LanguageSettingsKey, language); }); // a full disk only forgets it
    const std::string& target = TargetOf(language);
    // Both must match: the language may be active while the table still holds the substitute that
    // `LoadAnyLanguage` found, and then the texts have to be loaded after all.
    if (target == _activeLanguage && target == _localization->Language)
        co_return true;
    SetActiveLanguage(target);
    co_return co_await LoadActiveLanguage(token);
}

void LocalizationManager::ResetLanguageSelection() {
    // An empty text is what `RestoreDefaultLanguage` and `TargetOf` take for no choice.
    Guard([&] { Storage::SaveValue(*_storage, LanguageSettingsKey, ""); }); // on a full disk the choice comes back
    _selectedLanguage.clear();
    SetActiveLanguage(TargetOf({}));
    LoadAnyLanguage().Forget();
}

std::vector<std::string> LocalizationManager::SupportedLanguages() const { return _mapping->SupportedLanguages(); }

Task<bool> LocalizationManager::LoadActiveLanguage(CancellationToken token) {
    if (!co_await _loader->LoadLanguage(*_localization, _environmentSelector->Environment(), _activeLanguage, token))
        co_return false;
    _languageDataLoaded.RaiseEach([](const auto& listener) { Guard(listener); }); // or half the texts would stay
    co_return true;
}

Task<bool> LocalizationManager::SyncActiveLanguage(CancellationToken token) {
    const EnvironmentType environment = _environmentSelector->Environment();
    // The version comes first; if it can't be had, the language isn't asked for and the loaded
    // texts stay.
    const DownloadResult version = co_await _loader->DownloadLocalizationVersion(environment, token);
    if (version.Status == SyncStatus::Failed)
        co_return false;
    const SyncResult language = co_await _loader->SyncLanguage(environment, _activeLanguage, token);
    switch (language.Status) {
    case SyncStatus::Failed:
        co_return false;
    case SyncStatus::AlreadySynced:
        // Also a success, but nothing is reloaded and no listener is called.
        co_return true;
    case SyncStatus::Updated:
        co_return co_await LoadActiveLanguage(token);
    }
    throw ArgumentOutOfRangeException("status");
}

// The one place that changes either member, so that language and culture can't drift apart.
void LocalizationManager::SetActiveLanguage(const std::string& language) {
    _activeLanguage = language;
    _activeCulture = CultureOf(language);
}

/// The player's choice, then the device's language, first as its country speaks it.
const std::string& LocalizationManager::TargetOf(const std::string& selectedLanguage) const {
    std::vector<std::string> candidates;
    if (!ForceDeviceLanguage && !selectedLanguage.empty())
        candidates.push_back(selectedLanguage);
    // The country has to come before the bare language. With the default fallbacks and both server
    // variants of Chinese supported, "zh-TW" leads to "tw", whereas "zh" alone would give the
    // simplified texts.
    if (const std::string country = _deviceInfo->Country(); !country.empty())
        candidates.push_back(_deviceInfo->Language() + "-" + country);
    candidates.push_back(_deviceInfo->Language());
    return _mapping->FindFallback(candidates);
}

} // namespace Brindle::Locale
