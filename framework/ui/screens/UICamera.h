#pragma once

// The camera that shows the screens. The engine has only one, so there is nothing to make.

#include "framework/dependency/Installer.h"

#include "engine/ui/canvas/Screen.h"

namespace Brindle::UI {

struct UICameraHandler {
    /// Leads from pixels to the world or into a rectangle, and back.
    Screen* CameraComponent = &Screen::Current();
};

class UICameraInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override {
        container.Bind<UICameraHandler>().ToSingle<UICameraHandler>();
    }
};

} // namespace Brindle::UI
