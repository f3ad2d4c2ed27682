#pragma once

// The framework speaks of the engine's types without their prefix.

namespace Engine {
class Registry;
}

namespace Brindle {
using namespace Engine;
} // namespace Brindle
