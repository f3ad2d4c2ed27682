/*
 * Fills a registry with the component types of the map side of the game: the scrolling map with
 * its nodes, the menu pages, the bottom bar's tutorial and the main menu. Each call ties a C++
 * type, given as the template argument, to a string that spells the same name. The function works
 * on the registry it is handed and keeps no state of its own. A new component needs its header
 * included here as well as its own line below.
 */
#include "game/map/Register.h"

#include "game/map/bottom_bar/BottomBar.h"
#include "game/map/campaign/LosePopupController.h"
#include "game/map/list/MapBackground.h"
#include "game/map/list/MapCell.h"
#include "game/map/list/MapScrollList.h"
#include "game/map/main_menu/MainMenuController.h"
#include "game/map/main_menu/MainMenuThemeController.h"
#include "game/map/main_menu/NoAdsWidgets.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/nodes/NodeLevel.h"
#include "game/map/nodes/NodeUserPortrait.h"
#include "game/map/nodes/WorldNodes.h"
#include "game/map/page/CrossPromotionButton.h"
#include "game/map/page/MapWidgets.h"
#include "game/map/page/SagaMapPage.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// The names are plain string literals, which the compiler does not check against the types.
// Renaming a class leaves its string as it was, so a name that is already in use elsewhere can be
// kept by changing the template argument alone.
void RegisterMap(Registry& registry) {
    registry.Add<LosePopupController>("LosePopupController");
    registry.Add<MapBackground>("MapBackground");
    registry.Add<MapCell>("MapCell");
    registry.Add<PathCreator>("PathCreator");
    registry.Add<MapScrollList>("MapScrollList");
    registry.Add<ActivableItem>("ActivableItem");
    registry.Add<PortraitPage>("PortraitPage");
    registry.Add<PortraitPageShop>("PortraitPageShop");
    registry.Add<PortraitPageVanityShop>("PortraitPageVanityShop");
    registry.Add<SwipyScrollRect>("SwipyScrollRect");
    registry.Add<PortraitMenuControl>("PortraitMenuControl");
    registry.Add<NodeLevel>("NodeLevel");
    registry.Add<NodePressController>("NodePressController");
    registry.Add<NodeUserPortraitAnimator>("NodeUserPortraitAnimator");
    registry.Add<NodeUserPortraitController>("NodeUserPortraitController");
    registry.Add<ComingSoonNodeController>("ComingSoonNodeController");
    registry.Add<NodeInfiniteContent>("NodeInfiniteContent");
    registry.Add<NodeStateController>("NodeStateController");
    registry.Add<NodeWorld>("NodeWorld");
    registry.Add<CenterButtonController>("CenterButtonController");
    registry.Add<CrossPromotionButtonSingleton>("CrossPromotionButtonSingleton");
    registry.Add<CrossPromotionButtonWidget>("CrossPromotionButtonWidget");
    registry.Add<DailyChallengeLabelComponent>("DailyChallengeLabelComponent");
    registry.Add<MainBackgroundReference>("MainBackgroundReference");
    registry.Add<MapNameController>("MapNameController");
    registry.Add<NextLevelLabel>("NextLevelLabel");
    registry.Add<SagaMapAlertController>("SagaMapAlertController");
    registry.Add<StarStateController>("StarStateController");
    registry.Add<SagaMapPage>("SagaMapPage");

    // The tutorial's trigger, its three steps and the popup that one of them opens.
    // BottomBarDataManager is not among them: it is a player section that the trigger finds as a
    // service.
    registry.Add<BottomBarOldPlayerTutorialTrigger>("BottomBarOldPlayerTutorialTrigger");
    registry.Add<BottomBarPageSwitchTutorialStep>("BottomBarPageSwitchTutorialStep");
    registry.Add<BottomBarButtonsEnableTutorialStep>("BottomBarButtonsEnableTutorialStep");
    registry.Add<BottomBarRewardTutorialStep>("BottomBarRewardTutorialStep");
    registry.Add<BottomBarRewardPopupController>("BottomBarRewardPopupController");

    registry.Add<MainMenuController>("MainMenuController");
    registry.Add<MainMenuThemeController>("MainMenuThemeController");
    registry.Add<NoAdsTimerWidget>("NoAdsTimerWidget");
    registry.Add<TimedNoAdsButtonController>("TimedNoAdsButtonController");
}

} // namespace Lexmoor
