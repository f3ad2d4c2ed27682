/*
 * Binds the services of the minigames into the container and creates one of them early. Each
 * feature is bound once and then offered under the interfaces through which the rest of the game
 * reaches it. Several classes are bound to the same interface, so the container holds a set of
 * game mode factories and of reminders.
 */
#include "game/minigames/MinigamesInstaller.h"

#include "game/minigames/bonus_games/BonusGameFeature.h"
#include "game/minigames/bonus_games/RidoZudBoardController.h"
#include "game/minigames/common/MinigameStrategies.h"
#include "game/minigames/panel/QuestionTexts.h"
#include "game/minigames/quiz/BonusGameChoiceModeHandlers.h"
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/minigames/trivia/TriviaModeHandlers.h"
#include "game/minigames/word_row/WordRowFeature.h"

namespace Lexmoor {

void MinigamesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<QuestionTexts>().ToSingle();

    BindFeature<TriviaFeature>(container);
    BindRoles<TriviaFeature, IMapWidgetSource>(container);
    // One factory for each level type: the template argument ties the type to the manager of its
    // mode.
    container.Bind<IGameModeFactory>().ToSingle<GameModeFactoryFor<LevelType::TRIVIA, TriviaGameModeManager>>();

    container.Bind<BonusGameChoiceQuestionModelCollection>().ToSingle();
    container.Bind<IGameModeFactory>()
        .ToSingle<GameModeFactoryFor<LevelType::BONUS_GAME_CHOICE, BonusGameChoiceModeManager>>();

    BindFeature<BonusGameFeature>(container);
    BindRoles<BonusGameFeature, IBonusGameFeature, IBonusGameFeaturePlacementFlowManager, IDailyGrammar,
              IMapWidgetSource, IBoardResultListener>(container);
    // Both reminders are injected with IDailyGrammar, so they need that role of BonusGameFeature,
    // bound above.
    container.Bind<IReminderSource>().ToSingle<DailyGrammarReminder<GameNotificationType::NEW_DAILY_GRAMMAR>>();
    container.Bind<IReminderSource>().ToSingle<DailyGrammarReminder<GameNotificationType::FINISH_DAILY_GRAMMAR>>();
    container.Bind<IGameModeFactory>().ToSingle<GameModeFactoryFor<LevelType::RIDOZUD, RidoZudGameModeManager>>();

    BindFeature<WordRowFeature>(container);
    BindRoles<WordRowFeature, IWordRowFeature, IBoardWidgetSource, IReminderSource>(container);
}

void MinigamesInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The result is dropped because creating the collection is the whole purpose.
    container.Resolve<BonusGameChoiceQuestionModelCollection>();
}

} // namespace Lexmoor
