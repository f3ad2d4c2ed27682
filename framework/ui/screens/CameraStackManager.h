#pragma once

#include "framework/runtime/scenes/ISceneLoader.h"
#include "framework/ui/screens/UICamera.h"

namespace Brindle::UI {

/// Puts the screens' camera on top again when scenes have been loaded. With the engine's one camera the stack is that
/// camera alone, so no installer binds this.
class CameraStackManager : public EngineObject, public Dependency::IInjectable {
public:
    bool RefreshStackOnSceneLoading = true;
    int RefreshStackDelay = 1; // milliseconds

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnInjected();
    void OnScenesChanged();

    ScenesManagement::ISceneLoader* _sceneLoader = nullptr;
    UICameraHandler* _cameraHandler = nullptr;
};

} // namespace Brindle::UI
