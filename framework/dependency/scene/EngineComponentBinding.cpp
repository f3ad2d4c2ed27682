/*
 * Registers a scene object binding under a tag and returns it for further settings.
 */
#include "framework/dependency/scene/EngineComponentBinding.h"

namespace Brindle::Dependency {

EngineSceneObjectBinding& BindEngineSceneObject(IBindingContainer& container, Tag tag, int priority) {
    const auto key = BindingKey::Create<SceneObject>(std::move(tag));
    auto binding = std::make_unique<EngineSceneObjectBinding>(key);
    // Taken before the move, after which `binding` no longer owns the object.
    EngineSceneObjectBinding& added = *binding;
    container.AddBinding(std::move(binding), key, priority);
    return added;
}

} // namespace Brindle::Dependency
