/*
 * Declares the installer of crash reporting and its settings; UseEmpty is read while bindings are
 * installed, the other values when the reporter is created.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Crash {

class CrashInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool UseEmpty = false;
        bool RecordBreadcrumbs = false;
        // Both limits have the same defaults as in CrashReporter.
        int MaxBreadcrumbs = 30;
        int MaxBreadcrumbLength = 100;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    /// Begins this run's record.
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::Crash
