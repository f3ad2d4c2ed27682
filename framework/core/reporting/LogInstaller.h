/*
 * Declares the installer for logging and error reporting, which is also its own start-up step.
 * Settings must be filled in before InstallBindings, which reads UseEmptyReporter to choose the
 * reporter.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Logging {

class LogInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        // If true, the other settings have no effect.
        bool UseEmptyReporter = false;
        bool ErrorLogActive = true;
        bool ExceptionLogActive = true;
        bool ShowAlertViewInAdminPanelBuilds = true;
        bool ShowErrorAlertViewInDevice = true;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    /// Makes the reporter listen from the start.
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::Logging
