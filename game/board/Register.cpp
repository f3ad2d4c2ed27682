/*
 * Enters the board's component classes in a registry, each under a string equal to its class name.
 * RegisterBoard is the only function visible outside; it passes the same registry through one
 * helper for each group of classes. The helpers keep no state and read nothing back, so the
 * grouping serves the reader and not the result. A new class needs its header included above and a
 * line in one of the helpers.
 */
#include "game/board/Register.h"

#include "game/board/collectibles/BombCollectible.h"
#include "game/board/collectibles/FeatureCollectible.h"
#include "game/board/collectibles/Prizes.h"
#include "game/board/collectibles/SquirrelCollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/dictionary/DictionaryViewController.h"
#include "game/board/dictionary/WordsDefinitionsScroll.h"
#include "game/board/end/EndLevelPopupController.h"
#include "game/board/end/EndLevelProgressBarWidget.h"
#include "game/board/end/EndLevelStarPopupController.h"
#include "game/board/end/EndLevelWidgets.h"
#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/board/firefly/FireflyController.h"
#include "game/board/flights/TravelParticleController.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/hints/HintArrowController.h"
#include "game/board/level/TimeLeftController.h"
#include "game/board/messages/MessageSystemController.h"
#include "game/board/messages/ObtainedStarsWidget.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/popups/BoardMorePopupController.h"
#include "game/board/popups/BonusWordsPopupController.h"
#include "game/board/popups/ReplayLevelPayOrVideoPopupController.h"
#include "game/board/popups/ShareScreenShotHintPopupController.h"
#include "game/board/powerups/PowerUpButtonController.h"
#include "game/board/powerups/PowerUpDiscountBadge.h"
#include "game/board/preview/WordPreview.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterBox.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/board/wheel/LineDrawer.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

// The scene's own controllers, with the tiles, the power-up buttons and the hint arrow. The
// compiler checks the type in the angle brackets but not the string beside it: renaming a class
// breaks the build until the type is changed here, while an outdated string passes unnoticed.
void RegisterScreen(Registry& registry) {
    registry.Add<BoardSceneController>("BoardSceneController");
    registry.Add<BoardAnimator>("BoardAnimator");
    registry.Add<BoardBackgroundLoader>("BoardBackgroundLoader");
    registry.Add<TimeLeftController>("TimeLeftController");
    registry.Add<PowerUpButtonController>("PowerUpButtonController");
    registry.Add<PowerUpDiscountBadge>("PowerUpDiscountBadge");
    registry.Add<HintArrowController>("HintArrowController");
    registry.Add<Tile>("Tile");
    // No include above bears this class's name; it comes in with a header named for another class.
    // The same goes for several entries below, so an include that looks unused may still be
    // needed.
    registry.Add<TileLetterColorController>("TileLetterColorController");
}

// What takes part in forming a word: the letters, the selector, the line between them and the
// preview. The two helper classes, LetterSelectorAnimator and WordPreviewTracker, need entries of
// their own, since adding a class doesn't add those that work with it.
void RegisterInput(Registry& registry) {
    registry.Add<LetterSelector>("LetterSelector");
    registry.Add<LetterSelectorAnimator>("LetterSelectorAnimator");
    registry.Add<LetterBox>("LetterBox");
    registry.Add<LineDrawer>("LineDrawer");
    registry.Add<WordPreview>("WordPreview");
    registry.Add<WordPreviewTracker>("WordPreviewTracker");
}

// Combos, messages and text feedback. BoardTextFeedbackController and TextFeedbackController are
// separate types with similar names, so check both the type and the string when changing either
// line.
void RegisterFeedback(Registry& registry) {
    registry.Add<ComboController>("ComboController");
    registry.Add<ComboMessagesController>("ComboMessagesController");
    registry.Add<ComboScoreController>("ComboScoreController");
    registry.Add<MessageSystemController>("MessageSystemController");
    registry.Add<ObtainedStarsWidget>("ObtainedStarsWidget");
    registry.Add<BoardTextFeedbackController>("BoardTextFeedbackController");
    registry.Add<TextFeedbackController>("TextFeedbackController");
}

