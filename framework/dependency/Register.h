/*
 * Declares the call that adds the dependency classes to a `Registry`.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Dependency {

void RegisterDependency(Registry& registry);

} // namespace Brindle::Dependency
