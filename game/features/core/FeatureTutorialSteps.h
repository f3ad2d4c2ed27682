/*
 * Declares how the tutorial steps that concern features get registered.
 */
#pragma once

#include "game/Forward.h"

namespace Lexmoor {

void RegisterFeatureTutorialSteps(Registry& registry);

} // namespace Lexmoor
