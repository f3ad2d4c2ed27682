#pragma once

// What a screen looks like, as text that a test can compare:
//
//     offer 0 0 1080 1920
//         title 140 1500 800 120
//         badge (off) 900 1700 80 80

#include "engine/scene/Forward.h"

#include <string>

namespace Engine {

/// The object and all below it: names, switches and the rectangles they cover, turned and scaled ones by their bounds.
/// Places count from the object's lower left corner, in its own units.
std::string DumpLayout(const SceneObject& root);

} // namespace Engine
