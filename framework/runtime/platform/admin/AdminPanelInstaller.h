#pragma once

#include "framework/dependency/InstallerUsage.h"
#include "framework/runtime/platform/admin/ButtonPosition.h"

#include <memory>

namespace Engine {
class Template;
}

namespace Brindle::AdminPanel {

/// Keeps the settings of the panel for developers. This program has no such panel, so nothing is bound.
class AdminPanelInstaller : public Dependency::Installer,
                            public Dependency::InstallerUsage<Dependency::InstallerOptions::ForceGlobal,
                                                              Dependency::InstallerOptions::DisabledOnShippingBuilds> {
public:
    struct SettingsData {
        std::shared_ptr<Template> AdminPanelCanvas;
        std::shared_ptr<Template> FloatingPanelControllerTemplate;
        float AdminPanelButtonHoldTimeToOpen = 1; // seconds
        AdminPanel::ButtonPosition ButtonPosition = AdminPanel::ButtonPosition::TopLeft;

        void VisitFields(FieldVisitor& fields);
    };

    void InstallBindings(Dependency::IBindingContainer&) override {}
    void VisitFields(FieldVisitor& fields) override;

private:
    SettingsData _settings;
};

} // namespace Brindle::AdminPanel
