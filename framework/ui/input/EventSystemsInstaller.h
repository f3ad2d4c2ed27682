#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include <memory>

namespace Engine {
class SceneObject;
class Template;
} // namespace Engine

namespace Brindle::EventSystems {

/// Makes the event system, with its input module, that serves all scenes.
class EventSystemsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    static constexpr const char* SceneObjectName = "EventSystem";
    static constexpr const char* SceneObjectTag = "event_system";

    struct SettingsData {
        /// Made in code when there is none.
        std::shared_ptr<Template> EventSystemTemplate;
        /// Whether the game's own input module takes the place of the engine's.
        bool OverrideStandaloneInput = true;

        void VisitFields(FieldVisitor& fields);
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData& Settings() { return _settings; }

private:
    void DefaultSetup(SceneObject& sceneObject) const;

    SettingsData _settings;
};

} // namespace Brindle::EventSystems
