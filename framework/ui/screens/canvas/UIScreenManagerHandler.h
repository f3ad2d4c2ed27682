#pragma once

namespace Brindle::UI {

class IUIScreenManager;

class UIScreenManagerHandler {
public:
    /// The screen manager of the running scene, for code that is not injected. None before the services exist; raises
    /// an error when there is no manager yet.
    static IUIScreenManager* ResolveUIScreenManager();
};

} // namespace Brindle::UI
