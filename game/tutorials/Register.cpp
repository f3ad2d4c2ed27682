/*
 * Enters the tutorials' component types in the registry, each under its class name as a string:
 * first the board's, then the menus', and last two popup controllers. The menus' actions, tracking
 * and triggers are left to three further functions that take the same registry.
 */
#include "game/tutorials/Register.h"

#include "game/tutorials/GUITutorialInstaller.h"
#include "game/tutorials/board/BoardTutorialManager.h"
#include "game/tutorials/board/ButtonSteps.h"
#include "game/tutorials/board/StepParts.h"
#include "game/tutorials/board/WordSteps.h"
#include "game/tutorials/menu/GUITutorialController.h"
#include "game/tutorials/popups/TutorialPopups.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterGameTutorials(Registry& registry) {
    // The string is a key apart from the C++ name: if it changes, lookups by the old name no
    // longer find the type.
    registry.Add<BoardTutorialManager>("BoardTutorialManager");
    registry.Add<Spotlight>("Spotlight");
    registry.Add<TutorialPointer>("TutorialPointer");
    registry.Add<WordGuide>("WordGuide");
    registry.Add<FirstLevelTutorialStep>("FirstLevelTutorialStep");
    registry.Add<CollectibleTutorialOnFirstFail>("CollectibleTutorialOnFirstFail");
    registry.Add<SpecialTileTutorial>("SpecialTileTutorial");
    // One entry serves four lessons, since `BoardTutorialManager` holds separate steps of this
    // type for help, hint, lightning and definition.
    registry.Add<SimpleArrowButtonClickTutorialStep>("SimpleArrowButtonClickTutorialStep");
    registry.Add<FireflyBoosterTutorial>("FireflyBoosterTutorial");
    registry.Add<CoinsWordTutorial>("CoinsWordTutorial");
    registry.Add<RemainingTriesTutorialStep>("RemainingTriesTutorialStep");
    registry.Add<SelectLetterTutorialStep>("SelectLetterTutorialStep");
    // This step and the next share the base `BouncingTutorialStep`, which has no entry of its own.
    registry.Add<BonusWordTutorial>("BonusWordTutorial");
    registry.Add<DailyPuzzleTutorial>("DailyPuzzleTutorial");

    registry.Add<GUITutorialInstaller>("GUITutorialInstaller");
    registry.Add<GUITutorialSpawner>("GUITutorialSpawner");
    registry.Add<GUITutorialController>("GUITutorialController");
    registry.Add<GUITutorialArrow>("GUITutorialArrow");
    registry.Add<GUITutorialButton>("GUITutorialButton");
    registry.Add<GUITutorialEngineUIElement>("GUITutorialEngineUIElement");
    registry.Add<GUITutorialFullScreenClickable>("GUITutorialFullScreenClickable");
    registry.Add<GUITutorialText>("GUITutorialText");
    registry.Add<GUITutorialTextWithButton>("GUITutorialTextWithButton");
    RegisterMenuTutorialActions(registry);
    RegisterMenuTutorialTracking(registry);
    RegisterMenuTutorialTriggers(registry);

    registry.Add<ScoreTutorialPopupController>("ScoreTutorialPopupController");
    registry.Add<TournamentTutorialPopupController>("TournamentTutorialPopupController");
}

} // namespace Lexmoor
