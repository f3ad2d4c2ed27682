/*
 * After either of the loader's two events, waits briefly and then gives the camera handler the
 * current screen. Both events may come for one load; the second only sets the same thing again.
 */
#include "framework/ui/screens/CameraStackManager.h"

#include "framework/dependency/Injector.h"

#include "engine/base/MainThread.h"

namespace Brindle::UI {

void CameraStackManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_sceneLoader);
    injector.Required(_cameraHandler);
    injector.Initializer<&CameraStackManager::OnInjected>(this);
}

void CameraStackManager::OnInjected() {
    _sceneLoader->ScenesLoaded().Add(Bind<&CameraStackManager::OnScenesChanged>(this));
    _sceneLoader->FinishedLoading().Add(Bind<&CameraStackManager::OnScenesChanged>(this));
}

void CameraStackManager::OnScenesChanged() {
    // The delay is in milliseconds and PostAfter takes seconds: 1 becomes 0.001.
    if (RefreshStackOnSceneLoading)
        MainThread::PostAfter(RefreshStackDelay / 1000.0, [self = Ref<CameraStackManager>(this)] {
            // This object may be gone when the delay is over.
            if (self)
                self->_cameraHandler->CameraComponent = &Screen::Current();
        });
}

} // namespace Brindle::UI
