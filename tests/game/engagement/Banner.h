#pragma once

#include "game/contracts/engagement/Engagement.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

/// The banner that leads to the achievements.
inline constexpr const char* kBanner = "GUIGameNotification/safe_area/achievement";

/// A banner that slides in over whatever is shown.
inline void ShowBanner() {
    Service<IInGameNotificationManager>().AddMessage(
        std::make_shared<AchievementGameNotificationMessage>(*Service<IAchievementsModel>().Achievements().front()));
}

} // namespace Lexmoor
