/*
 * Hands the global loader, the scene's installers, the environment functions and the diagnostic
 * tools to `ServicesConfigurer`, then destroys its own object. The environment is an untagged
 * scene object, which component bindings use as host when they name no other.
 */
#include "framework/dependency/scene/DependencyConfigurer.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/dependency/ServicesConfigurer.h"
#include "framework/dependency/diagnostics/DependencyTools.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Brindle::Dependency {
namespace {

/// A home for the scene objects of services.
void SetUpEnvironment(DependencyContainer& container) {
    // An existing binding is kept, and then `Transform` is not bound here either.
    if (container.HasBinding<SceneObject>())
        return;
    SceneObject& services = SceneObject::Create("Services");
    services.KeepAcrossScenes();
    container.Bind<SceneObject>().ToInstance(&services);
    container.Bind<Transform>().ToInstance(&services.GetTransform());
}

void ClearEnvironment(DependencyContainer& container) {
    // Destroys whatever object is bound without a tag, even one not made by `SetUpEnvironment`.
    if (auto* services = container.Resolve<SceneObject>())
        services->Destroy();
}

} // namespace

void DependencyConfigurer::OnCreate() {
    ServicesConfigurer::Create(InitializerMode::Append)
        .WithGlobal(GlobalDependencyConfigurer::Load)
        .WithLocal(Installers)
        .WithEnvironmentSetup(SetUpEnvironment, ClearEnvironment)
        .WithTools(SetUpDependencyTools)
        .Configure();
    // Comes last because `Installers` belongs to this component.
    Object().Destroy();
}

void DependencyConfigurer::VisitFields(FieldVisitor& fields) {
    fields.Field("installers", Installers);
    Component::VisitFields(fields);
}

} // namespace Brindle::Dependency
