#include "engine/host/Modules.h"

#include "engine/animation/RegisterAnimation.h"
#include "engine/audio/RegisterAudio.h"
#include "engine/graphics/RegisterGraphics.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/RegisterUi.h"

namespace Engine {

void RegisterEngine() {
    ComponentRegistry& components = ComponentRegistry::Current();
    RegisterGraphics();
    RegisterAudio();
    RegisterAnimation(components);
    RegisterUi(components);
}

} // namespace Engine
