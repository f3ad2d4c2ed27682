/*
 * Declares the call that adds sounds and sound banks to a registry.
 */
#pragma once

#include "engine/assets/Forward.h"

namespace Engine {

void RegisterAudio(Registry& registry);

} // namespace Engine
