/*
 * Connects the wheel to the rest of the game in two separate passes. InstallWheel binds the
 * wheel's classes to the role interfaces in the container, and RegisterWheel enters its components
 * in the registry under string names. The two reminders keep no state of their own: each names a
 * notification type and asks a manager service for the seconds left whenever it is called.
 */
#include "game/extras/wheel/Wheel.h"

#include "game/contracts/Session.h"
#include "game/contracts/engagement/IReminderSource.h"
#include "game/contracts/features/Features.h"
#include "game/extras/wheel/SpinningWheelButtonController.h"
#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/rewards/daily/DailyRewardsManager.h"

#include "framework/dependency/IBindingContainer.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

struct FreeSpinReminder : Object, IReminderSource {
    GameNotificationType Type() const override { return GameNotificationType::DAILY_REWARD; }
    std::optional<std::int64_t> SecondsLeft() const override {
        return Service<DailyRewardsManager>().TimeLeftToNextTicket();
    }
};

struct VideoSpinReminder : Object, IReminderSource {
    GameNotificationType Type() const override { return GameNotificationType::DAILY_ADS_REWARD_SPIN; }
    std::optional<std::int64_t> SecondsLeft() const override {
        // Offline there is no countdown to give, so the tickets manager is not even asked.
        if (IsSessionOffline())
            return std::nullopt;
        return Service<IFreeSpinningWheelTicketsManager>().TimeLeftToFillUpWatchAdAvailable();
    }
};

} // namespace

void InstallWheel(Dependency::IBindingContainer& container) {
    container.Bind<IMapWidgetSource>().ToSingle<WheelButtonOnMap>();
    container.Bind<IBoardWidgetSource>().ToSingle<WheelButtonOnBoard>();
    container.Bind<IEndLevelWidgetSource>().ToSingle<WheelButtonAfterLevel>();
    container.Bind<IPopupInserterSource>().ToSingle<WheelPopups>();
    // Both reminders are bound to the same interface and differ for its users by the type they
    // return.
    container.Bind<IReminderSource>().ToSingle<FreeSpinReminder>();
    container.Bind<IReminderSource>().ToSingle<VideoSpinReminder>();
}

void RegisterWheel(Registry& registry) {
    registry.Add<SpinningWheelPopupController>("SpinningWheelPopupController");
    registry.Add<SpinningWheelTabController>("SpinningWheelTabController");
    registry.Add<SpinningWheelStateComponentController>("SpinningWheelStateComponentController");
    registry.Add<SpinningWheelInfoController>("SpinningWheelInfoController");
    registry.Add<SpinningWheelRewardListController>("SpinningWheelRewardListController");
    registry.Add<SpinningWheelRewardItemController>("SpinningWheelRewardItemController");
    registry.Add<SpinningWheelButtonController>("SpinningWheelButtonController");
    // The tutorial classes are private to their own source file, so they can only be registered
    // from there.
    RegisterWheelTutorials(registry);
}

} // namespace Lexmoor
