/*
 * Sorts the input, gesture, UI and intro classes into two registries, each under its class name
 * without the namespace. The two installers and the intro screen's data go to `assets`, the rest
 * to `components`. The calls pass nothing to one another, so each line decides only a class, its
 * registry and its string.
 */
#include "framework/ui/components/RegisterComponents.h"

#include "framework/ui/components/BasicProgressBarController.h"
#include "framework/ui/components/HUDSyncIndicator.h"
#include "framework/ui/components/PinchableScrollRect.h"
#include "framework/ui/components/PropagatingEventTrigger.h"
#include "framework/ui/components/RotateDraggingController.h"
#include "framework/ui/gestures/GestureDetectorInstaller.h"
#include "framework/ui/gestures/RectTransformDimensionsChangeDetector.h"
#include "framework/ui/gestures/StaticBlurredImage.h"
#include "framework/ui/input/BRStandaloneInputModule.h"
#include "framework/ui/input/EventSystemsInstaller.h"
#include "framework/ui/input/PhysicsRaycasterCustomSort.h"
#include "framework/ui/input/TouchCollider.h"
#include "framework/ui/intro/IntroScreenController.h"
#include "framework/ui/intro/IntroScreenData.h"

#include "engine/assets/DataAssets.h"

namespace Brindle {

// Neither reference is kept after the call. Add gets the class as a template argument, so a new
// line also needs the class's header above.
void RegisterComponents(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<EventSystems::BRStandaloneInputModule>("BRStandaloneInputModule");
    components.Add<EventSystems::EngineStandaloneInputModule>("EngineStandaloneInputModule");
    components.Add<EventSystems::PhysicsRaycasterCustomSort>("PhysicsRaycasterCustomSort");
    components.Add<EventSystems::TouchCollider>("TouchCollider");
    // The groups follow the subject, not the registry: this line stands among the input classes
    // but has another receiver.
    assets.Add<EventSystems::EventSystemsInstaller>("EventSystemsInstaller");

    components.Add<UIComponents::StaticBlurredImage>("StaticBlurredImage");
    components.Add<UIComponents::RectTransformDimensionsChangeDetector>("RectTransformDimensionsChangeDetector");
    assets.Add<GestureDetector::GestureDetectorInstaller>("GestureDetectorInstaller");

    components.Add<UIComponents::BasicProgressBarController>("BasicProgressBarController");
    components.Add<UIComponents::HUDSyncIndicator>("HUDSyncIndicator");
    components.Add<UIComponents::PinchableScrollRect>("PinchableScrollRect");
    components.Add<UIComponents::PropagatingEventTrigger>("PropagatingEventTrigger");
    components.Add<UIComponents::RotateDraggingController>("RotateDraggingController");

    components.Add<IntroAnimation::IntroScreenController>("IntroScreenController");
    // The controller and its data are split between the registries, under names that differ only
    // in their endings.
    assets.Add<IntroAnimation::IntroScreenData>("IntroScreenData");
}

} // namespace Brindle
