/*
 * Enters the component classes of the minigames in the registry, each under a text name. The
 * compiler checks the class but not the text, so a renamed class needs its string looked at by
 * hand. Here each string is spelled exactly like its class.
 */
#include "game/minigames/Register.h"

#include "game/minigames/bonus_games/BonusGameIntroPopupController.h"
#include "game/minigames/bonus_games/DailyGrammarChallenge.h"
#include "game/minigames/bonus_games/WordSearchPanel.h"
#include "game/minigames/panel/FlexibleGrid.h"
#include "game/minigames/quiz/BonusGameChoicePanels.h"
#include "game/minigames/trivia/TriviaMainScreenController.h"
#include "game/minigames/trivia/TriviaPopups.h"
#include "game/minigames/trivia/TriviaQuestionsPanelController.h"
#include "game/minigames/word_row/TextKeyboard.h"
#include "game/minigames/word_row/WordRowEndLevelPopupController.h"
#include "game/minigames/word_row/WordRowWidgetController.h"
#include "game/minigames/word_row/WordRowWordPreview.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterMinigames(Registry& registry) {
    registry.Add<FlexibleGrid>("FlexibleGrid");
    registry.Add<RelatedWordController>("RelatedWordController");

    // The panels of the quiz, its answers and the popup for when time is up.
    registry.Add<BonusGamePanelController>("BonusGamePanelController");
    registry.Add<BonusGameChoicePanelController>("BonusGameChoicePanelController");
    registry.Add<BonusGameChoiceAnswerController>("BonusGameChoiceAnswerController");
    registry.Add<BonusGameChoiceTimeoutPopupController>("BonusGameChoiceTimeoutPopupController");

    // Trivia's screen, panels, popups and widget; the feature itself is bound in
    // MinigamesInstaller.
    registry.Add<TriviaMainScreenController>("TriviaMainScreenController");
    registry.Add<TriviaStateController>("TriviaStateController");
    registry.Add<TriviaQuestionsPanelController>("TriviaQuestionsPanelController");
    registry.Add<TriviaEndLevelPopupController>("TriviaEndLevelPopupController");
    registry.Add<TriviaPayOrVideoPopupController>("TriviaPayOrVideoPopupController");
    registry.Add<TriviaWidgetController>("TriviaWidgetController");

    // The intro and its background are two components, and each finds its own way to the board
    // beneath.
    registry.Add<BonusGameIntroPopupController>("BonusGameIntroPopupController");
    registry.Add<BonusGameIntroPopupBackgroundController>("BonusGameIntroPopupBackgroundController");
    registry.Add<WordSearchPanel>("WordSearchPanel");
    registry.Add<DailyGrammarChallengePopupController>("DailyGrammarChallengePopupController");
    registry.Add<DailyGrammarDayUnitController>("DailyGrammarDayUnitController");
    // BonusGameFeature::MapWidget returns the template of this class.
    registry.Add<DailyGrammarButtonController>("DailyGrammarButtonController");

    // WordRow's keyboard and its keys are entered separately, as are its preview, popup and
    // widget.
    registry.Add<TextKeyboard>("TextKeyboard");
    registry.Add<TextKeyboardKeyButton>("TextKeyboardKeyButton");
    registry.Add<WordRowWordPreview>("WordRowWordPreview");
    registry.Add<WordRowEndLevelPopupController>("WordRowEndLevelPopupController");
    registry.Add<WordRowWidgetController>("WordRowWidgetController");
}

} // namespace Lexmoor
