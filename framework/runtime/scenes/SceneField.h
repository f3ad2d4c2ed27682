#pragma once

#include "framework/Forward.h"

#include <string>
#include <utility>

namespace Brindle::ScenesManagement {

/// Names a scene in components and data assets; empty for none.
class SceneField {
public:
    SceneField() = default;
    SceneField(std::string sceneName) : _sceneName(std::move(sceneName)) {}
    SceneField(const char* sceneName) : _sceneName(sceneName) {}

    const std::string& SceneName() const { return _sceneName; }
    operator const std::string&() const { return _sceneName; }

    /// What `VisitFields` saves.
    std::string& SavedValue() { return _sceneName; }

private:
    std::string _sceneName;
};

} // namespace Brindle::ScenesManagement
