/*
 * Declares the two functions through which the looks feature is wired in.
 */
#pragma once

#include "game/Forward.h"

#include "framework/dependency/IBindingContainer.h"

namespace Lexmoor {

void InstallLooks(Dependency::IBindingContainer& container);
void RegisterLooks(Registry& registry);

} // namespace Lexmoor
