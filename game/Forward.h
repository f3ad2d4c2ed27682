#pragma once

// The game speaks of the engine's and the framework's types without their prefix.

#include "framework/Forward.h"

namespace Lexmoor {
using namespace Engine;
using namespace Brindle;
} // namespace Lexmoor
