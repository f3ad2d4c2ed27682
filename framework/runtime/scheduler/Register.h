/*
 * Declares the function that enters the scheduler's installer in a registry.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Scheduler {

void RegisterScheduler(Registry& registry);

} // namespace Brindle::Scheduler
