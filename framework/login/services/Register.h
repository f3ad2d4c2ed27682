/*
 * Declares the one call that adds the login's types to a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Login {

void RegisterLogin(Registry& registry);

} // namespace Brindle::Login
