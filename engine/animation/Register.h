/*
 * Declares the registration that takes one registry for components and assets alike.
 */
#pragma once

#include "engine/assets/Forward.h"

namespace Engine {

void RegisterAnimation(Registry& registry);

} // namespace Engine
