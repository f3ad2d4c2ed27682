/*
 * Adds the screens' components and installers to a registry, each under a name that equals its
 * class name. UI3DTag and UICameraInstaller have no include of their own name; they come in with
 * one of the headers above.
 */
#include "framework/ui/screens/Register.h"

#include "framework/ui/screens/ScreenToLoadOnStart.h"
#include "framework/ui/screens/UICamera.h"
#include "framework/ui/screens/UIInteractionBlockerInstaller.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/UIScreenAction.h"
#include "framework/ui/screens/UIScreenListener.h"
#include "framework/ui/screens/UIScreenManager.h"
#include "framework/ui/screens/UIScreenManagerInstaller.h"
#include "framework/ui/screens/animation/ScreenAnimator.h"
#include "framework/ui/screens/animation/TimelineAnimableScreen.h"
#include "framework/ui/screens/animation/TweenAnimableScreen.h"
#include "framework/ui/screens/canvas/CanvasExtruder.h"
#include "framework/ui/screens/canvas/UIInteractionBlockerAction.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/assets/Registry.h"

namespace Brindle::UI {

void RegisterScreens(Registry& registry) {
    // The names are plain strings that the compiler doesn't check against the types. When a class
    // is renamed, whatever looks it up by the old name depends on the string here.
    // BaseUIScreenAction has no line because its pure UIScreen() keeps it from being made.
    registry.Add<ScreenAnimator>("ScreenAnimator");
    registry.Add<TimelineAnimableScreen>("TimelineAnimableScreen");
    registry.Add<TweenAnimableScreen>("TweenAnimableScreen");
    registry.Add<UI3DTag>("UI3DTag");
    registry.Add<UIInteractionBlockerAction>("UIInteractionBlockerAction");
    registry.Add<UIScreen>("UIScreen");
    registry.Add<UIScreenAction>("UIScreenAction");
    registry.Add<UIScreenListener>("UIScreenListener");
    registry.Add<UIScreenManager>("UIScreenManager");
    registry.Add<UIScreenManagerCanvas>("UIScreenManagerCanvas");

    // From here on come the starter of the first screen and the installers.
    registry.Add<ScreenToLoadOnStart>("ScreenToLoadOnStart");
    registry.Add<UICameraInstaller>("UICameraInstaller");
    registry.Add<UIInteractionBlockerInstaller>("UIInteractionBlockerInstaller");
    registry.Add<UIScreenManagerInstaller>("UIScreenManagerInstaller");
}

} // namespace Brindle::UI
