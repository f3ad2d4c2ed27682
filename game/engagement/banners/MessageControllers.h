/*
 * Controllers for banners that lead to the achievements screen: the abstract base owns the tap and
 * the description, and the derived classes add their message type, their own visuals and the
 * source reported on opening.
 */
#pragma once

#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/ui/Forward.h"

namespace Lexmoor {

class ProgressBar;

/// A tap leads to the achievements, out of a level only when the player agrees.
class GameNotificationMessageControllerForAchievementScreen : public GameNotificationMessageController {
public:
    void OnPress();
    void VisitFields(FieldVisitor& fields) override;

protected:
    // Asked by OpenAchievements at the moment the screen opens.
    virtual const char* AchievementScreenOpenSource() const = 0;

    // Bound by the base's VisitFields but filled by each derived Init, so an override of
    // VisitFields must call the base.
    Ref<LocalizedTextBase> _description;

private:
    void OpenAchievements();
};

class AchievementGameNotificationMessageController : public GameNotificationMessageControllerForAchievementScreen {
public:
    GameNotificationMessage::MessageType Type() const override {
        return GameNotificationMessage::MessageType::Achievement;
    }
    void Init(const GameNotificationMessage& message) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    const char* AchievementScreenOpenSource() const override;

    // Shown until the texture of `_icon` has loaded; Init and its callback keep just one of the
    // two active.
    Ref<Image> _defaultIcon;
    Ref<Image> _icon;
};

class DailyGoalGameNotificationMessageController : public GameNotificationMessageControllerForAchievementScreen {
public:
    GameNotificationMessage::MessageType Type() const override {
        return GameNotificationMessage::MessageType::DailyGoal;
    }
    void Init(const GameNotificationMessage& message) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    const char* AchievementScreenOpenSource() const override;
    Routine Grow(int progress);

    Ref<ProgressBar> _progressBar;
};

} // namespace Lexmoor
