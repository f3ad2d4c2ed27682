/*
 * Adds the component types of three collection events to the registry, each under a string that
 * repeats its class name. The calls are independent of one another and grouped by event, so a new
 * component goes into the block of its event.
 */
#include "game/collections/Register.h"

#include "game/collections/bingo/BingoCards.h"
#include "game/collections/bingo/BingoEndLevelInfoIconController.h"
#include "game/collections/bingo/BingoGameplayStateController.h"
#include "game/collections/bingo/BingoMainScreenController.h"
#include "game/collections/bingo/BingoPopups.h"
#include "game/collections/catch_the_key/CatchTheKeyScreens.h"
#include "game/collections/feed_the_cat/RedizEndLevelInfoIconController.h"
#include "game/collections/feed_the_cat/RedizFeatureAnimalAnimationController.h"
#include "game/collections/feed_the_cat/RedizPopupController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// Nothing in the language ties a string to the type beside it: after a class is renamed, the code
// still compiles with the old string. Change both together, and anything that refers to the
// component by that string.
void RegisterCollections(Registry& registry) {
    registry.Add<RedizPopupController>("RedizPopupController");
    registry.Add<RedizFeatureStateComponentController>("RedizFeatureStateComponentController");
    registry.Add<RedizStepView>("RedizStepView");
    registry.Add<RedizFeatureUIProgressComponentController>("RedizFeatureUIProgressComponentController");
    registry.Add<RedizFeatureUIMilestoneProgressComponentController>(
        "RedizFeatureUIMilestoneProgressComponentController");
    registry.Add<RedizFeatureUICollectionComponentController>("RedizFeatureUICollectionComponentController");
    registry.Add<RedizCollectionItemController>("RedizCollectionItemController");
    registry.Add<RedizFeatureAnimalAnimationController>("RedizFeatureAnimalAnimationController");
    registry.Add<RedizEndLevelInfoIconController>("RedizEndLevelInfoIconController");

    // The cards and the drawn balls are not constructed in code. `BingoNumbersGrid::Fill` and
    // `BingoGameplayBallsAnimationController::ShowBall` instantiate a template and fetch the
    // component from it, so `BingoCardNumberController` and `BingoFallingBallController` belong
    // here although nothing creates them by name.
    registry.Add<BingoMainScreenController>("BingoMainScreenController");
    registry.Add<BingoUIStateComponentController>("BingoUIStateComponentController");
    registry.Add<BingoUIProgressController>("BingoUIProgressController");
    registry.Add<BingoCardNumberController>("BingoCardNumberController");
    registry.Add<BingoNumbersGrid>("BingoNumbersGrid");
    registry.Add<BingoCardController>("BingoCardController");
    registry.Add<BingoCardsSelectionController>("BingoCardsSelectionController");
    registry.Add<BingoCardGameplayController>("BingoCardGameplayController");
    registry.Add<BingoGameplayStateController>("BingoGameplayStateController");
    registry.Add<BingoGameplayBallsAnimationController>("BingoGameplayBallsAnimationController");
    registry.Add<BingoFallingBallController>("BingoFallingBallController");
    registry.Add<TravelingBallsController>("TravelingBallsController");
    registry.Add<BingoPayOrVideoPopupController>("BingoPayOrVideoPopupController");
    registry.Add<BingoCelebration>("BingoCelebration");
    registry.Add<BingoSuccessAnimationPopupController>("BingoSuccessAnimationPopupController");
    registry.Add<BingoRewardFeedbackPopupController>("BingoRewardFeedbackPopupController");
    registry.Add<BingoEndLevelInfoIconController>("BingoEndLevelInfoIconController");

    // The includes above have to cover each type named here, since `Add` takes it as a template
    // argument; a forward declaration gives it no members to work with.
    registry.Add<CatchTheKeyStartPopupController>("CatchTheKeyStartPopupController");
    registry.Add<CatchTheKeyButtonController>("CatchTheKeyButtonController");
    registry.Add<CatchTheKeyEventPopupController>("CatchTheKeyEventPopupController");
}

} // namespace Lexmoor
