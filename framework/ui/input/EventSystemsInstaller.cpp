/*
 * Binds one tagged scene object and, on it, the event system and an input module. InstallBindings
 * says how the object is made, from the template in the settings or else by DefaultSetup, and
 * binds the installer itself as an initializable. Initialize then resolves the event system, so it
 * doesn't have to wait for something else to ask for it.
 */
#include "framework/ui/input/EventSystemsInstaller.h"

#include "framework/dependency/scene/EngineComponentBinding.h"
#include "framework/ui/input/BRStandaloneInputModule.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/input/EventSystem.h"

namespace Brindle::EventSystems {

using namespace Dependency;

void EventSystemsInstaller::InstallBindings(IBindingContainer& container) {
    auto& sceneObject = BindEngineSceneObject(container, SceneObjectTag).WithName(SceneObjectName);
    if (_settings.EventSystemTemplate)
        sceneObject.WithTemplate(&_settings.EventSystemTemplate->Root());
    else
        sceneObject.WithSetup([this](auto&, SceneObject& made) { DefaultSetup(made); });

    BindEngineComponent<EventSystem>(container).ToSceneObject(SceneObjectTag);
    // DefaultSetup makes the same choice from the same setting. Change both together, or the bound
    // module and the one on the made object would differ.
    if (_settings.OverrideStandaloneInput)
        BindEngineComponent<BRStandaloneInputModule>(container).ToSceneObject(SceneObjectTag);
    else
        BindEngineComponent<InputModule>(container).ToSceneObject(SceneObjectTag);
    container.Bind<IInitializable>().ToInstance(this);
}

void EventSystemsInstaller::Initialize(IResolutionContainer& container) { container.Resolve<EventSystem>(); }

void EventSystemsInstaller::DefaultSetup(SceneObject& sceneObject) const {
    // GetOrAdd keeps a component that is already there, so no second one is added.
    sceneObject.GetOrAdd<EventSystem>();
    if (_settings.OverrideStandaloneInput)
        sceneObject.GetOrAdd<BRStandaloneInputModule>();
    else
        sceneObject.GetOrAdd<InputModule>();
}

void EventSystemsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("settings", _settings);
    Installer::VisitFields(fields);
}

void EventSystemsInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("eventSystemTemplate", EventSystemTemplate);
    fields.Field("overrideStandaloneInput", OverrideStandaloneInput);
}

} // namespace Brindle::EventSystems
