#pragma once

// What a file says about an object itself: whether it is active and where it stands.

#include "engine/assets/language/ValueReader.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class SceneObject;

struct ObjectProperties {
    /// Sets what the block gives, whatever the order of its lines.
    static void Apply(SceneObject& object, const std::vector<Statement>& block, PathScope& scope);

    static std::vector<std::string> Names();
    static bool IsOne(std::string_view name);
    /// Whoever uses a template places and shows the copy as it likes; layer and tag stay the template's.
    static bool IsFree(std::string_view name) { return IsOne(name) && name != "layer" && name != "tag"; }
};

} // namespace Engine
