/*
 * Fills the banners for achievements and daily goals and handles a tap on them. Each Init casts
 * the message to its own type without a check, so a controller must only be given messages that
 * match its Type(). The tap is handled in the shared base: OnPress opens the achievements, asks to
 * leave the level first or does nothing. OpenAchievements then goes back to the menu before it
 * opens the screen with the source that the derived class names.
 */
#include "game/engagement/banners/MessageControllers.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalsProgressModel.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/rewards/screen/AchievementsListScreenController.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void GameNotificationMessageControllerForAchievementScreen::OnPress() {
    if (!Service<BackButtonManager>().CanCloseScreen())
        return;
    if (UI::UIScreenManagerExtension::GetStackedComponent<AchievementsListScreenController>(&UI::Screens()))
        return; // perhaps over a level
    // Without a board the screen opens at once. With a level in play the player is asked first,
    // and OpenAchievements runs as the callback. On a board without a level, or in multiplayer,
    // the tap does nothing.
    const auto* board = BoardSceneController::InPlay();
    if (!board)
        OpenAchievements();
    else if (board->HasLevel() && board->Board().CurrentGameType != GameType::MULTIPLAYER)
        BoardSceneController::AskToLeave(
            Bind<&GameNotificationMessageControllerForAchievementScreen::OpenAchievements>(this));
}

void GameNotificationMessageControllerForAchievementScreen::OpenAchievements() {
    // If the way back to the menu is refused, no screen opens and the message does not count as
    // clicked.
    if (!Service<BackButtonManager>().ReturnTo(PortraitMenuControl::Find()))
        return;
    OpenAchievementsScreen(AchievementScreenOpenSource());
    OnMessageClicked();
}

void GameNotificationMessageControllerForAchievementScreen::VisitFields(FieldVisitor& fields) {
    fields.Required("description", _description);
    fields.Operation<&GameNotificationMessageControllerForAchievementScreen::OnPress>("OnPress", this);
}

const char* AchievementGameNotificationMessageController::AchievementScreenOpenSource() const {
    return AchievementOpenSource::NOTIFICATION;
}

void AchievementGameNotificationMessageController::Init(const GameNotificationMessage& message) {
    const auto& achievement = static_cast<const AchievementGameNotificationMessage&>(message);
    // The default icon stands in until the achievement's own has loaded. Both states are set
    // before loading starts, so the success callback has the last word; if it never comes, the
    // default stays.
    _defaultIcon->Object().SetActive(true);
    _icon->Object().SetActive(false);
    TextureLoadManager::LoadTexture("achievement_default_icon", *_defaultIcon);
    TextureLoadManager::LoadTexture(achievement.Icon, *_icon, {.OnSuccess = Bind(this, [this] {
                                                                   _defaultIcon->Object().SetActive(false);
                                                                   _icon->Object().SetActive(true);
                                                               })});
    // The title is a localized text with the rank as its parameter, and is itself the parameter of
    // the "completed" sentence.
    LocalizeTextKey title(achievement.TidTitle);
    title.AddParamKey(achievement.RankKey);
    _description->SetLocalizedTextKey(LocalizeTextKey("tid_game_notification_achievement_completed").AddParam(title));
}

void AchievementGameNotificationMessageController::VisitFields(FieldVisitor& fields) {
    fields.Required("defaultIcon", _defaultIcon);
    fields.Required("icon", _icon);
    // The base binds the description and the press; without this call the banner would have
    // neither.
    GameNotificationMessageControllerForAchievementScreen::VisitFields(fields);
}

const char* DailyGoalGameNotificationMessageController::AchievementScreenOpenSource() const {
    return AchievementOpenSource::DAILYGOAL_NOTIFICATION;
}

void DailyGoalGameNotificationMessageController::Init(const GameNotificationMessage& message) {
    const auto& goal = static_cast<const DailyGoalGameNotificationMessage&>(message);
    _description->SetTextKey(goal.DailyGoalData->NotiDesc);
    // Starts the bar where the goal stood before this gain: a target of 7 with an increase of 2
    // begins at 5, and Grow then takes it to 7.
    _progressBar->Init(goal.TargetProgress - goal.IncreaseAmount, goal.DailyGoalData->Require);
    StartRoutine(Grow(goal.TargetProgress));
}

Routine DailyGoalGameNotificationMessageController::Grow(int progress) {
    // Leaves the old value in view for a moment, so that the growth can be noticed.
    co_await Seconds(0.5);
    _progressBar->SetProgressBarAnimated(progress, {}, 0.5f);
}

void DailyGoalGameNotificationMessageController::VisitFields(FieldVisitor& fields) {
    fields.Required("progressBar", _progressBar);
    GameNotificationMessageControllerForAchievementScreen::VisitFields(fields);
}

} // namespace Lexmoor
