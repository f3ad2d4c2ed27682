/*
 * Enters the engagement components in the registry, each under its class name written out as a
 * string; renaming a class does not change the string, so whatever looks it up by that name has to
 * be kept in step.
 */
#include "game/engagement/Register.h"

#include "game/engagement/banners/InGameNotificationController.h"
#include "game/engagement/banners/MessageControllers.h"
#include "game/engagement/reminders/GameNotificationPopup.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterEngagement(Registry& registry) {
    registry.Add<InGameNotificationController>("InGameNotificationController");
    registry.Add<AchievementGameNotificationMessageController>("AchievementGameNotificationMessageController");
    registry.Add<GameNotificationConfirmationPopupController>("GameNotificationConfirmationPopupController");
    registry.Add<DailyGoalGameNotificationMessageController>("DailyGoalGameNotificationMessageController");
}

} // namespace Lexmoor
