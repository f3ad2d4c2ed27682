/*
 * Declares the service that knows the game's language, changes it and has its texts loaded. Its
 * pointers are null until `InjectMembers` has run, so before that only `SetStorage` and
 * `ForceDeviceLanguage` are of use. The tasks answer with a bool, where false means that the
 * wanted texts weren't loaded or synced.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/ILocalizationManager.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {
class IDeviceInfo;
}
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::Locale {

class ILocalizationEnvironmentSelector;
class ILocalizationLoader;
class LanguagesMapping;

class LocalizationManager : public Object, public ILocalizationManager, public Dependency::IInjectable {
public:
    // The key of the stored choice; with another one, choices already saved would no longer be
    // found.
    static constexpr const char* LanguageSettingsKey = "CurrentLanguage";

    void InjectMembers(Dependency::Injector& injector) override;

    /// Where the player's choice is kept, set before the members are filled; raises an `InvalidOperationException` once
    /// there is a storage.
    void SetStorage(Storage::IJsonStorage& storage);
    /// The player can't choose: the device's language counts.
    bool ForceDeviceLanguage = false;

    // Empty as long as the player hasn't chosen. It needn't be a supported language.
    const std::string& SelectedLanguage() const override { return _selectedLanguage; }
    Task<bool> SelectLanguage(std::string language, CancellationToken token = {}) override;
    /// Forgets the player's choice.
    void ResetLanguageSelection();

    // What the mapping made of the choice or the device's language; its texts may still be
    // loading.
    const std::string& ActiveLanguage() const override { return _activeLanguage; }
    const Culture& ActiveCultureInfo() const override { return _activeCulture; }
    std::vector<std::string> SupportedLanguages() const override;

    Locale::Localization* Localization() const override { return _localization; }
    Event<>& LanguageDataLoaded() override { return _languageDataLoaded; }
    Task<bool> LoadActiveLanguage(CancellationToken token = {}) override;
    Task<bool> SyncActiveLanguage(CancellationToken token = {}) override;

private:
    void RestoreDefaultLanguage();
    Task<> LoadAnyLanguage();
    void SetActiveLanguage(const std::string& language);
    const std::string& TargetOf(const std::string& selectedLanguage) const;

    // None of these objects is owned here; they must outlive the manager and its running tasks.
    Storage::IJsonStorage* _storage = nullptr;
    ILocalizationEnvironmentSelector* _environmentSelector = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    ILocalizationLoader* _loader = nullptr;
    LanguagesMapping* _mapping = nullptr;
    Locale::Localization* _localization = nullptr;

    std::string _selectedLanguage;
    std::string _activeLanguage;
    Culture _activeCulture;
    Event<> _languageDataLoaded;
};

} // namespace Brindle::Locale
