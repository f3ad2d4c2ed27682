/*
 * Wires the reward services into a dependency container and wakes those that must listen early.
 * InstallBindings only describes what is bound: config sections, sections of the player's data,
 * single instances, and interfaces that look up an instance bound elsewhere. The installer also
 * binds itself as IInitializable, and its Initialize then resolves three achievement services.
 */
#include "game/rewards/RewardsInstaller.h"

#include "game/rewards/achievements/AchievementGuides.h"
#include "game/rewards/achievements/AchievementsModel.h"
#include "game/rewards/achievements/AchievementsTrackingManager.h"
#include "game/rewards/achievements/PlayerAchievementsModel.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/daily/DailyRewardsManager.h"
#include "game/rewards/granting/RewardStacks.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/script/ScriptEventsInstaller.h"
#include "game/rewards/wheel/SpinningWheelManager.h"

namespace Lexmoor {

void RewardsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Install<ScriptEventsInstaller>();
    // This makes Initialize known to the container; without it the services resolved there would
    // wait for their first user.
    container.Bind<IInitializable>().ToInstance(this);

    container.Bind<IRewardsAnimationManager>().ToSingle<RewardsAnimationManager>();
    container.Bind<RewardsAssetManager>().ToSingle();
    BindConfigSection<RewardsVisualsModel>(container);
    BindConfigSection<GameModelRewardStacks>(container);
    BindPlayerSection<PlayerModelRewardStackStates>(container);

    BindPlayerSection<PlayerAchievementsModel>(container);
    container.Bind<AchievementsModel>().ToSingle();
    // The lookups lead to the one AchievementsModel bound above, so users of either interface and
    // the disposal share the same progress.
    container.Bind<IAchievementsModel>().ToLookup<AchievementsModel>();
    container.Bind<IAchievementsFeatureStatus>().ToLookup<AchievementsModel>();
    container.Bind<Dependency::IDisposable>().ToLookup<AchievementsModel>();
    container.Bind<AchievementsGuideManager>().ToSingle();
    container.Bind<AchievementsTrackingManager>().ToSingle();

    BindPlayerSection<DailyRewardsManager>(container);

    BindConfigSection<SpinningWheelModel>(container);
    BindPlayerSection<SpinningWheelPlayerModel>(container); // after the manager that gives the day's ticket
    container.Bind<SpinningWheelManager>().ToSingle();
    container.Bind<FreeSpinningWheelTicketsManager>().ToSingle();
    container.Bind<IFreeSpinningWheelTicketsManager>().ToLookup<FreeSpinningWheelTicketsManager>();

    BindConfigSection<DailyGoalCollectionDataModel>(container);
    BindPlayerSection<DailyGoalManager>(container);
    container.Bind<Dependency::IDisposable>().ToLookup<DailyGoalManager>();
}

void RewardsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // These services listen from the first load on.
    container.Resolve<AchievementsModel>();
    // The result is dropped, since resolving is what brings the service to life. The guide manager
    // itself requires AchievementsModel, which is therefore resolved first.
    container.Resolve<AchievementsGuideManager>();
    container.Resolve<AchievementsTrackingManager>();
}

} // namespace Lexmoor
