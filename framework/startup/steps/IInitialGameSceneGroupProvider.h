#pragma once

#include "framework/Forward.h"

#include <memory>

namespace Brindle::ScenesManagement {
class SceneGroup;
}

namespace Brindle::GameLoading {

/// Names the scenes that the start-up ends with, for games whose own steps load none.
class IInitialGameSceneGroupProvider {
public:
    virtual ~IInitialGameSceneGroupProvider() = default;
    virtual std::shared_ptr<ScenesManagement::SceneGroup> SceneGroup() const = 0;
};

} // namespace Brindle::GameLoading
