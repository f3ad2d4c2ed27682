#pragma once

// Reads all templates, scenes and data assets, as the game would, without a window.

#include <string>
#include <vector>

namespace Engine {

/// What the console says about them: every fault with file and line. Empty when the content is sound.
std::vector<std::string> CheckContent();

} // namespace Engine
