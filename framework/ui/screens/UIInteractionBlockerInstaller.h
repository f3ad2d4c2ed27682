/*
 * Declares an installer whose Settings are filled through VisitFields and read again when the
 * blocker bound in InstallBindings is set up.
 */
#pragma once

#include "framework/dependency/Installer.h"

namespace Engine {
class Template;
}

namespace Brindle::UI {

class UIInteractionBlockerInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        std::shared_ptr<Template> InteractionBlockerTemplate;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::UI
