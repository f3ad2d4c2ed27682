#include "framework/ui/tutorials/Register.h"

#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/TutorialInstaller.h"
#include "framework/ui/tutorials/components/AlertTutorialComponent.h"
#include "framework/ui/tutorials/components/BaseListTutorialComponent.h"
#include "framework/ui/tutorials/components/BlockTutorialComponent.h"
#include "framework/ui/tutorials/components/NoConditionTutorialComponent.h"
#include "framework/ui/tutorials/components/RunTutorialTutorialComponent.h"
#include "framework/ui/tutorials/components/SceneChangedTutorialComponent.h"
#include "framework/ui/tutorials/components/SequenceTutorialComponent.h"
#include "framework/ui/tutorials/components/TrackingDataTutorialComponent.h"
#include "framework/ui/tutorials/components/WaitTutorialComponent.h"
#include "framework/ui/tutorials/components/WhenOtherTutorialCompletesComponent.h"
#include "framework/ui/tutorials/observers/EventTrackerTutorialObserver.h"
#include "framework/ui/tutorials/observers/ForceCompleteOtherTutorialObserver.h"
#include "framework/ui/tutorials/observers/StringAdditionalDataSource.h"
#include "framework/ui/tutorials/observers/TriggerMainTutorialFinishedObserver.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::Tutorial {

void Register(Engine::DataAssetRegistry& assets) {
    assets.Add<TutorialInstaller>("TutorialInstaller");
    assets.Add<TutorialManagerConfig>("TutorialManagerConfig");
    assets.Add<TutorialConfig>("TutorialConfig");

    assets.Add<AlertTutorialComponent>("AlertTutorialComponent");
    assets.Add<AllTutorialComponent>("AllTutorialComponent");
    assets.Add<AnyTutorialComponent>("AnyTutorialComponent");
    assets.Add<BlockTutorialComponent>("BlockTutorialComponent");
    assets.Add<NeverTutorialComponent>("NeverTutorialComponent");
    assets.Add<NoConditionTutorialComponent>("NoConditionTutorialComponent");
    assets.Add<RunTutorialTutorialComponent>("RunTutorialTutorialComponent");
    assets.Add<SceneChangedTutorialComponent>("SceneChangedTutorialComponent");
    assets.Add<SequenceTutorialComponent>("SequenceTutorialComponent");
    assets.Add<TrackingDataTutorialComponent>("TrackingDataTutorialComponent");
    assets.Add<WaitTutorialComponent>("WaitTutorialComponent");
    assets.Add<WhenOtherTutorialCompletesComponent>("WhenOtherTutorialCompletesComponent");

    assets.Add<EventTrackerTutorialObserver>("EventTrackerTutorialObserver");
    assets.Add<ForceCompleteOtherTutorialObserver>("ForceCompleteOtherTutorialObserver");
    assets.Add<StringAdditionalDataSource>("StringAdditionalDataSource");
    assets.Add<TriggerMainTutorialFinishedObserver>("TriggerMainTutorialFinishedObserver");
}

} // namespace Brindle::Tutorial
