#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"
#include "framework/ui/tutorials/TutorialConfig.h"

namespace Lexmoor {

/// Hands the framework's tutorial manager the menus' tutorials and the player's progress.
class GUITutorialInstaller : public Dependency::Installer {
public:
    class SettingsData : public Tutorial::ITutorialManagerConfigSource {
    public:
        std::shared_ptr<Tutorial::TutorialManagerConfig> Tutorials;

        const Tutorial::TutorialManagerConfig* TutorialManagerConfig() const override { return Tutorials.get(); }
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
