#pragma once

namespace Engine {
class Registry;
}

namespace Brindle {

/// All classes of the engine and the framework that templates, scenes and installers may name. The table pipeline stays
/// with those games that want it: `GameData::RegisterGameData`.
void RegisterKeystone(Engine::Registry& registry);

} // namespace Brindle
