#include "game/extras/wheel/Wheel.h"

#include "game/contracts/engagement/IReminderSource.h"
#include "game/contracts/features/Features.h"
#include "game/extras/wheel/SpinningWheelButtonController.h"
#include "game/extras/wheel/SpinningWheelPopupController.h"

#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/Injector.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

/// Reminds of a spin that comes back.
template <GameNotificationType kType, std::int64_t (IFreeSpinningWheelTicketsManager::*TimeLeft)() const>
class SpinReminder : public Object, public IReminderSource, public Dependency::IInjectable {
public:
    GameNotificationType Type() const override { return kType; }
    std::optional<std::int64_t> SecondsLeft() const override { return (_tickets->*TimeLeft)(); }
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_tickets); }

private:
    IFreeSpinningWheelTicketsManager* _tickets = nullptr;
};

using FreeSpinReminder =
    SpinReminder<GameNotificationType::DAILY_REWARD, &IFreeSpinningWheelTicketsManager::TimeLeftToNextFreeSpin>;
using VideoSpinReminder = SpinReminder<GameNotificationType::DAILY_ADS_REWARD_SPIN,
                                       &IFreeSpinningWheelTicketsManager::TimeLeftToFillUpWatchAdAvailable>;

} // namespace

void InstallWheel(Dependency::IBindingContainer& container) {
    container.Bind<IMapWidgetSource>().ToSingle<WheelButtonOnMap>();
    container.Bind<IBoardWidgetSource>().ToSingle<WheelButtonOnBoard>();
    container.Bind<IEndLevelWidgetSource>().ToSingle<WheelButtonAfterLevel>();
    container.Bind<IPopupInserterSource>().ToSingle<WheelPopups>();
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
    RegisterWheelTutorials(registry);
}

} // namespace Lexmoor
