/*
 * Binds the keys of a board template to the fields of `BoardConfigData`, which the board code then
 * reads through `Config`. The key strings are the contract with the templates, and several differ
 * from the member they fill, as "topBar" does from `TopBarController`. `CustomTile`,
 * `CustomBackground` and `CustomWheel` are not visited, so no key here fills them.
 */
#include "game/board/level/BoardConfigData.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/level/TimeLeftController.h"
#include "game/board/messages/MessageSystemController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/hud/TopBarView.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

void BoardConfigData::VisitFields(FieldVisitor& fields) {
    fields.Required("tilesBackLayer", TilesBackLayer);
    fields.Required("tilesFrontLayer", TilesFrontLayer);
    fields.Required("fxContainer", BoardFxContainer);
    fields.Required("modeLayer", ModeLayer);
    fields.Required("bubbleLayer", BubbleLayer);
    fields.Required("leftButtons", LeftButtonsContainer);
    fields.Required("rightButtons", RightButtonsContainer);

    fields.Required("animator", BoardAnimator);
    fields.Required("collectibleSpawner", CollectibleSpawner);
    fields.Required("combos", ComboController);
    fields.Required("letterSelector", LetterSelector);
    fields.Required("messages", MessageSystemController);
    fields.Required("timeLeft", TimeLeftController);
    fields.Required("topBar", TopBarController);

    fields.Required("tile", TileTemplate);
    fields.Required("travelingLetter", TravelingLetterTemplate);
    fields.Required("travelingHint", TravelingLetterHintTemplate);
    fields.Required("travelingPickedLetter", TravelingLetterForLetterSelection);
    // Asked for with `Field`, unlike the templates above; both pointers start out null.
    fields.Field("travelingDuelLetter", TravelingLetterMultiplayer);
    fields.Field("travelingDuelScore", TravelingExtraScoreMultiplayer);

    // These three fill strings, not `Template` pointers: the popup names are handed to `PushPopup`
    // when the level ends.
    fields.Required("endLevelPopup", EndLevelPopupTemplate);
    fields.Required("losePopup", LosePopupTemplate);
    fields.Required("dictionary", DictionaryViewControllerTemplate);

    // The struct starts these at 0.1, 0 and 1. The first paces both found words and hints.
    fields.Field("secondsBetweenLetters", SecondsBetweenLettersReveal);
    fields.Field("secondsBeforeEnd", DelayBeforeLevelEndAnim);
    fields.Field("tileSeparation", TileSeparation);
}

} // namespace Lexmoor
