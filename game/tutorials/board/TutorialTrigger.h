#pragma once

// When a tutorial of the board starts: at a level's beginning or after a word, once all its conditions hold.

#include "game/board/Forward.h"
#include "game/model/levels/LevelKinds.h"

#include "engine/base/Enum.h"
#include "engine/base/Ref.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Lexmoor {

class TutorialStep;

/// The player's document has the names.
enum class TriggeredTutorialType {
    BONUS_WORD,
    FIRST_DAILY_PUZZLE,
    BOMB,
    BLOCKED_TILE,
    SOCIAL_HELP,
    SHUFFLE,
    HINT_BOOSTER,
    LIGHTNING_BOOSTER,
    SQUIRREL,
    COINS_WORD,
    SELECT_HINT_BOOSTER,
    BOMB_DISSOLVE_FAILED,
    FIRST_HAND_TUTORIAL,
    FIREFLY_BOOSTER,
    DEFINITION_BOOSTER,
};
ENUM_NAMES(TriggeredTutorialType, BONUS_WORD, FIRST_DAILY_PUZZLE, BOMB, BLOCKED_TILE, SOCIAL_HELP, SHUFFLE,
           HINT_BOOSTER, LIGHTNING_BOOSTER, SQUIRREL, COINS_WORD, SELECT_HINT_BOOSTER, BOMB_DISSOLVE_FAILED,
           FIRST_HAND_TUTORIAL, FIREFLY_BOOSTER, DEFINITION_BOOSTER)

bool HasCompletedTutorial(const PlayerModel& player, TriggeredTutorialType type);
/// Once.
void RecordTutorial(PlayerModel& player, TriggeredTutorialType type);

/// The campaign's level teaches at its beginning what can't wait for a later one.
bool HasOwnLesson(int level);

/// What a trigger is offered.
struct TutorialOccasion {
    BaseBoardController& Board;
    /// None at the beginning of a level.
    std::optional<WordValidationResult> Word;
};

using TutorialTriggerCondition = std::function<bool(const TutorialOccasion&)>;

struct TutorialTrigger {
    TriggeredTutorialType TutorialType;
    Ref<TutorialStep> Tutorial;
    /// Asked in their order, until one says no.
    std::vector<TutorialTriggerCondition> Conditions;
    /// Prepares the step, just before it starts.
    std::function<void(BaseBoardController&)> Initializer = {};

    bool CanLaunch(const TutorialOccasion& occasion) const;
};

namespace TutorialConditions {

// After a word.
bool BonusWordCompleted(const TutorialOccasion& occasion);
/// Since the last level was won, on the board or in the menus.
bool NothingElseTaught(const TutorialOccasion& occasion);
/// Whether the bonus words are just as many as their reward needs.
TutorialTriggerCondition AllBonusWordCompleted(bool areAll);
/// A word failed beside it. A player who gets it without failing needs no tutorial, which is then recorded as done.
TutorialTriggerCondition CollectibleFailedToCollect(CollectibleType collectible, TriggeredTutorialType tutorial);

// At the beginning of a level.
bool DailyPuzzleLaunched(const TutorialOccasion& occasion);
/// The player owns some, and they would fly here.
bool FirefliesWait(const TutorialOccasion& occasion);
TutorialTriggerCondition FindCollectible(CollectibleType collectible);
/// The very level of the saga to which the tutorial belongs.
TutorialTriggerCondition AtLevelOf(TriggeredTutorialType tutorial);
TutorialTriggerCondition DefinitionsAvailable(Ref<SceneObject> button);

} // namespace TutorialConditions

} // namespace Lexmoor