// The things that fly across the board. Each variant is entered as its own concrete type; an entry
// for one kind of letter, for example, doesn't cover the hint or multiplayer kind.
void RegisterFlights(Registry& registry) {
    registry.Add<TravelingLetterNormal>("TravelingLetterNormal");
    registry.Add<TravelingLetterHint>("TravelingLetterHint");
    registry.Add<TravelingLetterMultiplayer>("TravelingLetterMultiplayer");
    registry.Add<TravelingExtraScoreMultiplayer>("TravelingExtraScoreMultiplayer");
    registry.Add<TravelingBonusWord>("TravelingBonusWord");
    registry.Add<TravelingComboScore>("TravelingComboScore");
    registry.Add<TravelingCoin>("TravelingCoin");
    registry.Add<TravelingDailyPuzzleGoal>("TravelingDailyPuzzleGoal");
    registry.Add<TravelingEventPoints>("TravelingEventPoints");
    registry.Add<TravelingFeatureCollectible>("TravelingFeatureCollectible");
    registry.Add<TravelPointsComboParticleController>("TravelPointsComboParticleController");
    registry.Add<CustomTravelParticleController>("CustomTravelParticleController");
}

// The items that lie on tiles, with their spawner and animator, and the firefly's classes. A new
// kind of collectible needs its line here in addition to its model and its CollectibleType.
void RegisterCollectibles(Registry& registry) {
    registry.Add<CollectibleAnimator>("CollectibleAnimator");
    registry.Add<CollectibleSpawner>("CollectibleSpawner");
    registry.Add<ResourceCollectible>("ResourceCollectible");
    registry.Add<BagCollectible>("BagCollectible");
    registry.Add<PowerUpCollectible>("PowerUpCollectible");
    registry.Add<ExtraScoreCollectible>("ExtraScoreCollectible");
    registry.Add<StarCollectible>("StarCollectible");
    registry.Add<SquirrelCollectible>("SquirrelCollectible");
    registry.Add<BombCollectible>("BombCollectible");
    registry.Add<FeatureCollectible>("FeatureCollectible");
    registry.Add<FireflyController>("FireflyController");
    registry.Add<FireflyBoardWidgetController>("FireflyBoardWidgetController");
}

// The popups, together with the widgets, pages, scroll lists and cells shown in them. The parts
// are listed beside their popup because each is a class of its own to the registry.
void RegisterPopups(Registry& registry) {
    registry.Add<EndLevelStarPopupController>("EndLevelStarPopupController");
    registry.Add<EndLevelPopupController>("EndLevelPopupController");
    registry.Add<EndLevelProgressBarWidget>("EndLevelProgressBarWidget");
    registry.Add<EndLevelStarWidgetController>("EndLevelStarWidgetController");
    registry.Add<EndLevelPortraitWidget>("EndLevelPortraitWidget");
    registry.Add<EndLevelPages>("EndLevelPages");
    registry.Add<ScoreWidget>("ScoreWidget");
    registry.Add<TravelingBall>("TravelingBall");
    registry.Add<BoardMorePopupController>("BoardMorePopupController");
    registry.Add<BonusWordsPopupController>("BonusWordsPopupController");
    registry.Add<BonusWordsPopupTutorialController>("BonusWordsPopupTutorialController");
    registry.Add<BonusWordsScrollGrid>("BonusWordsScrollGrid");
    registry.Add<DictionaryViewController>("DictionaryViewController");
    registry.Add<WordsDefinitionsScroll>("WordsDefinitionsScroll");
    registry.Add<WordDefinitionCellView>("WordDefinitionCellView");
    registry.Add<ReplayLevelPayOrVideoPopupController>("ReplayLevelPayOrVideoPopupController");
    registry.Add<ShareScreenShotHintPopupController>("ShareScreenShotHintPopupController");
}

} // namespace

// The helpers are local to this file, so a group that isn't called here is never registered. None
// depends on what another has added, and their order is free.
void RegisterBoard(Registry& registry) {
    RegisterScreen(registry);
    RegisterInput(registry);
    RegisterFeedback(registry);
    RegisterFlights(registry);
    RegisterCollectibles(registry);
    RegisterPopups(registry);
}

} // namespace Lexmoor
