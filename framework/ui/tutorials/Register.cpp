/*
 * Adds the tutorial types to the registry, each under a string equal to its class name. The setup
 * and configuration types come first, then the components that serve as triggers or steps, then
 * the types from the observers folder. The strings are written by hand, so renaming a class
 * doesn't change them, and whatever finds a type by its string depends on them.
 */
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

#include "engine/assets/Registry.h"

namespace Brindle::Tutorial {

void RegisterTutorials(Registry& registry) {
    registry.Add<TutorialInstaller>("TutorialInstaller");
    // `TutorialManagerConfig` has no include of its own name; one of the headers above brings it
    // in.
    registry.Add<TutorialManagerConfig>("TutorialManagerConfig");
    registry.Add<TutorialConfig>("TutorialConfig");

    registry.Add<AlertTutorialComponent>("AlertTutorialComponent");
    // The All, Any and Never components also come from headers with other names, so an include
    // whose class isn't registered here, such as the one for `BaseListTutorialComponent`, may
    // still be needed.
    registry.Add<AllTutorialComponent>("AllTutorialComponent");
    registry.Add<AnyTutorialComponent>("AnyTutorialComponent");
    registry.Add<BlockTutorialComponent>("BlockTutorialComponent");
    registry.Add<NeverTutorialComponent>("NeverTutorialComponent");
    registry.Add<NoConditionTutorialComponent>("NoConditionTutorialComponent");
    registry.Add<RunTutorialTutorialComponent>("RunTutorialTutorialComponent");
    registry.Add<SceneChangedTutorialComponent>("SceneChangedTutorialComponent");
    registry.Add<SequenceTutorialComponent>("SequenceTutorialComponent");
    registry.Add<TrackingDataTutorialComponent>("TrackingDataTutorialComponent");
    registry.Add<WaitTutorialComponent>("WaitTutorialComponent");
    registry.Add<WhenOtherTutorialCompletesComponent>("WhenOtherTutorialCompletesComponent");

    // A new observer type needs both its include above and a line here.
    registry.Add<EventTrackerTutorialObserver>("EventTrackerTutorialObserver");
    registry.Add<ForceCompleteOtherTutorialObserver>("ForceCompleteOtherTutorialObserver");
    registry.Add<StringAdditionalDataSource>("StringAdditionalDataSource");
    registry.Add<TriggerMainTutorialFinishedObserver>("TriggerMainTutorialFinishedObserver");
}

} // namespace Brindle::Tutorial
