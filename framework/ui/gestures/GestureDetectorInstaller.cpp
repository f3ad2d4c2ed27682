/*
 * Binds the engine's detector as a component; the interface is looked up through that binding, so
 * users need not know the class.
 */
#include "framework/ui/gestures/GestureDetectorInstaller.h"

#include "framework/dependency/scene/EngineComponentBinding.h"
#include "framework/ui/gestures/EngineGestureDetector.h"

namespace Brindle::GestureDetector {

void GestureDetectorInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    Dependency::BindEngineComponent<EngineGestureDetector>(container);
    container.Bind<IGestureDetector>().ToLookup<EngineGestureDetector>();
}

} // namespace Brindle::GestureDetector
