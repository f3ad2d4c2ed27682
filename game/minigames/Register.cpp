#include "game/minigames/Register.h"

#include "game/minigames/panel/FlexibleGrid.h"
#include "game/minigames/quiz/BonusGameChoicePanels.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterMinigames(Registry& registry) {
    registry.Add<FlexibleGrid>("FlexibleGrid");
    registry.Add<RelatedWordController>("RelatedWordController");

    registry.Add<BonusGamePanelController>("BonusGamePanelController");
    registry.Add<BonusGameChoicePanelController>("BonusGameChoicePanelController");
    registry.Add<BonusGameChoiceAnswerController>("BonusGameChoiceAnswerController");
    registry.Add<BonusGameChoiceTimeoutPopupController>("BonusGameChoiceTimeoutPopupController");
}

} // namespace Lexmoor
