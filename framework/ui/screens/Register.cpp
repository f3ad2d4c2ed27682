#include "framework/ui/screens/Register.h"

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

#include "engine/assets/DataAssets.h"

namespace Brindle::UI {

void RegisterScreens(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<ScreenAnimator>("ScreenAnimator");
    components.Add<TimelineAnimableScreen>("TimelineAnimableScreen");
    components.Add<TweenAnimableScreen>("TweenAnimableScreen");
    components.Add<UI3DTag>("UI3DTag");
    components.Add<UIInteractionBlockerAction>("UIInteractionBlockerAction");
    components.Add<UIScreen>("UIScreen");
    components.Add<UIScreenAction>("UIScreenAction");
    components.Add<UIScreenListener>("UIScreenListener");
    components.Add<UIScreenManager>("UIScreenManager");
    components.Add<UIScreenManagerCanvas>("UIScreenManagerCanvas");

    assets.Add<UIInteractionBlockerInstaller>("UIInteractionBlockerInstaller");
    assets.Add<UIScreenManagerInstaller>("UIScreenManagerInstaller");
}

} // namespace Brindle::UI
