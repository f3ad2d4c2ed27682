/*
 * Declares the call that fills a registry with the interface's components.
 */
#pragma once

#include "engine/assets/Forward.h"

namespace Engine {

void RegisterUi(Registry& registry);

} // namespace Engine
