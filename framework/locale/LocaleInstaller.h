#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include <memory>

namespace Brindle::Locale {

class LocalizationSettings;

/// The game's languages: what is shown, loaded and downloaded.
class LocaleInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// A build without languages.
        bool UseEmpty = false;
        /// The player can't choose.
        bool UseAlwaysDeviceLanguage = true;
        bool ReportMissingKeys = true;
        bool SupportRtlLanguage = false;
        /// Seconds for each file.
        float DownloadTimeout = 20;
    };

    void SetupEmptyServices() { Settings.UseEmpty = true; }
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;

private:
    void BindTexts(Dependency::IBindingContainer& container);
    void BindFiles(Dependency::IBindingContainer& container);
    const LocalizationSettings& Languages();

    std::shared_ptr<LocalizationSettings> _languages;
};

} // namespace Brindle::Locale
