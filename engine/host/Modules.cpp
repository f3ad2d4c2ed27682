#include "engine/host/Modules.h"

#include "engine/animation/RegisterAnimation.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/RegisterUi.h"

namespace Engine {

void RegisterEngine() {
    ComponentRegistry& components = ComponentRegistry::Current();
    RegisterAnimation(components);
    RegisterUi(components);
}

} // namespace Engine
