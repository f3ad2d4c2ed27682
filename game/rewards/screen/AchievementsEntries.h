#pragma once

// The ways to what can be claimed.

#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/ui/buttons/GameTypeButton.h"

namespace Lexmoor {

namespace AchievementOpenSource {
inline constexpr char BUTTON_SAGA_MAP[] = "button_saga_map";
inline constexpr char NOTIFICATION[] = "notification";
inline constexpr char DAILYGOAL_NOTIFICATION[] = "dailygoal_notification";
} // namespace AchievementOpenSource

/// Achievements and daily goals together.
int RewardsToClaim();

/// Shows the achievements screen on top of the others, and tracks from where.
void OpenAchievementsScreen(const std::string& source);

/// Shows the first thing to claim, then the next, and hides when none is left. The template "AchievementsClaimCell"
/// is one, and is hidden until then.
class AchievementsClaimCellController : public Component {
public:
    void Init();
    void UpdateData();

private:
    Subscription _claimed;
};

/// The menu's button, with the number of things to claim. The template "AchievementsButton" is one.
class AchievementsButtonController : public GameTypeButtonImpl {
public:
    bool IsGameTypeActive() const override;
    bool IsGameTypeUnlocked() const override;
    bool MustDisplayUnlockAnimation() const override;
    void SetMustDisplayUnlockAnimation(bool must) override;
    bool MustDisplayAlertIcon() const override { return false; }
    int MustDisplayAlertNumber() const override;

protected:
    void InitImpl() override;
    void OnClickImpl() override;
};

} // namespace Lexmoor
