/*
 * Declares the installer that selects between native and engine dialogs, together with the
 * settings that steer it and the tags under which both factories are bound.
 */
#pragma once

#include "framework/dependency/Installer.h"
#include "framework/ui/alerts/EngineAlertViewFactory.h"

namespace Brindle::Alert {

struct AlertViewServiceTags {
    static constexpr const char* Engine = "engine";
    static constexpr const char* Native = "native";
};

/// Chooses who shows the program's dialogs.
class AlertInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        /// Where the platform has dialogs of its own.
        bool UseNativeAlert = false;
        // When off, this installer binds nothing under the Engine tag, and the dialog template
        // becomes optional.
        bool UseDefaultEngineFactory = true;
        std::shared_ptr<Template> EngineAlertViewTemplate;
        EngineAlertViewTemplateDictionary AlternativeEngineAlertViewTemplates;
    };

    static bool IsNativeViewAvailable();

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::Alert
