#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

namespace Brindle::UI {

class IUIScreenManager;

/// Knows the screen manager of the running scene.
class IUIScreenManagerHandler {
public:
    virtual ~IUIScreenManagerHandler() = default;

    /// None before a scene brought the first one.
    virtual IUIScreenManager* UIScreenManager() const = 0;
    virtual Event<>& ManagerChanged() = 0;
};

} // namespace Brindle::UI
