#pragma once

#include "game/Forward.h"

namespace Engine {
class Registry;
}

namespace Lexmoor::LevelEditor {

/// The scene that `--level-editor` opens in place of the game's.
constexpr const char* kScene = "level_editor";

void RegisterLevelEditor(Registry& registry);

} // namespace Lexmoor::LevelEditor
