/*
 * Hands the one current registry to graphics, audio, animation and the interface in turn, for each
 * to enter what it has.
 */
#include "engine/host/Modules.h"

#include "engine/animation/Register.h"
#include "engine/assets/Registry.h"
#include "engine/audio/Register.h"
#include "engine/graphics/Register.h"
#include "engine/ui/Register.h"

namespace Engine {

void RegisterEngine() {
    Registry& registry = Registry::Current();
    RegisterGraphics(registry);
    RegisterAudio(registry);
    RegisterAnimation(registry);
    RegisterUi(registry);
}

} // namespace Engine
