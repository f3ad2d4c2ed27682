#include "game/minigames/MinigamesInstaller.h"

#include "game/minigames/common/MinigameStrategies.h"
#include "game/minigames/panel/QuestionTexts.h"
#include "game/minigames/quiz/BonusGameChoiceModeHandlers.h"
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"

namespace Lexmoor {

void MinigamesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<QuestionTexts>().ToSingle();

    container.Bind<BonusGameChoiceQuestionModelCollection>().ToSingle();
    container.Bind<IGameModeFactory>()
        .ToSingle<GameModeFactoryFor<LevelType::BONUS_GAME_CHOICE, BonusGameChoiceModeManager>>();
}

void MinigamesInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<BonusGameChoiceQuestionModelCollection>();
}

} // namespace Lexmoor
