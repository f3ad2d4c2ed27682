/*
 * Declares the call that makes textures, sprites and atlases loadable.
 */
#pragma once

#include "engine/assets/Forward.h"

namespace Engine {

void RegisterGraphics(Registry& registry);

} // namespace Engine
