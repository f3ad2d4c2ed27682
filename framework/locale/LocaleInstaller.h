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
        bool useEmpty = false;
        /// The player can't choose.
        bool useAlwaysDeviceLanguage = true;
        bool reportMissingKeys = true;
        bool supportRtlLanguage = false;
        /// Seconds for each file.
        float downloadTimeout = 20;
    };

    void SetupEmptyServices() { settings.useEmpty = true; }
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData settings;

private:
    void BindTexts(Dependency::IBindingContainer& container);
    void BindFiles(Dependency::IBindingContainer& container);
    const LocalizationSettings& Languages();

    std::shared_ptr<LocalizationSettings> _languages;
};

} // namespace Brindle::Locale
