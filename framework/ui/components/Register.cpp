/*
 * Gives one registry the input, gesture, progress, dragging and intro classes, each under a fixed
 * string. RegisterComponents is a flat run of Add calls without branches or state of its own. The
 * classes come from several namespaces, but every string is the bare class name.
 */
#include "framework/ui/components/Register.h"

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
#include "framework/ui/input/PixelDragThresholdCorrector.h"
#include "framework/ui/input/SingleButtonEventHandler.h"
#include "framework/ui/input/TouchCollider.h"
#include "framework/ui/intro/IntroScreenController.h"
#include "framework/ui/intro/IntroScreenData.h"

#include "engine/assets/Registry.h"

namespace Brindle {

// Everything goes into the same registry, installers and intro data included. The overload that
// takes a component registry and a data asset registry is a separate function, and a class added
// here is not thereby added there.
void RegisterComponents(Registry& registry) {
    // Nothing ties the string to the template argument: renaming the class leaves the old name in
    // force, and a mistyped string still compiles.
    registry.Add<EventSystems::BRStandaloneInputModule>("BRStandaloneInputModule");
    registry.Add<EventSystems::EngineStandaloneInputModule>("EngineStandaloneInputModule");
    registry.Add<EventSystems::PhysicsRaycasterCustomSort>("PhysicsRaycasterCustomSort");
    registry.Add<Utils::PixelDragThresholdCorrector>("PixelDragThresholdCorrector");
    registry.Add<Utils::SingleButtonEventHandler>("SingleButtonEventHandler");
    registry.Add<EventSystems::TouchCollider>("TouchCollider");
    registry.Add<EventSystems::EventSystemsInstaller>("EventSystemsInstaller");

    // A class of the same name in another namespace would ask for this same string.
    registry.Add<UIComponents::StaticBlurredImage>("StaticBlurredImage");
    registry.Add<UIComponents::RectTransformDimensionsChangeDetector>("RectTransformDimensionsChangeDetector");
    registry.Add<GestureDetector::GestureDetectorInstaller>("GestureDetectorInstaller");

    registry.Add<UIComponents::BasicProgressBarController>("BasicProgressBarController");
    registry.Add<UIComponents::HUDSyncIndicator>("HUDSyncIndicator");
    registry.Add<UIComponents::PinchableScrollRect>("PinchableScrollRect");
    registry.Add<UIComponents::PropagatingEventTrigger>("PropagatingEventTrigger");
    registry.Add<UIComponents::RotateDraggingController>("RotateDraggingController");

    registry.Add<IntroAnimation::IntroScreenController>("IntroScreenController");
    registry.Add<IntroAnimation::IntroScreenData>("IntroScreenData");
}

} // namespace Brindle
